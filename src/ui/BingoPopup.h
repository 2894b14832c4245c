#pragma once
#include "app/BingoService.h"
#include "ui/ScreenManager.h"
#include "ui/StandardPopups.h"

namespace bingo {
enum class ApplicationCode : int;
}

// Shows popups. Each feature adds its own here, beside itself:
//
//     BingoPopup::ShowError("Warning_Network_Internet");
//
// Texts are keys of the localization, callbacks may be left out.
namespace bingo::BingoPopup {

using Callback = std::function<void()>;

// Any popup, by its class. The init runs before it comes into sight.
template <class T>
T& Show(const std::function<void(T&)>& init = {}) {
    return BingoService::Screen->PushScreen<T>(init);
}

PopupMessage& ShowMessage(const std::string& messageKey, const std::string& buttonKey = "Btn_Close",
                          const std::string& titleKey = "Confirm_Title", Callback onButton = {},
                          Callback onCancel = {});

// Has a cross only when there is something to do on cancel.
PopupConfirm& ShowConfirmation(const std::string& titleKey, const std::string& messageKey,
                               const std::string& yesKey = "Btn_Yes", const std::string& noKey = "Btn_No",
                               Callback onYes = {}, Callback onNo = {}, Callback onCancel = {});

PopupWait& ShowWaiting(const std::string& titleKey = "Popup_Waiting", const std::string& messageKey = "");
void CloseWaiting();  // also from below another popup

// The same for a flow: closes with it, also when a step throws.
class WaitingPopup {
  public:
    explicit WaitingPopup(const std::string& titleKey = "Popup_Waiting") { ShowWaiting(titleKey); }
    ~WaitingPopup() { Close(); }
    WaitingPopup(const WaitingPopup&) = delete;
    void Close();

  private:
    bool _isShown = true;
};

// The code is what a player can tell the support.
PopupError& ShowError(const std::string& messageKey, const std::string& code = "",
                      const std::string& buttonKey = "Btn_OK", const std::string& titleKey = "Warning_Title",
                      Callback onButton = {});
void ShowErrorApplicationCode(ApplicationCode code, Callback onButton = {});  // a refusal of the services

// A failure that nobody foresaw; the log knows more. Gives the screen back to the player, whoever blocked it.
PopupError& ShowException(Callback onButton = {});

// These end the game.
PopupError& ShowErrorQuit(const std::string& messageKey, const std::string& code = "");
PopupError& ShowVersionUpdate(const std::string& url);  // of the store
void QuitGame();

// How the screen manager loads: the object of that pool, awake. None when there is no such pool.
SceneObject* AcquireSceneObjectInstance(const std::string& key);

}  // namespace bingo::BingoPopup
