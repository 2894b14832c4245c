#pragma once
#include "app/ISocialUser.h"
#include "online/records/BnCommon.h"

namespace bingo {

class ClientManager;

// The player, as the services last told of him. Until they have, his numbers are 0 and his texts absent.
class User : public ISocialUser {
  public:
    explicit User(const ClientManager& accountManager) : _accountManager(accountManager) {}

    const BnUserDto& GetBnUser() const { return _bnUser ? *_bnUser : _defaultUser; }
    void SetBnUser(std::shared_ptr<const BnUserDto> user) { _bnUser = std::move(user); }

    std::int64_t GetZeltaUserId() const override { return GetBnUser().user_id; }
    // The last room that he has won. No answer can make it so large that there is no next one.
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
