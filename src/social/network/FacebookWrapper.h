#pragma once
#include "player/LumoSocialWrapper.h"
#include "social/network/FriendPages.h"

namespace bingo {

// The social network, reached through its SDK, which keeps the login. Doesn't retry, and shows no errors.
class FacebookWrapper : public ILumoSocialWrapper {
  public:
    explicit FacebookWrapper(ISocialSdk& sdk) : _sdk(sdk) {}

    bool RequestEmail = true;  // the permissions that a login asks for
    bool RequestFriends = true;
    int ProfilePictureSizeX = FaceSize, ProfilePictureSizeY = FaceSize;
    int FriendsProfilePictureSizeX = FaceSize, FriendsProfilePictureSizeY = FaceSize;

    WrapperType GetWrapperType() const override { return WrapperType::Facebook; }
    bool IsInitialized() const override;
    bool IsLoggedIn() const override;
    const AuthData* GetAuthData() const override;  // with empty fields if nobody is logged in
    const AccountData* GetAccountData() const override { return &_accountData; }

    void Init(Callback<> callback) override;
    void Login(Callback<std::string> callback) override;
    void Logout(Callback<> callback) override;
    void RetrieveAccountData(Callback<AccountData> callback) override;
    void RetrieveFriends(Callback<List<LumoFriend>> callback) override;
    void RetrieveInvitableFriends(int limit, Callback<List<LumoFriend>> callback) override;  // limit per page
    void PostToWall(const PostToWallData& post, Callback<> callback) override;
    void SendMessageToFriend(const SendMessageData& message,
                             Callback<SendMessageReturnData> callback) override;
    void InviteFriends(const SendMessageData& message, Callback<> callback) override;
    void Disconnect(Callback<> callback) override;  // throws, because the SDK doesn't support it

  private:
    void RetrieveList(const std::string& path, const std::string& more, Callback<List<LumoFriend>> callback);

    ISocialSdk& _sdk;
    mutable AuthData _authData;
    AccountData _accountData{.wrapperType = WrapperType::Facebook};
};

}  // namespace bingo
