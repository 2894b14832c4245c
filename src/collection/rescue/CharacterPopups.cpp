#include "collection/rescue/CharacterPopups.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/IAudioManager.h"
#include "app/RequirementEvent.h"
#include "app/assets/SceneObjectPool.h"
#include "collection/CharacterProgress.h"
#include "collection/rescue/CollectionFlows.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/scene/Tweens.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/CollectionItems.h"
#include "player/LumoSocial.h"
#include "player/RunItemTxOperation.h"
#include "player/ServiceCoppa.h"
#include "social/SharePopups.h"
#include "social/invite/SocialPrompts.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

FIELDS(PopupCharacterFound, BASE(Popup), LabelTitle, LabelSubtitle, LabelName, LabelDogType, Avatar,
       GridItems)
FIELDS(PopupCharacterRescue, BASE(Popup), LabelTitle, LabelSubtitle, LabelReward, PanelReward, PanelCharacter,
       PanelVfx, ButtonRescue, ButtonShare, ButtonClose, WaitingSpinner, RevealAnim, VfxTimingReveal,
       CALL(SelectRescue), CALL(SelectShare))
FIELDS(PopupCharacterRescueDetail, BASE(Popup), LabelSubtitle, LabelName, LabelDogType, LabelPowerPlayHeading,
       LabelPowerPlayDetail, Avatar)

namespace {

template <class CharacterPopup>
CharacterPopup& ShowFor(std::int64_t characterId) {
    return BingoPopup::Show<CharacterPopup>(
        [characterId](CharacterPopup& popup) { popup.Init(characterId); });
}

bool IsRescued(std::int64_t characterId) {
    return BingoService::CollectionItems->GetCharacterState(characterId) == CharacterState::Rescued;
}

}  // namespace

PopupCharacterFound& BingoPopup::ShowCharacterFound(std::int64_t characterId) {
    return ShowFor<PopupCharacterFound>(characterId);
}

PopupCharacterRescue& BingoPopup::ShowCharacterRescue(std::int64_t characterId) {
    return ShowFor<PopupCharacterRescue>(characterId);
}

PopupCharacterRescueDetail& BingoPopup::ShowCharacterRescueDetail(std::int64_t characterId) {
    return ShowFor<PopupCharacterRescueDetail>(characterId);
}

// --- Found ---

void PopupCharacterFound::OnPush() {
    const CharacterProgress his = CharacterProgress::Of(_characterId);
    const std::string ending = his.State == CharacterState::Rescued ? "Rescued" : "Found";
    const bool isLost = his.State == CharacterState::Lost;
    LabelTitle->Caption = isLost ? "" : his.Tell("PopupTitle_CharacterFound_" + ending);
    LabelSubtitle->Caption = isLost ? "" : his.Tell("PopupSubtitle_CharacterFound_" + ending);
    LabelName->Caption = his.Name;
    LabelDogType->Caption = his.Breed;
    CharacterAvatarTools::SetContextInfo(his.Id, his.State, *Avatar, CharacterAvatar::Facing::Left);
    GridItems->Show(his.Id);
    BingoService::Analytics->OnPopupCharacterFoundShown();
}

// --- The rescue ---

void PopupCharacterRescue::OnPush() {
    BingoService::Pool->TrySafeSetObjectClone(_figure, "CharacterDisplayMaster", *PanelCharacter);
    PanelVfx->SetActive(false);
    RevealAnim->Rewind();
    _hasFailed = false;
    const std::int64_t reward =
        BingoService::CollectionItems->GetRescueRewardForCharacter(_characterItemDefId);
    LabelReward->Caption = reward > 0 ? std::to_string(reward) : "???";
    ShowState(CharacterState::Found);
}

void PopupCharacterRescue::ShowState(CharacterState state) {
    const CharacterProgress his = CharacterProgress::Of(_characterItemDefId);
    _isOffering = state != CharacterState::Rescued;
    CharacterDisplayTools::SetContext(his.Id, state, *_figure);
    _figure->EnableTweens(!_isOffering);

    if (_isOffering)
        LabelTitle->Caption = his.Tell("PopupTitle_SaveMe_Rescue");
    else
        LabelTitle->Caption = his.Tell(BingoService::Coppa->IsAgeRestricted() ? "PopupTitle_SaveMe_Rescued"
                                                                              : "PopupTitle_SaveMe_Share");
    LabelSubtitle->Caption = his.Tell("PopupSubtitle_CharacterRescued");
    LabelSubtitle->Object().SetActive(!_isOffering);
    PanelReward->SetActive(_isOffering);
    WaitingSpinner->SetWaiting(false);
    ButtonRescue->SetActive(_isOffering);
    ButtonShare->SetActive(!BingoService::Coppa->IsAgeRestricted());
    ButtonClose->SetActive(!_isOffering);
}

