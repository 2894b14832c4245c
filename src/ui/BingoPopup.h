#pragma once
#include "app/BingoService.h"
#include "ui/ScreenManager.h"
#include "ui/StandardPopups.h"

namespace bingo {
enum class ApplicationCode : int;
}

// Functions that show popups:
//
//     BingoPopup::ShowError("Warning_Network_Internet");
//
// Texts are keys of the localization, and callbacks are optional. Features add functions for their own popups
// to this namespace, in the header of the popup.
namespace bingo::BingoPopup {

using Callback = std::function<void()>;

// Shows the popup of class T. Calls init before it appears.
template <class T>
T& Show(const std::function<void(T&)>& init = {}) {
    return BingoService::Screen->PushScreen<T>(init);
}

PopupMessage& ShowMessage(const std::string& messageKey, const std::string& buttonKey = "Btn_Close",
                          const std::string& titleKey = "Confirm_Title", Callback onButton = {},
                          Callback onCancel = {});

// Asks the player a question. The popup has a close button only if onCancel is given.
PopupConfirm& ShowConfirmation(const std::string& titleKey, const std::string& messageKey,
                               const std::string& yesKey = "Btn_Yes", const std::string& noKey = "Btn_No",
                               Callback onYes = {}, Callback onNo = {}, Callback onCancel = {});

PopupWait& ShowWaiting(const std::string& titleKey = "Popup_Waiting", const std::string& messageKey = "");
void CloseWaiting();  // even if another popup covers it

// Shows the waiting popup while this object lives, so that the popup also closes if the flow throws.
class WaitingPopup {
  public:
    explicit WaitingPopup(const std::string& titleKey = "Popup_Waiting") { ShowWaiting(titleKey); }
    ~WaitingPopup() { Close(); }
    WaitingPopup(const WaitingPopup&) = delete;
    void Close();

  private:
    bool _isShown = true;
};

// The code is shown to the player, who can quote it to support.
PopupError& ShowError(const std::string& messageKey, const std::string& code = "",
                      const std::string& buttonKey = "Btn_OK", const std::string& titleKey = "Warning_Title",
                      Callback onButton = {});
void ShowErrorApplicationCode(ApplicationCode code, Callback onButton = {});  // why a request failed

// Reports that something unexpected has failed; the log has the details. Ends all InteractionBlocks.
PopupError& ShowException(Callback onButton = {});

// These quit the game, the errors only once the player closes them.
PopupError& ShowErrorQuit(const std::string& messageKey, const std::string& code = "");
PopupError& ShowVersionUpdate(const std::string& url);  // the page of the new version
void QuitGame();

// Takes an object from a pool and activates it, for ScreenManager. Returns null if there is no such pool.
SceneObject* AcquireSceneObjectInstance(const std::string& key);

}  // namespace bingo::BingoPopup
