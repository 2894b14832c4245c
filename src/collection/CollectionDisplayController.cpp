#include "collection/CollectionDisplayController.h"

#include "app/BingoService.h"
#include "collection/CharacterProgress.h"
#include "collection/CharacterViews.h"
#include "collection/UserInfoDisplay.h"
#include "collection/wheel/CollectionWheelController.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(InfoPanelDisplayController, UserInfo, WheelInfo)
FIELDS(CollectionDisplayController, BASE(CollectionWindow), InfoPanelDisplay, WheelController, CharacterSpin)

void InfoPanelDisplayController::ShowUserInfo() {
    WheelInfo->Object().SetActive(false);
    UserInfo->Init();
    UserInfo->Object().SetActive(true);
}

void InfoPanelDisplayController::ShowCharacterInfo(std::int64_t characterId) {
    UserInfo->Object().SetActive(false);
    WheelInfo->Init(characterId);
    WheelInfo->Object().SetActive(true);
}

// --- The screen ---

constexpr std::int64_t TutorialOfWheel = 2002, TutorialOfFriends = 2004;

void CollectionDisplayController::OnCreated() {
    InfoPanelDisplay->WheelInfo->Selected.Add({this, &CollectionDisplayController::ShowCharacterProgress});
}

void CollectionDisplayController::Init() {
    ClearViews();
}

void CollectionDisplayController::ShowCharacterSelect() {
    CollectionWindow::ShowCharacterSelect();
    BingoService::Tutorial->EnqueueTutorial(TutorialOfFriends);
    BingoService::EventBus->Send(OnTutorialEvent{"PopupStateCharacterSelect"});
}

void CollectionDisplayController::ShowSpin(std::int64_t characterId) {
    WheelController->Show(characterId, BingoPopup::AddCurrencyBar(Object()));
    PushView(*WheelController);
    BingoService::Tutorial->EnqueueTutorial(TutorialOfWheel);
    BingoService::EventBus->Send(OnTutorialEvent{"PopupStateWheel"});
}

void CollectionDisplayController::ShowCharacterSpin() {
    PushView(*CharacterSpin);
}

void CollectionDisplayController::OnViewShown(const UIScreen& view) {
    const bool isWheel = &view == WheelController.Get();
    if (isWheel || &view == CharacterSpin.Get()) {
        SetTitle(CollectionWheelController::WheelWindowTitleLocId);
        InfoPanelDisplay->ShowCharacterInfo(isWheel ? WheelController->CharacterItemDefId()
                                                    : GetLastViewedCharacterId());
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