void PopupCharacterRescue::SelectShare() {
    if (BingoService::Coppa->IsAgeRestricted() || !RequireNetworkLink())
        return;
    const std::string message = CharacterProgress::Of(_characterItemDefId).Tell("Social_Post_Rescue_Message");
    BingoService::LumoSocial->PostToWall(WrapperType::Facebook, MakePost(message, _characterItemDefId));
    BingoService::Analytics->SocialSharedToWall();
    RequirementEvent::Send(*BingoService::EventBus, BnRequirementType::ShareDogRescue, 1);
    Close();
}

void PopupCharacterRescue::HandlePosted(bool isPosted) {
    if (isPosted)
        Close();
    BingoPopup::ShowMessage(isPosted ? "BN_Social_PostSuccess" : "BN_Social_PostFailure");
}

void PopupCharacterRescue::OnBack() {
    if (!_isOffering || _hasFailed)
        Close();
}

void PopupCharacterRescue::SelectRescue() {
    if (!std::exchange(_isOffering, false))
        return;
    WaitingSpinner->SetWaiting(true);
    StartBlocking(std::bind_front(Rescue, Ref(this)));
}

Routine<> PopupCharacterRescue::Rescue(Ref<PopupCharacterRescue> popup,
                                       std::shared_ptr<InteractionBlock> block) {
    // The character may be rescued already: by a request whose response was lost, or on another device.
    const std::int64_t characterId = popup->_characterItemDefId;
    RunItemTxOperation rescue{.ItemTxId = CollectionItems::CharacterIdToRescueTxId(characterId)};
    if (!IsRescued(characterId))
        co_await rescue.Do();
    if (!IsRescued(characterId) && !BingoService::Online->Factory.HasJustTimedOut())  // one timeout is enough
        co_await BingoService::Online->SyncUserState();
    if (!IsRescued(characterId)) {
        block.reset();
        popup->ShowState(CharacterState::Found);
        popup->_hasFailed = true;
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowError("Warning_Network_Server"));
        if (!CanRescue(characterId))
            popup->Close();  // the items are gone by now: a retry can't help
        co_return;
    }

    BingoService::CharacterTeam->Fill();
    BingoService::CharacterTeam->Save();
    RequirementEvent::Send(*BingoService::EventBus, BnRequirementType::DogRescued, 1);
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::DOG_RESCUE);
    BingoService::Analytics->CharacterRescued(characterId);

    popup->PanelVfx->SetActive(true);
    popup->RevealAnim->Play();
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_HARP);
    co_await BingoFlowTools::Wait(popup->VfxTimingReveal);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_TYMPANI);
    BingoService::Audio->PlaySfx(AudioDefs::GAME_RESULTS_FIREWORKS);
    popup->ShowState(CharacterState::Rescued);

    // Keeps repeated taps on the button from closing the popup at once.
    while (popup->RevealAnim->IsPlaying())
        co_await NextStep();
}

// --- What the character brings ---

void PopupCharacterRescueDetail::OnPush() {
    const CharacterProgress his = CharacterProgress::Of(_characterId);
    const std::string kind = his.HasActivePowerPlay ? "PowerPlay" : "HelperDog";
    LabelName->Caption = his.Name;
    LabelDogType->Caption = his.Breed;
    LabelSubtitle->Caption =
        his.Tell("PopupSubtitle_CharacterRescued") + "\n" + his.Tell("Popup_CharacterRescue_" + kind);
    LabelPowerPlayHeading->Caption = his.Tell("Prefix_Rescue_" + kind);
    LabelPowerPlayDetail->Caption = his.PowerPlayDescription;

    constexpr auto Left = CharacterAvatar::Facing::Left;
    if (his.HasActivePowerPlay)
        CharacterAvatarTools::SetContextTeamSelection(his.Id, CharacterState::Rescued, *Avatar, Left);
    else
        CharacterAvatarTools::SetContextInfo(his.Id, CharacterState::Rescued, *Avatar, Left);
}

}  // namespace bingo
