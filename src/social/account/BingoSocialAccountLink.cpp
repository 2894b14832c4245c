#include "social/account/BingoSocialAccountLink.h"

#include "app/BingoLocalization.h"
#include "app/CallHelper.h"
#include "player/AwaitedCall.h"
#include "player/ClientManager.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"
#include "ui/PopupBlocker.h"

namespace bingo {
namespace {

void StartLink(const BingoSocialAccountLink& link, bool allowMove);

Routine<> AskWhichAccount(BingoSocialAccountLink link) {
    const BingoLocalization& texts = *BingoService::Localization;
    const std::string question = texts.Get("Warning_Account_LinkExisting",
                                           {{"[social]", texts.Get("Social_Wrapper_" + ToText(link.Type))}});
    const Reply<bool> moves;
    co_await BingoFlowTools::WaitWhilePushed(
        &BingoPopup::ShowConfirmation("Confirm_Title", question, "Btn_AccountPrevious", "Btn_AccountNew",
                                      moves.With(false), moves.With(true), [] {}));
    if (!moves.HasArrived())
        BingoService::LumoSocial->Logout(link.Type);  // otherwise no other profile could be chosen
    else if (moves.ValueOr(false))
        StartLink(link, /*allowMove=*/true);
    else
        link.SwitchAccount();
}

Routine<> SendLink(BingoSocialAccountLink link, bool allowMove) {
    const InteractionBlock block;
    const AwaitedCall<LinkExternalIdentityResponse> call;
    BingoService::ClientManager->LinkAccount(link.Type, link.AuthId, link.AuthToken, allowMove,
                                             call.OnSuccess(), call.OnFailure());
    const auto response = co_await call.Wait();
    const auto says = [&](LinkIdentityResult result) {
        return response && !response->results.empty() && response->results[0].result == result;
    };
    if (says(LinkIdentityResult::AUTHENTICATION_FAILED))
        BingoService::LumoSocial->Logout(link.Type);  // otherwise the next try would send the same token
    if (says(LinkIdentityResult::SUCCESS))
        link.OnLinked();
    else if (says(LinkIdentityResult::ACCOUNT_ALREADY_IN_USE))
        BingoFlowTools::StartRoutine(std::bind_front(AskWhichAccount, link));
    else if (says(LinkIdentityResult::AUTHENTICATION_FAILED))
        BingoPopup::ShowError(link.Type == WrapperType::QuillmereSocial ? "Warning_Account_KnownEmail"
                                                                        : "Warning_Social_Authentication");
    else
        BingoPopup::ShowErrorApplicationCode(response ? ApplicationCode::HttpClientError : call.Error());
}

void StartLink(const BingoSocialAccountLink& link, bool allowMove) {
    BingoFlowTools::StartRoutine([=] { return SendLink(link, allowMove); });
}

Routine<> SendLogin(BingoSocialAccountLink link) {
    const InteractionBlock block;
    // Wait for pending responses, which would otherwise be applied to the new account.
    while (BingoService::CallHelper->DownloadCount > 0)
        co_await NextStep();

    ClientManager& accounts = *BingoService::ClientManager;
    const AwaitedCall<LoginResponse> call;
    if (link.Type == WrapperType::QuillmereSocial)
        accounts.SwitchAccountByEmail(link.AuthId, link.AuthToken, call.OnSuccess(), call.OnFailure());
    else
        accounts.SwitchAccountByExternalIdentityProvider(
            LumoSocialWrapperExtensions::GetExternalIdentityProvider(link.Type), link.AuthId, link.AuthToken,
            call.OnSuccess(), call.OnFailure());
    const auto response = co_await call.Wait();
    if (!response)
        BingoPopup::ShowErrorApplicationCode(call.Error());
    else if (response->result != LoginResponse::Result::Success)
        BingoPopup::ShowError("Warning_AccountsInvalidLogin");
    else
        BingoService::Navigation->EnterAccount();
}

Routine<> SendUnlink() {
    const InteractionBlock block;
    ClientManager& accounts = *BingoService::ClientManager;
    const AwaitedCall<UnlinkExternalIdentityResponse> call;
    accounts.UnlinkAccount(WrapperType::Facebook, accounts.GetLinkedSocialId(WrapperType::Facebook),
                           call.OnSuccess(), call.OnFailure());
    const auto response = co_await call.Wait();
    if (!response || response->results.empty() ||
        response->results[0].result == UnlinkIdentityResult::FAILURE_UNKNOWN)
        co_return BingoPopup::ShowErrorApplicationCode(response ? ApplicationCode::HttpClientError
                                                                : call.Error());

    BingoService::SocialUser->ForgetFriends();
    BingoPopup::ShowMessage("Account_Unlinked");
}

}  // namespace

void BingoSocialAccountLink::Link() const {
    StartLink(*this, /*allowMove=*/false);
}

void BingoSocialAccountLink::SwitchAccount() const {
    BingoFlowTools::StartRoutine([link = *this] { return SendLogin(link); });
}

void UnlinkFacebook() {
    BingoFlowTools::StartRoutine(SendUnlink);
}

}  // namespace bingo
