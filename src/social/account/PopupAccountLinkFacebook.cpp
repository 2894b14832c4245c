#include "social/account/PopupAccountLinkFacebook.h"

#include "player/LumoSocial.h"
#include "social/account/BingoSocialAccountLink.h"
#include "social/account/PopupAccountProfile.h"
#include "social/network/ServiceSocial.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(PopupAccountLinkFacebook, BASE(Popup), CALL(SelectLogin))

void PopupAccountLinkFacebook::SelectLogin() {
    if (BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook))
        return Link();

    _block.emplace();
    BingoService::LumoSocial->Login(WrapperType::Facebook,
                                    [this](WrapperType, bool isSuccess, const std::string& accountId) {
                                        _block.reset();
                                        if (!isSuccess)
                                            BingoPopup::ShowError("Warning_Social_Login");
                                        else if (accountId.empty())
                                            BingoPopup::ShowError("Warning_Social_Authentication");
                                        else
                                            Link();
                                    });
}

void PopupAccountLinkFacebook::Link() {
    CloseAndRun([] {
        const AuthData auth = BingoService::Social->GetAuthDataWithDefault(WrapperType::Facebook, "", "");
        BingoSocialAccountLink{WrapperType::Facebook, auth.id, auth.authToken,
                               [] {
                                   BingoPopup::ShowProfileIfNameless();
                                   BingoService::Social->HandleOnFacebookLogin();
                               }}
            .Link();
    });
}

}  // namespace bingo
