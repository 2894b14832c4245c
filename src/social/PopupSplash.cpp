#include "social/PopupSplash.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/assets/ResourceFacade.h"
#include "player/ClientManager.h"
#include "player/ServiceCoppa.h"
#include "social/BingoSocialWrapperLogin.h"
#include "social/account/EmailPopups.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"

namespace bingo {

FIELDS(PopupSplash, ButtonLoginFacebook, ButtonLoginEmail, ButtonLoginGuest, Spinner, LoadingProgressBar,
       CALL(SelectLoginGuest), CALL(SelectLoginFacebook), CALL(SelectLoginEmail))

void PopupSplash::OnCreated() {
    BingoService::SplashScreen = this;
    _lagging.Strength = 1.8;
    _progress.StrengthPositive = 0.06;
    LoadingProgressBar->ProgressProvider = &_progress;
    BingoService::ResourceFacade->Bundles.OnDownload.Add({this, &PopupSplash::Follow});
}

void PopupSplash::OnDestroyed() {
    BingoService::SplashScreen = nullptr;
}

void PopupSplash::Follow(const std::shared_ptr<const CallStatus>& download) {
    _downloads.CallStatusList.push_back(download);
}

void PopupSplash::ShowButtons(bool isShown) {
    ButtonLoginGuest->SetActive(isShown);
    ButtonLoginFacebook->SetActive(isShown && BingoService::LumoSocial->IsRegistered(WrapperType::Facebook) &&
                                   !BingoService::Coppa->IsAgeRestricted());
    ButtonLoginEmail->SetActive(isShown && !BingoService::Coppa->IsAgeRestricted());
    Spinner->Show(!isShown);
    if (isShown)
        ShowProgressBar(false);  // the start's downloads are complete by now
}

void PopupSplash::SelectLoginGuest() {
    BingoService::Analytics->PlayPressed();
    ShowButtons(false);
    BingoService::Navigation->LogIn(WrapperType::Undefined);
}

void PopupSplash::SelectLoginFacebook() {
    BingoService::Analytics->PlayPressed();
    _block.emplace();
    ShowButtons(false);
    BingoSocialWrapperLogin::Login(
        WrapperType::Facebook, [this] { SwitchToFacebookAccount(); },
        [this](const std::string& messageKey) { Fail(messageKey); });
}

void PopupSplash::SelectLoginEmail() {
    BingoService::Analytics->PlayPressed();
    BingoPopup::Show<PopupAccountLogin>();
}

void PopupSplash::SwitchToFacebookAccount() {
    const AuthData auth = BingoService::LumoSocial->GetAuthDataOrEmpty(WrapperType::Facebook);
    BingoService::ClientManager->SwitchAccountByExternalIdentityProvider(
        ExternalIdentityProvider::Facebook, auth.id, auth.authToken,
        [this](const LoginResponse& response) { HandleSwitchResponse(response); },
        [this](ApplicationCode) { Fail("Warning_Network_Server"); });
}

void PopupSplash::HandleSwitchResponse(const LoginResponse& response) {
    using Result = LoginResponse::Result;
    _block.reset();
    if (response.result == Result::FailureInvalidFacebookAccessToken)
        BingoService::LumoSocial->Logout(WrapperType::Facebook);  // so that the next try gets a new token
    if (response.result == Result::Success)
        BingoService::Navigation->EnterAccount();
    else if (response.result == Result::FailureInvalidLogin ||
             response.result == Result::FailureInvalidAccountSecret)
        BingoService::Navigation->LogIn(WrapperType::Facebook);  // no account has this identity yet
    else
        Fail("Warning_AccountsInvalidAccountSecret");
}

void PopupSplash::Fail(const std::string& messageKey) {
    _block.reset();
    ShowButtons(true);
    BingoPopup::ShowError(messageKey);
}

}  // namespace bingo
