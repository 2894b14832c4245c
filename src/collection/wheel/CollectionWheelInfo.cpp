#include "collection/wheel/CollectionWheelInfo.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "collection/CharacterProgress.h"
#include "player/IBingoInventory.h"

namespace bingo {

FIELDS(CollectionWheelInfo, CharacterAvatar, CharacterNameLabel, CharacterBreedLabel,
       CharacterCollectionItemTitle, CollectionItemsGrid, FacesLeft, IsSelectable)

void CollectionWheelInfo::Init(std::int64_t characterItemDefId) {
    ShowCharacter(characterItemDefId);
    CollectionItemsGrid->Show(characterItemDefId);
    if (IsSelectable)
        CharacterAvatar->SetOnSelected([this] { HandleSelected(); });
}

void CollectionWheelInfo::ShowCharacter(std::int64_t characterItemDefId) {
    const CharacterProgress character = CharacterProgress::Of(characterItemDefId);
    CharacterAvatarTools::SetContextInfo(
        character.Id, character.State, *CharacterAvatar,
        FacesLeft ? CharacterAvatar::Facing::Left : CharacterAvatar::Facing::Right);
    CharacterNameLabel->Caption = character.Name;
    CharacterBreedLabel->Caption = character.Breed;
    CharacterCollectionItemTitle->Caption =
        character.GetText(character.State == CharacterState::Lost ? "Spin_To_Unlock" : "Spin_To_Collect");
}

void CollectionWheelInfo::HandleSelected() {
    if (!BingoService::Inventory->HasQuantity(BnItemDefId::AccessProfile, 1))
        return;
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    Selected.Raise(CharacterAvatar->ItemDefId);
}

}  // namespace bingo
