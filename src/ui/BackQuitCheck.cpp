#include "ui/BackQuitCheck.h"

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/assets/SceneObjectPool.h"
#include "ui/BingoPopup.h"
#include "ui/PopupSystem.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(BackQuitCheck)

bool BackQuitCheck::IsAsking() {
    const auto* const check =
        BingoService::Popup ? BingoService::Popup->Object().Find<BackQuitCheck>() : nullptr;
    return check && check->_question;
}

void BackQuitCheck::OnCreated() {
    BingoService::Screen->OnScreenComing.Add({this, &BackQuitCheck::Withdraw});
    BingoService::Screen->OnScreenPopped.Add({this, &BackQuitCheck::OnPopped});
}

void BackQuitCheck::Withdraw(const UIScreen&) {
    if (_question)
        BingoService::Screen->PopScreen(*_question);
}

void BackQuitCheck::OnLateFrame() {
    if (_question && !_question->IsTransitioning() && BingoService::Popup->InteractionBlocker->IsBlocking())
        Withdraw(*_question);

    const Scene& scene = Object().Owner();
    const Moment now{BingoService::Screen->GetTopScreen(), scene.Time.Steps()};
    if (scene.Keys.WasPressed(BackKey))
        _press = _lastFrame;
    _isReleased |= scene.Keys.WasReleased(BackKey);

    // Flows see the key in their next step, and may handle it first.
    if (_isReleased && now.Steps > _press.Steps) {
        _isReleased = false;
        if (now.Top == _press.Top && !BingoService::Popup->InteractionBlocker->IsBlocking())
            Answer();
    }
    _lastFrame = {BingoService::Screen->GetTopScreen(), now.Steps};
}

void BackQuitCheck::Answer() {
    UIScreen* const top = BingoService::Screen->GetTopScreen();
    if (auto* const popup = dynamic_cast<Popup*>(top); popup && !popup->IsTransitioning())
        popup->OnBack();
    if (top)
        return;

    bool isTaken = false;
    BingoService::EventBus->Send(OnBackKeyOverScene{isTaken});
    if (!isTaken && BingoService::Pool->GetPool("PopupConfirm"))  // the pool is missing early in the start
        _question = &BingoPopup::ShowConfirmation("Confirm_Title", "Popup_Quit_Confirmation_Text", "Btn_Yes",
                                                  "Btn_No", BingoPopup::QuitGame);
}

}  // namespace bingo
