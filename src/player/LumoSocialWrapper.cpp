#include "player/LumoSocialWrapper.h"

namespace bingo {

FIELDS(SendMessageReturnData, request, to)

void LumoSocialWrapper::Init(Callback<> callback) {
    _isInitialized = true;
    callback(true);
}

void LumoSocialWrapper::Login(Callback<std::string> callback) {
    _isLoggedIn = _isInitialized;
    callback(_isLoggedIn, "");
}

void LumoSocialWrapper::Logout(Callback<> callback) {
    _isLoggedIn = false;
    callback(_isInitialized);
}

namespace LumoSocialWrapperExtensions {

constexpr std::pair<WrapperType, const char*> Providers[] = {{WrapperType::QuillmereSocial, "Email"},
                                                             {WrapperType::Facebook, "Facebook"},
                                                             {WrapperType::GameCenter, "GameCenter"},
                                                             {WrapperType::GooglePlay, "GooglePlay"}};

const char* GetExternalIdentityProvider(WrapperType type) {
    for (const auto& [known, name] : Providers)
        if (known == type)
            return name;
    return "Error";
}

WrapperType GetWrapperType(std::string_view provider) {
    for (const auto& [type, name] : Providers)
        if (name == provider)
            return type;
    return WrapperType::Undefined;
}

ExternalIdentityLookup ConvertToExternalIdentity(const LumoFriend& person) {
    return {.provider = GetExternalIdentityProvider(person.wrapperType), .id = person.socialID};
}

}  // namespace LumoSocialWrapperExtensions
}  // namespace bingo
