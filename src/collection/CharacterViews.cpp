#include "collection/CharacterViews.h"

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "collection/CharacterList.h"
#include "collection/CharacterProgress.h"
#include "collection/CollectionItemStrip.h"
#include "collection/CollectionWindow.h"
#include "online/clients/StaticData.h"
#include "platform/widgets/Layout.h"
#include "player/IBingoInventory.h"
#include "ui/CharacterDisplay.h"
#include "ui/PowerPlayIcon.h"
#include "ui/UITabSet.h"

namespace bingo {

FIELDS(CollectionCharacterSelect, BASE(UIScreen), CALL(RewindLists), Tabs, LeadsToWheel)
FIELDS(CollectionCharacterProgress, BASE(UIScreen), CALL(SelectSpin), CALL(SelectInfo), CALL(SelectBack),
       Avatar, LabelName, LabelPowerPlay, LabelWheel, LabelReward, LabelPowerPlayTitle, IconPowerPlay, Items,
       PanelReward, ButtonSpin)
FIELDS(CollectionCharacterInfo, BASE(UIScreen), CALL(Back), PanelCharacter, LabelName, LabelBreed, LabelInfo,
       LabelBreedInfo, HintsUntilRescued)

namespace {

CollectionWindow& WindowOf(const UIScreen& view) {
    return *view.Object().FindAbove<CollectionWindow>();
}

}  // namespace

// --- Select ---

void CollectionCharacterSelect::OnPush() {
    for (CharacterList* list : Object().FindAllBelow<CharacterList>())
        list->Show([this](std::int64_t characterId) { HandleSelected(characterId); });
    if (Tabs && Tabs->TrySwitchToTabGroup(Tabs->StartTabGroup))
        RewindLists();
}

void CollectionCharacterSelect::RewindLists() {
    for (CharacterList* list : Object().FindAllBelow<CharacterList>())
        list->Rewind();
}

void CollectionCharacterSelect::HandleSelected(std::int64_t characterId) {
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    SetLastViewedCharacterId(characterId);
    if (LeadsToWheel)
        WindowOf(*this).ShowSpin(characterId);
    else
        WindowOf(*this).ShowCharacterProgress(characterId);
}

// --- Progress ---

void CollectionCharacterProgress::Show(std::int64_t characterId) {
    const CharacterProgress character = CharacterProgress::Of(characterId);
    _characterId = characterId;
    CharacterAvatarTools::SetContextInfo(characterId, character.State, *Avatar,
                                         CharacterAvatar::Facing::Right);
    LabelName->Caption = character.Name;

    IconPowerPlay->ShowCharacter(characterId);
    LabelPowerPlay->Caption =
        (LabelPowerPlayTitle ? "" : character.PowerPlayPrefix + "\n") + character.PowerPlayDescription;
    if (LabelPowerPlayTitle)
        LabelPowerPlayTitle->Caption = character.PowerPlayPrefix;

    Items->Show(characterId);
    LabelWheel->Caption = character.Availability;
    LabelReward->Caption = character.Reward;
    PanelReward->SetActive(!character.Reward.empty() && character.State != CharacterState::Rescued);
    PanelReward->Parent()->Find<Grid>()->Reposition();
    ButtonSpin->SetActive(BingoService::Inventory->HasQuantity(BnItemDefId::AccessWheel, 1));
}

void CollectionCharacterProgress::SelectSpin() {
    WindowOf(*this).ShowSpin(_characterId);
}

void CollectionCharacterProgress::SelectInfo() {
    WindowOf(*this).ShowCharacterInfo(_characterId);
}

void CollectionCharacterProgress::SelectBack() {
    WindowOf(*this).ShowCharacterSelect();
}

// --- Info ---

void CollectionCharacterInfo::Show(std::int64_t characterId) {
    const CharacterProgress character = CharacterProgress::Of(characterId);
    LabelName->Caption = character.Name;
    LabelBreed->Caption = character.Breed;
    if (HintsUntilRescued && character.State != CharacterState::Rescued) {
        LabelInfo->Caption = character.GetText("CharacterInfo_Rescue");
        LabelBreedInfo->Caption = BingoService::Localization->Get(
            "CharacterInfo_Spin",
            {{"[name]", character.Name}, {"[level]", BingoService::Data->GetRoomRewardRoom(characterId)}});
    } else {
        LabelInfo->Caption = character.Info;
        LabelBreedInfo->Caption = character.BreedInfo;
    }

    BingoService::Pool->TrySafeSetObjectClone(_figure, "CharacterDisplayMaster", *PanelCharacter);
    if (HintsUntilRescued)
        CharacterDisplayTools::SetContext(characterId, character.State, *_figure);
    else
        CharacterDisplayTools::SetContextInfo(characterId, character.State, *_figure);
}

void CollectionCharacterInfo::Back() {
    WindowOf(*this).Back();
}

}  // namespace bingo
