#include "collection/CollectionDisplayController.h"

#include "collection/CharacterProgress.h"
#include "collection/CharacterViews.h"
#include "collection/UserInfoDisplay.h"
#include "collection/wheel/CollectionWheelController.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(InfoPanelDisplayController, UserInfo)
FIELDS(CollectionDisplayController, BASE(CollectionWindow), InfoPanelDisplay, CharacterSpin)

void InfoPanelDisplayController::ShowUserInfo() {
    UserInfo->Init();
    UserInfo->Object().SetActive(true);
}

void InfoPanelDisplayController::ShowCharacterInfo(std::int64_t) {
    UserInfo->Object().SetActive(false);
}

// --- The screen ---

void CollectionDisplayController::OnCreated() {}

void CollectionDisplayController::Init() {
    ClearViews();
}

void CollectionDisplayController::ShowSpin(std::int64_t) {}

void CollectionDisplayController::ShowCharacterSpin() {
    PushView(*CharacterSpin);
}

void CollectionDisplayController::OnViewShown(const UIScreen& view) {
    const bool isWheel = false;
    if (isWheel || &view == CharacterSpin.Get()) {
        SetTitle(CollectionWheelController::WheelWindowTitleLocId);
        InfoPanelDisplay->ShowCharacterInfo(GetLastViewedCharacterId());
        return;
    }
    SetTitle(&view == CharacterSelect.Get()     ? "PopupTitle_CharacterSelect"
             : &view == CharacterProgress.Get() ? "PopupTitle_CharacterProgress"
                                                : "PopupTitle_CharacterInfo");
    InfoPanelDisplay->ShowUserInfo();
}

CollectionDisplayController& BingoPopup::ShowCollection() {
    return Show<CollectionDisplayController>([](CollectionDisplayController& screen) {
        screen.Init();
        screen.ShowCharacterSelect();
    });
}

CollectionDisplayController& BingoPopup::ShowCollectionWheel(std::int64_t characterId) {
    return Show<CollectionDisplayController>([&](CollectionDisplayController& screen) {
        screen.Init();
        screen.ShowSpin(characterId);
    });
}

}  // namespace bingo
