#pragma once
#include "app/ISocialUser.h"
#include "online/records/BnCommon.h"

namespace bingo {

class ClientManager;

// The player's record, as last received from the services. Before that, numbers are 0 and texts absent.
class User : public ISocialUser {
  public:
    explicit User(const ClientManager& accountManager) : _accountManager(accountManager) {}

    const BnUserDto& GetBnUser() const { return _bnUser ? *_bnUser : _defaultUser; }
    void SetBnUser(std::shared_ptr<const BnUserDto> user) { _bnUser = std::move(user); }

    std::int64_t GetZeltaUserId() const override { return GetBnUser().user_id; }
    // The highest room won, limited so that there can always be a next one.
    std::int64_t GetProgress() const override { return std::min<std::int64_t>(GetBnUser().level, INT32_MAX); }
    int GetGamesPlayedCount() const { return GetBnUser().gamesPlayed; }
    const Text& GetFacebookUserId() const override;
    const Text& GetFacebookUserName() const override;

  private:
    const ClientManager& _accountManager;
    const BnUserDto _defaultUser;
    std::shared_ptr<const BnUserDto> _bnUser;
};

}  // namespace bingo
