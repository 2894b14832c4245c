#include "social/SharePopups.h"

#include "app/BingoLocalization.h"
#include "app/settings/ServiceConfig.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "social/RewardClaim.h"
#include "social/network/ServiceSocial.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

FIELDS(PopupSocialLike, BASE(Popup), LabelTitle, LabelSubtitle, PanelVfx, CALL(SelectLike))
FIELDS(PopupFacebookPost, BASE(Popup), waitingState, successState, successDelay)

PostToWallData MakePost(const std::string& message, std::int64_t characterId, const Text& friendId) {
    const auto setting = [](const char* key) { return BingoService::Config->QueryAsJson<Text>(key, ""); };
    constexpr std::string_view IdToken = "[id]";
    std::string picture = setting("Social_Post_Rescue_Img");
    for (std::size_t at; (at = picture.find(IdToken)) != std::string::npos;)
        picture.replace(at, IdToken.size(), std::to_string(characterId));
    return {.friendID = friendId,
            .link = setting("Social_Post_Link"),
            .linkName = message,
            .picture = setting("Social_Post_Url") + picture};
}

// --- The like ---

bool PopupSocialLike::IsRewarded() {
    return BingoService::Inventory->GetQuantity(BnItemDefId::Rewarded_Like_Facebook) > 0;
}

void PopupSocialLike::Setup(const std::string& titleKey, const std::string& subtitleKey) {
    LabelTitle->Caption = BingoService::Localization->Get(titleKey);
    LabelSubtitle->Caption = BingoService::Localization->Get(subtitleKey);
    PanelVfx->SetActive(false);
}

void PopupSocialLike::SelectLike() {
    if (IsRewarded())
        BingoService::Social->ShowFacebookPage();
    else
        BingoFlowTools::StartRoutine([popup = Ref(this)] { return Claim(popup); });
}

Routine<> PopupSocialLike::Claim(Ref<PopupSocialLike> popup) {
    if (!co_await ClaimReward(BnItemTxId::RewardLikeFacebook))
        co_return;
    if (popup)
        popup->PanelVfx->SetActive(true);
    co_await BingoFlowTools::WaitBySetting("Timing_SocialLike_a", 3);
    BingoService::Social->ShowFacebookPage();
}

// --- The post ---

PopupFacebookPost& PopupFacebookPost::Create() {
    return BingoPopup::Show<PopupFacebookPost>();
}

void PopupFacebookPost::ShowSuccess() {
    _isPosted = true;
    _closeSeconds = Object().Owner().Time.RealTime() + successDelay;
    ShowState();
}

void PopupFacebookPost::OnFixedStep() {
    if (_closeSeconds && Object().Owner().Time.RealTime() >= *_closeSeconds)
        Close();
}

void PopupFacebookPost::ShowState() {
    waitingState->SetActive(!_isPosted);
    successState->SetActive(_isPosted);
}

}  // namespace bingo
