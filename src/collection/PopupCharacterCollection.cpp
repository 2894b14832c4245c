#include "collection/PopupCharacterCollection.h"

#include "collection/CharacterViews.h"
#include "collection/UserInfoDisplay.h"
#include "collection/wheel/PopupCharacterWheel.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(PopupCharacterCollection, BASE(CollectionWindow), ButtonClose)

void PopupCharacterCollection::Init() {
    ClearViews();
    ShowCharacterSelect();
}

void PopupCharacterCollection::ShowSpin(std::int64_t characterId) {
    CloseAndRun([characterId] {
        BingoPopup::Show<PopupCharacterWheel>([&](PopupCharacterWheel& wheel) { wheel.Show(characterId); });
    });
}

void PopupCharacterCollection::OnViewShown(const UIScreen& view) {
    const bool isList = &view == CharacterSelect.Get();
    SetTitle(isList ? "PopupTitle_CharacterInfo" : "PopupTitle_CollectionPowerplay");
    ButtonClose->SetActive(isList);
    UserInfo->Init();
}

}  // namespace bingo
