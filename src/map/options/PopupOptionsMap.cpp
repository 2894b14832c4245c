#include "map/options/PopupOptionsMap.h"

#include "app/BingoLocalization.h"
#include "app/settings/ServiceConfig.h"
#include "map/options/PopupCredits.h"
#include "map/options/PopupSelectLanguage.h"
#include "online/records/BnCommon.h"
#include "platform/system/Desktop.h"
#include "player/LumoSocial.h"
#include "player/ServiceCoppa.h"
#include "social/SharePopups.h"
#include "social/account/BingoSocialAccountLink.h"
#include "social/account/EmailPopups.h"
#include "social/account/RedeemPopups.h"
#include "social/invite/SocialPrompts.h"
#include "social/network/GameCenterWrapper.h"
#include "social/network/ServiceSocial.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/BingoPopup.h"
#include "ui/FeedbackTools.h"
#include "ui/FlowTools.h"

namespace bingo {

FIELDS(PopupOptionsMap, BASE(Popup), PanelHeaderAccount, ButtonAccountLogin, ButtonFacebookLink,
       ButtonFacebookUnlink, PanelHeaderHelp, ButtonHelp, PanelHeaderFeedback, ButtonRate, ButtonLike,
       ButtonFeedback, CALL(SelectAccountLogin), CALL(SelectConnectToFacebook),
       CALL(SelectDisconnectFromFacebook), CALL(OnRedeemClicked), CALL(OnRestorePurchases), CALL(SelectFaq),
       CALL(SelectPrivacyPolicy), CALL(SelectTermsOfService), CALL(SelectAppVersion), CALL(RateThisApp),
       CALL(SelectLike), CALL(SendFeedback), CALL(SelectCredits), CALL(SelectLanguage), CALL(QuitGame),
       CALL(SelectGameCenterLeaderboard))

namespace {

bool IsOldEnough() {
    return !BingoService::Coppa->IsAgeRestricted();
}

}  // namespace

void PopupOptionsMap::RefreshButtonStatus() {
    for (const Ref<SceneObject>& part : {PanelHeaderAccount, ButtonAccountLogin, PanelHeaderHelp, ButtonHelp,
                                         PanelHeaderFeedback, ButtonRate, ButtonLike, ButtonFeedback})
        part->SetActive(IsOldEnough());
    const bool isLinked = IsLinkedWithNetwork();
    ButtonFacebookLink->SetActive(IsOldEnough() && !isLinked);
    ButtonFacebookUnlink->SetActive(IsOldEnough() && isLinked);
    constexpr float HeaderHeight = 38;  // the rows move up when it is hidden
    for (Grid* column : Object().FindAllBelow<Grid>()) {
        column->Reposition();
        column->Object().Nudge.Y = IsOldEnough() ? 0 : HeaderHeight;
    }
}

// --- The account ---

void PopupOptionsMap::SelectAccountLogin() {
    Close();
    if (IsOldEnough())
        BingoPopup::Show<PopupAccountCreateOrLogin>();
}

void PopupOptionsMap::SelectConnectToFacebook() {
    Close();
    BingoPopup::ShowSocialConnect();
}

void PopupOptionsMap::SelectDisconnectFromFacebook() {
    if (IsOldEnough())
        BingoPopup::ShowConfirmation("Confirm_Title", "Confirm_Account_Unlink", "Btn_Yes", "Btn_No",
                                     [this] { CloseAndRun(UnlinkFacebook); });
}

void PopupOptionsMap::OnRedeemClicked() {
    Close();
    BingoPopup::Show<PopupRedeemCode>();
}

void PopupOptionsMap::OnRestorePurchases() {
    IapManager& purchases = *BingoService::IapManager;
    if (!purchases.IsInitialized()) {
        BingoService::Purchasing->RetryInit();
        BingoPopup::ShowError("Warning_Unknown");  // asks to try again in a moment
        return;
    }
    try {
        purchases.RestorePurchases();
    } catch (const std::exception& error) {
        return BingoFlowTools::LogAndShowException(error);
    }
    // The store may take a while to deliver them. Their outcomes are shown above this message.
    BingoPopup::ShowMessage("Options_Restoring", "Btn_Close", "Btn_Options_Restore");
}

// --- Help ---

void PopupOptionsMap::AskToLeaveFor(const std::string& settingsKey) {
    BingoPopup::ShowMessage("ExternalSite_Desc", "Btn_Leave", "ExternalSite_Title",
                            [settingsKey] { ShowUrl(settingsKey); });
}

void PopupOptionsMap::ShowUrl(const std::string& settingsKey) {
    if (const auto url = BingoService::Config->QueryAsJson<std::string>(settingsKey, ""); !url.empty())
        BingoService::Desktop->OpenAddress(url);
}

void PopupOptionsMap::SelectAppVersion() {
    Close();
    const std::string version = BingoService::Config->Query("version.Name", BnVersionDefault::Name);
    BingoPopup::ShowMessage(BingoService::Localization->Get("Options_Version", {{"[version]", version}}),
                            "Btn_Close", "Btn_Options_AppVersion");
}

// --- Feedback ---

void PopupOptionsMap::RateThisApp() {
    FeedbackTools::ShowRate();
}

void PopupOptionsMap::SelectLike() {
    Close();
    BingoPopup::Show<PopupSocialLike>();
}

void PopupOptionsMap::SendFeedback() {
    const BingoLocalization& texts = *BingoService::Localization;
    const std::string body = texts.Get("Feedback_Email_Body") + "\n\n\n\n\n\n" +
                             texts.Get("Feedback_Email_AdditionalInfo") + "\n" +
                             FeedbackTools::GetFeedbackBlock(/*isEncrypted=*/true);
    if (!FeedbackTools::ShowEmail(texts.Get("Feedback_Email_Address"), texts.Get("Feedback_Email_Title"),
                                  body))
        BingoPopup::ShowError("MailClientNotSetup");
}

void PopupOptionsMap::SelectCredits() {
    Close();
    BingoPopup::Show<PopupCredits>();
}

// --- The buttons at the bottom ---

void PopupOptionsMap::SelectLanguage() {
    Close();
    BingoPopup::Show<PopupSelectLanguage>();
}

void PopupOptionsMap::QuitGame() {
    BingoPopup::ShowConfirmation("Confirm_Title", "Popup_Quit_Confirmation_Text", "Btn_Yes", "Btn_No",
                                 BingoPopup::QuitGame);
}

void PopupOptionsMap::SelectGameCenterLeaderboard() {
    ILumoSocialWrapper* const wrapper = BingoService::LumoSocial->TryGetRegistered(WrapperType::GameCenter);
    if (auto* const gameCenter = dynamic_cast<GameCenterWrapper*>(wrapper))
        gameCenter->ShowLeaderboard(
            BingoService::Config->Query("socialplatform.GameCenter.DefaultLeaderboard", ""));
}

}  // namespace bingo
