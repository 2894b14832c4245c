#include "collection/CharacterTeamPanels.h"

#include <fmt/format.h>

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/TutorialEvent.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "player/CharacterTeam.h"
#include "player/CollectionItems.h"

namespace bingo {

FIELDS(TeamAvatar, IconPowerPlay, ImageEmpty)
FIELDS(CharacterTeamController, Slots)
FIELDS(CharacterTeamSelectionController, AvatarScale, AvatarsPerPage, HideLocked, Pages, Dots,
       LabelDescription)

namespace {

void PlayTap(bool isAccepted) {
    BingoService::Audio->PlaySfx(isAccepted ? AudioDefs::BUTTON_PLAY_TAP : AudioDefs::BUTTON_TAP_INVALID);
}

}  // namespace

void TeamAvatar::ShowMember(std::int64_t characterId, CharacterState state) {
    const bool isRescued = state == CharacterState::Rescued;
    CharacterAvatarTools::SetContextTeamSelection(characterId, state, Avatar(),
                                                  CharacterAvatar::Facing::Right);
    Avatar().SetLocked(!isRescued);
    ImageEmpty->Object().SetActive(false);
    IconPowerPlay->ShowCharacter(characterId);
    IconPowerPlay->Object().Parent()->SetActive(isRescued && !IconPowerPlay->Image.empty());
}

void TeamAvatar::ShowEmptySlot(bool isLocked) {
    const ServiceArt& art = *BingoService::Art;
    Avatar().ItemDefId = 0;
    Avatar().ShowCharacter(false);
    Avatar().SetLocked(isLocked);
    Avatar().SetBackgroundColour(isLocked ? art.ColourCharacterTeamLocked : art.ColourCharacterTeamUnlocked);
    ImageEmpty->Object().SetActive(!isLocked);
    IconPowerPlay->Object().Parent()->SetActive(false);
}

// --- The row ---

void CharacterTeamController::Init(const CharacterTeam& team, std::function<void(int)> onSlotSelected) {
    for (int slotIndex = 0; slotIndex < std::ssize(Slots); ++slotIndex) {
        TeamAvatar& slot = *Slots[slotIndex];
        const std::int64_t characterId = team.TryGetSelection(slotIndex).value_or(0);
        if (team.IsSlotLocked(slotIndex) || characterId == 0)
            slot.ShowEmptySlot(team.IsSlotLocked(slotIndex));
        else
            // An event may lend a character that isn't rescued.
            slot.ShowMember(characterId, CharacterState::Rescued);

        slot.Avatar().SetOnSelected([onSlotSelected, slotIndex, isOpen = !team.IsSelectionLocked(slotIndex)] {
            PlayTap(isOpen);
            if (isOpen && onSlotSelected)
                onSlotSelected(slotIndex);
        });
    }
}

// --- The choice ---

void CharacterTeamSelectionController::Init(CharacterTeam& team, int slotIndex) {
    _team = &team;
    _slotIndex = slotIndex;
    ShowDescription(team.TryGetSelection(slotIndex).value_or(0));
    if (_avatars.empty())
        Populate();
    Refresh();
    BingoService::EventBus->Send(OnTutorialEvent{"PopupStateCharacterSelect"});
}

void CharacterTeamSelectionController::Populate() {
    const CollectionItems& characters = *BingoService::CollectionItems;
    for (const ItemDefDto& character : characters.GetCharacterList()) {
        if (!characters.HasActivePowerPlay(character.id) ||
            (HideLocked && characters.GetCharacterState(character.id) != CharacterState::Rescued))
            continue;
        Ref<TeamAvatar> avatar;
        SceneObject& page = Pages->GetOrAddPage(int(_avatars.size()) / AvatarsPerPage).Object();
        if (!BingoService::Pool->TrySafeSetObjectClone(avatar, "TeamAvatar", page))
            return;
        avatar->Object().Name = fmt::format("Character{}", character.id);
        avatar->Object().Scale = {AvatarScale, AvatarScale};
        avatar->Avatar().ItemDefId = character.id;
        avatar->Avatar().SetOnSelected([this, id = character.id] { HandleSelected(id); });
        _avatars.push_back(avatar);
    }
    Pages->RepositionPageItems(false);
    Dots->SetActive(Pages->GridPages.size() > 1);
}

void CharacterTeamSelectionController::Refresh() {
    for (const Ref<TeamAvatar>& avatar : _avatars) {
        const std::int64_t characterId = avatar->Avatar().ItemDefId;
        avatar->ShowMember(characterId, BingoService::CollectionItems->GetCharacterState(characterId));
        avatar->Avatar().SetSelected(_team->Contains(characterId));
    }
}

void CharacterTeamSelectionController::HandleSelected(std::int64_t characterId) {
    const bool isInThisSlot = _team->TryGetSelection(_slotIndex) == characterId;
    const bool isAccepted =
        BingoService::CollectionItems->GetCharacterState(characterId) == CharacterState::Rescued &&
        (isInThisSlot || !_team->Contains(characterId));
    PlayTap(isAccepted);
    if (!isAccepted)
        return;
    if (!isInThisSlot && _team->TrySetSelection(_slotIndex, characterId)) {
        _team->Save();
        Refresh();
        BingoService::EventBus->Send(OnTutorialEvent{"PopupStateCharacterChanged"});
    }
    ShowDescription(characterId);
}

// Describes the character's power play, or asks for a choice if characterId is 0.
void CharacterTeamSelectionController::ShowDescription(std::int64_t characterId) {
    LabelDescription->Caption = BingoService::Localization->Get(
        characterId == 0 ? "Team_Choose"
                         : BingoService::CollectionItems->GetCharacterPowerPlayDescriptionKey(characterId));
}

}  // namespace bingo
