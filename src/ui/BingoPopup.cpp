#include "ui/BingoPopup.h"

#include <algorithm>

#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "app/settings/DeviceInfo.h"
#include "online/request/ApplicationCode.h"
#include "platform/system/Desktop.h"
#include "platform/system/Web.h"
#include "ui/PopupSystem.h"

namespace bingo::BingoPopup {
namespace {

// Unblocks the screen for an error that ends its flow: the player must be able to press the button.
void ClearInteractionBlocker() {
    if (BingoService::Popup)
        BingoService::Popup->InteractionBlocker->Clear();
}

// Returns the message about a full disk in place of a vague one if the disk is full: then the local server
// fails, and nothing can be saved.
std::string FindTrueCause(const std::string& messageKey) {
    constexpr const char* Vague[] = {"Warning_Network_Server", "Warning_MatchReport", "Warning_Unknown"};
    const bool isFull = std::ranges::count(Vague, messageKey) > 0 && BingoService::DeviceIdProvider &&
                        BingoService::DeviceIdProvider->GetDevice().IsDiskFull();
    return isFull ? "Warning_DiskFull" : messageKey;
}

}  // namespace

PopupMessage& ShowMessage(const std::string& messageKey, const std::string& buttonKey,
                          const std::string& titleKey, Callback onButton, Callback onCancel) {
    return Show<PopupMessage>([&](PopupMessage& popup) {
        popup.Init(titleKey, FindTrueCause(messageKey), buttonKey, std::move(onButton), std::move(onCancel));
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
    return Show<PopupError>([&](PopupError& popup) {
        popup.Init(titleKey, FindTrueCause(messageKey), code, buttonKey, std::move(onButton));
    });
}

void ShowErrorApplicationCode(ApplicationCode code, Callback onButton) {
    const std::string name = AsApplicationCodeString(code);
    const bool hasName = name != std::to_string(int(code));
    ShowError("Warning_" + (hasName ? name : "Unknown"), hasName ? "" : name, "Btn_OK", "Warning_Title",
              std::move(onButton));
}

PopupError& ShowException(Callback onButton) {
    ClearInteractionBlocker();
    return ShowError("Warning_Unknown", "", "Btn_OK", "Warning_Title", std::move(onButton));
}

PopupError& ShowErrorQuit(const std::string& messageKey, const std::string& code) {
    ClearInteractionBlocker();
    return ShowError(messageKey, code, "Btn_Quit", "Warning_Title", QuitGame);
}

PopupError& ShowVersionUpdate(const std::string& url) {
    ClearInteractionBlocker();
    return ShowError("Warning_Version_Upgrade", "", "Btn_OK", "Warning_Title", [url] {
        // OpenAddress accepts pages, stores and mails, but an update is never a mail.
        const std::string address = UnescapeUri(url);
        if (!address.empty() && !address.starts_with("mailto:"))
            BingoService::Desktop->OpenAddress(address);
        QuitGame();
    });
}

void QuitGame() {
    BingoService::Application->Quit();
}

SceneObject* AcquireSceneObjectInstance(const std::string& key) {
    SceneObject* const object = BingoService::Pool->TakeObject(key);
    if (object)
        object->SetActive(true);  // before init, as parts of the popup may hide themselves in OnCreated
    return object;
}

}  // namespace bingo::BingoPopup
