#include "flows/BingoFlowLogin.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoFacebookAnalytics.h"
#include "app/scene/BingoSceneTools.h"
#include "flows/BingoFlowBnStart.h"
#include "flows/BingoFlowBootstrap.h"
#include "flows/BingoFlowHealthcheck.h"
#include "player/AwaitedCall.h"
#include "player/ClientManager.h"
#include "player/User.h"
#include "rewards/bank/ServiceBankedReward.h"
#include "social/PopupSplash.h"
#include "social/invite/SocialPrompts.h"
#include "social/network/ServiceSocial.h"
#include "social/people/ServiceSocialUser.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/PopupBackground.h"

namespace bingo {
namespace {

using Result = LoginResponse::Result;

// Hides everything behind the splash screen. After a switch of accounts, nothing of the old one may be
// played.
void ShowSpinner() {
    BingoSceneTools::ShowScene("");
    BingoService::Background->Show("Popup_Splash");
    BingoService::SplashScreen->ShowButtons(false);
}

// Returns whether the services refused a secret hashed without a salt. The secret itself may be right.
bool LackedSalt(const LoginResponse& response) {
    return response.result == Result::FailureInvalidAccountSecret &&
           BingoService::ClientManager->AccountsClient.NextSalt().empty();
}

bool IsStoredAccountRefused(const LoginResponse& response) {
    return response.result == Result::FailureInvalidLogin ||
           (response.result == Result::FailureInvalidAccountSecret && !LackedSalt(response));
}

// Links the account to the social network. Failures don't stop the login.
Routine<> DoLinkOnLoginSuccess(WrapperType type) {
    const AuthData auth = BingoService::Social->GetAuthDataWithDefault(type, "", "");
    const AwaitedCall<LinkExternalIdentityResponse> link;
    BingoService::ClientManager->LinkAccount(WrapperType::Facebook, auth.id, auth.authToken,
                                             /*allowMove=*/false, link.OnSuccess(), link.OnFailure());
    co_await link.Wait();
}

}  // namespace

Routine<> BingoFlowLoginComplete::Do() {
    ShowSpinner();
    BingoFlowLogin login;
    co_await login.Do();
    if (LackedSalt(login.Response)) {
        co_await BingoFlowHealthcheck().Do();  // fetches the salt
        co_await login.Do();
    }
    while (IsStoredAccountRefused(login.Response) && BingoService::ClientManager->PassOverStoredAccount())
        co_await login.Do();

    if (login.Response.result != Result::Success) {
        BingoService::SplashScreen->ShowButtons(true);
        if (login.IsSuccess)
            BingoPopup::ShowError("Warning_AccountsInvalidAccountSecret", login.Response.result);
        else
            BingoPopup::ShowError("Warning_Network_Server", AsApplicationCodeString(login.Error));
        co_return;
    }
    if (LinkWith != WrapperType::Undefined)
        co_await DoLinkOnLoginSuccess(LinkWith);
    BingoFlowTools::Start(BingoFlowLoginResponse());
}

Routine<> BingoFlowLogin::Do() {
    if (!BingoService::ClientManager->HasSalt()) {  // the salt at hand belongs to another account
        BingoFlowHealthcheck check;
        co_await check.Do();
        IsSuccess = false;
        Response = {};
        Error = check.Error;
        if (!check.IsSuccess)
            co_return;
    }
    const AwaitedCall<LoginResponse> call;
    BingoService::ClientManager->Login(call.OnSuccess(), call.OnFailure());
    const std::optional<LoginResponse> response = co_await call.Wait();
    IsSuccess = response.has_value();
    Response = response.value_or(LoginResponse());
    Error = call.Error();
}

Routine<> BingoFlowLoginResponse::Do() {
    ShowSpinner();
    BingoService::Analytics->SetUserId(std::to_string(BingoService::User->GetZeltaUserId()));
    BingoService::Analytics->FlushEvents();
    BingoService::SocialUser->HandleOnLogin();
    BingoFlowBnStart start;
    co_await start.Do();
    if (!start.IsSuccess) {
        BingoPopup::ShowErrorQuit("Warning_Network_Server", AsApplicationCodeString(start.Error));
        co_return;
    }
    BingoService::Purchasing->Init({BingoService::BankedReward->TokenCatalogName()});
    BingoService::FacebookAnalytics->SessionStart();
    BingoService::Analytics->SessionStart(*BingoService::User,
                                          BingoService::SocialUser->GetPersistentVerifiedUserCount());
    LogInToNetwork();  // runs in the background; if it fails, the game goes on without friends
    BingoFlowTools::Start(BingoFlowBootstrap());
}

}  // namespace bingo
