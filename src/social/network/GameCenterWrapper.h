#pragma once
#include "platform/sdk/PlatformSocial.h"
#include "player/LumoSocialWrapper.h"

namespace bingo {

// The platform's own social network, which signs the player in by itself. It has friends, leaderboards and
// achievements, but no messages. No platform of the game has one, so the wrapper is never registered.
class GameCenterWrapper : public ILumoSocialWrapper {
  public:
    explicit GameCenterWrapper(IPlatformSocial& platform) : _platform(platform) {}

    // These fail until the player is logged in. The callback may be empty.
    void ReportLeaderboardScore(const std::string& id, std::int64_t score, Callback<> callback = {});
    void ReportAchievementProgress(const std::string& id, double percent, Callback<> callback = {});
    void ShowLeaderboard(const std::string&) {}  // not supported by the platform

    WrapperType GetWrapperType() const override { return WrapperType::GameCenter; }
    bool IsInitialized() const override { return true; }
    bool IsLoggedIn() const override { return !_authData.id.empty(); }  // as of the last GetAuthData
    const AuthData* GetAuthData() const override;
    const AccountData* GetAccountData() const override { return &_accountData; }

    void Init(Callback<> callback) override { callback(true); }
    void RetrieveFriends(Callback<List<LumoFriend>> callback) override;

    void Login(Callback<std::string> callback) override { callback(false, ""); }
    void Logout(Callback<> callback) override { callback(false); }
    void RetrieveAccountData(Callback<AccountData> callback) override { callback(false, {}); }
    void RetrieveInvitableFriends(int, Callback<List<LumoFriend>> callback) override { callback(false, {}); }
    void PostToWall(const PostToWallData&, Callback<> callback) override { callback(false); }
    void SendMessageToFriend(const SendMessageData&, Callback<SendMessageReturnData> callback) override {
        callback(false, {});
    }
    void InviteFriends(const SendMessageData&, Callback<> callback) override { callback(false); }
    void Disconnect(Callback<> callback) override { callback(false); }

  private:
    IPlatformSocial& _platform;
    mutable AuthData _authData{WrapperType::GameCenter, "", ""};
    AccountData _accountData{.wrapperType = WrapperType::GameCenter};
};

}  // namespace bingo
