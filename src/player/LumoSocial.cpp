#include "player/LumoSocial.h"

namespace bingo {
namespace {

template <class... Payload>
void Forward(const LumoSocial& social, WrapperType type,
             std::function<void(WrapperType, bool, const Payload&...)> callback, auto operation,
             const auto&... arguments) {
    const auto respond = [type, callback](bool isSuccess, const Payload&... payload) {
        if (callback)
            callback(type, isSuccess, payload...);
    };
    if (ILumoSocialWrapper* const wrapper = social.TryGetRegistered(type))
        (wrapper->*operation)(arguments..., respond);
    else
        respond(false, Payload()...);
}

}  // namespace

void LumoSocial::RegisterWrapper(std::unique_ptr<ILumoSocialWrapper> wrapper) {
    const WrapperType type = wrapper->GetWrapperType();
    _activeWrapperMap.try_emplace(type, std::move(wrapper));
}

ILumoSocialWrapper* LumoSocial::TryGetRegistered(WrapperType type) const {
    const auto found = _activeWrapperMap.find(type);
    return found == _activeWrapperMap.end() ? nullptr : found->second.get();
}

bool LumoSocial::IsLoggedIn(WrapperType type) const {
    return IsRegistered(type) && TryGetRegistered(type)->IsLoggedIn();
}

const AuthData* LumoSocial::GetAuthData(WrapperType type) const {
    return IsRegistered(type) ? TryGetRegistered(type)->GetAuthData() : nullptr;
}

const AccountData* LumoSocial::GetAccountData(WrapperType type) const {
    return IsRegistered(type) ? TryGetRegistered(type)->GetAccountData() : nullptr;
}

AuthData LumoSocial::GetAuthDataOrEmpty(WrapperType type) const {
    const AuthData* const auth = GetAuthData(type);
    return auth ? *auth : AuthData{type, "", ""};
}

void LumoSocial::Init(WrapperType type, Callback<> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::Init);
}

void LumoSocial::Login(WrapperType type, Callback<std::string> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::Login);
}

void LumoSocial::Logout(WrapperType type, Callback<> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::Logout);
}

void LumoSocial::RetrieveAccountData(WrapperType type, Callback<AccountData> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::RetrieveAccountData);
}

void LumoSocial::RetrieveFriends(WrapperType type, Callback<List<LumoFriend>> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::RetrieveFriends);
}

void LumoSocial::RetrieveInvitableFriends(WrapperType type, int limit, Callback<List<LumoFriend>> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::RetrieveInvitableFriends, limit);
}

void LumoSocial::PostToWall(WrapperType type, const PostToWallData& post, Callback<> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::PostToWall, post);
}

void LumoSocial::SendMessageToFriend(WrapperType type, const SendMessageData& message,
                                     Callback<SendMessageReturnData> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::SendMessageToFriend, message);
}

void LumoSocial::InviteFriends(WrapperType type, const SendMessageData& message, Callback<> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::InviteFriends, message);
}

void LumoSocial::Disconnect(WrapperType type, Callback<> callback) {
    Forward(*this, type, callback, &ILumoSocialWrapper::Disconnect);
}

}  // namespace bingo
