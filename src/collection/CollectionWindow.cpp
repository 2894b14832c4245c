#include "collection/CollectionWindow.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/TutorialEvent.h"
#include "collection/CharacterViews.h"
#include "collection/UserInfoDisplay.h"
#include "ui/BingoCurrencyBar.h"

namespace bingo {

FIELDS(CollectionWindow, BASE(Popup), LabelTitle, CharacterSelect, CharacterProgress, CharacterInfo, UserInfo)

void CollectionWindow::ShowCharacterSelect() {
    PushView(*CharacterSelect);
}

void CollectionWindow::ShowCharacterProgress(std::int64_t characterId) {
    CharacterProgress->Show(characterId);
    PushView(*CharacterProgress);
    BingoService::EventBus->Send(OnTutorialEvent{"PopupStateCharacterView"});
}

void CollectionWindow::ShowCharacterInfo(std::int64_t characterId) {
    CharacterInfo->Show(characterId);
    PushView(*CharacterInfo);
}

void CollectionWindow::PushView(UIScreen& view) {
    _views.Push(view);
    OnViewShown(view);
}

void CollectionWindow::Back() {
    if (_views.Pop())
        OnViewShown(*_views.Top());
    else
        Close();
}

void CollectionWindow::SetTitle(const std::string& key) {
    LabelTitle->Caption = BingoService::Localization->Get(key);
}

void CollectionWindow::OnPush() {
    BingoPopup::AddCurrencyBar(Object());
    if (!_views.Top())
        ShowCharacterSelect();
}

// Refreshes the view, since the popup over this window may have bought an item or rescued a character.
void CollectionWindow::OnReturn(UIScreen& fromScreen) {
    BingoPopup::AddCurrencyBar(Object());
    _views.Return(fromScreen);
    OnViewShown(*_views.Top());
}

}  // namespace bingo
