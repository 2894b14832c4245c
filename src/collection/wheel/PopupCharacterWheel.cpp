#include "collection/wheel/PopupCharacterWheel.h"

#include "app/assets/SceneObjectPool.h"
#include "collection/CharacterProgress.h"
#include "collection/PopupCharacterCollection.h"
#include "player/CollectionItems.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(PopupCharacterWheel, BASE(Popup), Wheel, PanelCharacterFull, CALL(OnButtonSwitchCharacter))
FIELDS(BtnOpenCharacterWheel, CALL(Open))

void PopupCharacterWheel::Show(std::int64_t characterItemDefId) {
    Wheel->Show(characterItemDefId, BingoPopup::AddCurrencyBar(Object()));
    BingoService::Pool->TrySafeSetObjectClone(_figure, "CharacterDisplayMaster", *PanelCharacterFull);
    CharacterDisplayTools::SetContextWheel(
        characterItemDefId, BingoService::CollectionItems->GetCharacterState(characterItemDefId), *_figure);
    _figure->EnableTweens(false);
}

void PopupCharacterWheel::OnReturn(UIScreen&) {
    Show(GetLastViewedCharacterId());
}

void PopupCharacterWheel::OnButtonSwitchCharacter() {
    CloseAndRun([] { BingoPopup::Show<PopupCharacterCollection>(&PopupCharacterCollection::Init); });
}

void BtnOpenCharacterWheel::Open() {
    BingoPopup::Show<PopupCharacterWheel>(
        [](PopupCharacterWheel& popup) { popup.Show(GetLastViewedCharacterId()); });
}

}  // namespace bingo
