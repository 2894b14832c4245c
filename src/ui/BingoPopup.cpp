#include "ui/BingoPopup.h"

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/IAudioManager.h"
#include "platform/Desktop.h"
#include "platform/Web.h"
#include "ui/PopupSystem.h"

namespace bingo::BingoPopup {
namespace {

// For an error after which nothing else comes: the player must reach its button.
void ClearInteractionBlocker() {
    if (BingoService::Popup)
        BingoService::Popup->InteractionBlocker->Clear();
}

}  // namespace

PopupMessage& ShowMessage(const std::string& messageKey, const std::string& buttonKey,
                          const std::string& titleKey, Callback onButton, Callback onCancel) {
    return Show<PopupMessage>([&](PopupMessage& popup) {
        popup.Init(titleKey, messageKey, buttonKey, std::move(onButton), std::move(onCancel));
    });
}

PopupConfirm& ShowConfirmation(const std::string& titleKey, const std::string& messageKey,
                               const std::string& yesKey, const std::string& noKey, Callback onYes,
                               Callback onNo, Callback onCancel) {
    return Show<PopupConfirm>([&](PopupConfirm& popup) {
        popup.Init(titleKey, messageKey, noKey, yesKey, std::move(onNo), std::move(onYes),
                   std::move(onCancel));
    });
}

PopupWait& ShowWaiting(const std::string& titleKey, const std::string& messageKey) {
    return Show<PopupWait>([&](PopupWait& popup) { popup.Init(titleKey, messageKey); });
}

void CloseWaiting() {
    if (auto* const popup = BingoService::Screen->GetScreen<PopupWait>())
        BingoService::Screen->PopScreen(*popup);
}

void WaitingPopup::Close() {
    if (std::exchange(_isShown, false))
        CloseWaiting();
}

PopupError& ShowError(const std::string& messageKey, const std::string& code, const std::string& buttonKey,
                      const std::string& titleKey, Callback onButton) {
    BingoService::Audio->PlaySfx(AudioDefs::ALERT_MESSAGE);
    return Show<PopupError>(
        [&](PopupError& popup) { popup.Init(titleKey, messageKey, code, buttonKey, std::move(onButton)); });
}

void ShowErrorApplicationCode(ApplicationCode code, Callback onButton) {
    const std::string name = AsApplicationCodeString(code);
    const bool hasText = BingoService::Localization->Has("Warning_" + name);
    ShowError("Warning_" + (hasText ? name : "Unknown"), hasText ? "" : name, "Btn_OK", "Warning_Title",
              std::move(onButton));
}

PopupError& ShowException() {
    ClearInteractionBlocker();
    return ShowError("Warning_Unknown");
}

PopupError& ShowErrorQuit(const std::string& messageKey, const std::string& code) {
    ClearInteractionBlocker();
    return ShowError(messageKey, code, "Btn_Quit", "Warning_Title", QuitGame);
}

PopupError& ShowVersionUpdate(const std::string& url) {
    ClearInteractionBlocker();
    return ShowError("Warning_Version_Upgrade", "", "Btn_OK", "Warning_Title", [url] {
        if (!url.empty())
            BingoService::Desktop->OpenAddress(UnescapeUri(url));
        QuitGame();
    });
}

void QuitGame() {
    BingoService::Application->Quit();
}

}  // namespace bingo::BingoPopup
