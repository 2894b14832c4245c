#pragma once
#include <map>

#include "player/LumoSocialWrapper.h"

namespace bingo {

// The social networks. A call for a network is forwarded to its wrapper.
//
//     social.Login(WrapperType::Facebook, [](WrapperType type, bool isSuccess, const std::string& id) { … });
//
// A network without a wrapper fails at once. Callbacks may be empty.
class LumoSocial {
  public:
    template <class... Payload>
    using Callback = std::function<void(WrapperType type, bool isSuccess, const Payload&...)>;

    void RegisterWrapper(std::unique_ptr<ILumoSocialWrapper> wrapper);  // keeps the first of each type
    ILumoSocialWrapper* TryGetRegistered(WrapperType type) const;
    bool IsRegistered(WrapperType type) const { return TryGetRegistered(type); }

    bool IsLoggedIn(WrapperType type) const;
    const AuthData* GetAuthData(WrapperType type) const;  // may be null or empty, like GetAccountData
    const AccountData* GetAccountData(WrapperType type) const;
    AuthData GetAuthDataOrEmpty(WrapperType type) const;

    void Init(WrapperType type, Callback<> callback = {});
    void Login(WrapperType type, Callback<std::string> callback = {});
    void Logout(WrapperType type, Callback<> callback = {});
    void RetrieveAccountData(WrapperType type, Callback<AccountData> callback = {});
    void RetrieveFriends(WrapperType type, Callback<List<LumoFriend>> callback = {});
    void RetrieveInvitableFriends(WrapperType type, int limit, Callback<List<LumoFriend>> callback = {});
    void PostToWall(WrapperType type, const PostToWallData& post, Callback<> callback = {});
    void SendMessageToFriend(WrapperType type, const SendMessageData& message,
                             Callback<SendMessageReturnData> callback = {});
    void InviteFriends(WrapperType type, const SendMessageData& message, Callback<> callback = {});
    void Disconnect(WrapperType type, Callback<> callback = {});

  private:
    std::map<WrapperType, std::unique_ptr<ILumoSocialWrapper>> _activeWrapperMap;
};

}  // namespace bingo
