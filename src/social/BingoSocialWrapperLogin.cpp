#include "social/BingoSocialWrapperLogin.h"

#include "app/BingoService.h"
#include "player/LumoSocial.h"

namespace bingo::BingoSocialWrapperLogin {

void Login(WrapperType type, std::function<void()> onSuccess,
           std::function<void(const std::string& messageKey)> onFailure) {
    const auto report = [=, hasReported = std::make_shared<bool>()](bool isSuccess, const char* failureKey) {
        if (std::exchange(*hasReported, true))
            return;
        if (isSuccess && onSuccess)
            onSuccess();
        if (!isSuccess && onFailure)
            onFailure(failureKey);
    };
    BingoService::LumoSocial->Init(type, [report](WrapperType type, bool isAwake) {
        if (!isAwake || BingoService::LumoSocial->IsLoggedIn(type))
            return report(isAwake, "Warning_Social_Init");
        BingoService::LumoSocial->Login(type, [report](WrapperType, bool isLoggedIn, const std::string&) {
            report(isLoggedIn, "Warning_Social_Login");
        });
    });
}

}  // namespace bingo::BingoSocialWrapperLogin
