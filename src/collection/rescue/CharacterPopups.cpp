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
    const CharacterProgress character = CharacterProgress::Of(_characterId);
    const std::string ending = character.State == CharacterState::Rescued ? "Rescued" : "Found";
    const bool isLost = character.State == CharacterState::Lost;
    LabelTitle->Caption = isLost ? "" : character.GetText("PopupTitle_CharacterFound_" + ending);
    LabelSubtitle->Caption = isLost ? "" : character.GetText("PopupSubtitle_CharacterFound_" + ending);
    LabelName->Caption = character.Name;
    LabelDogType->Caption = character.Breed;
    CharacterAvatarTools::SetContextInfo(character.Id, character.State, *Avatar,
                                         CharacterAvatar::Facing::Left);
    GridItems->Show(character.Id);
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
    const CharacterProgress character = CharacterProgress::Of(_characterItemDefId);
    _isOffering = state != CharacterState::Rescued;
    CharacterDisplayTools::SetContext(character.Id, state, *_figure);
    _figure->EnableTweens(!_isOffering);

    if (_isOffering)
        LabelTitle->Caption = character.GetText("PopupTitle_SaveMe_Rescue");
    else
        LabelTitle->Caption = character.GetText(
            BingoService::Coppa->IsAgeRestricted() ? "PopupTitle_SaveMe_Rescued" : "PopupTitle_SaveMe_Share");
    LabelSubtitle->Caption = character.GetText("PopupSubtitle_CharacterRescued");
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
    const std::string message =
        CharacterProgress::Of(_characterItemDefId).GetText("Social_Post_Rescue_Message");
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
    BingoFlowTools::StartBlocking(std::bind_front(Rescue, Ref(this)));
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

    // Keeps repeated taps on the button from closing the popup at once. Below another popup the animation
    // waits until that one is closed, which the block would prevent.
    while (popup->IsRunning() && popup->RevealAnim->IsPlaying())
        co_await NextStep();
}

// --- What the character brings ---

void PopupCharacterRescueDetail::OnPush() {
    const CharacterProgress character = CharacterProgress::Of(_characterId);
    const std::string kind = character.HasActivePowerPlay ? "PowerPlay" : "HelperDog";
    LabelName->Caption = character.Name;
    LabelDogType->Caption = character.Breed;
    LabelSubtitle->Caption = character.GetText("PopupSubtitle_CharacterRescued") + "\n" +
                             character.GetText("Popup_CharacterRescue_" + kind);
    LabelPowerPlayHeading->Caption = character.GetText("Prefix_Rescue_" + kind);
    LabelPowerPlayDetail->Caption = character.PowerPlayDescription;

    constexpr auto Left = CharacterAvatar::Facing::Left;
    if (character.HasActivePowerPlay)
        CharacterAvatarTools::SetContextTeamSelection(character.Id, CharacterState::Rescued, *Avatar, Left);
    else
        CharacterAvatarTools::SetContextInfo(character.Id, CharacterState::Rescued, *Avatar, Left);
}

}  // namespace bingo
