#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "tools/gallery/GalleryPages.h"
#include "ui/BingoPopup.h"

namespace bingo {

void Gallery::SetupPopups() {
    if (BingoService::Popup)
        return;
    BingoSceneTools::SetupSceneItem("Templates/Roots/Root_Popup");
    BingoService::Pool->DoLoadInitDirect();
    for (const std::string name : {"Wait", "Reachability", "Ad", "FileBrowser"})
        BingoService::Pool->DoLoadInit(
            {{"Popup" + name, "Builtin/Templates/Screens/Popup_" + name + ".template", 1}});
}

void Gallery::Speak(const std::string& locale) {
    BingoService::Localization->SetLocale(
        locale, BingoService::ResourcePool->Load<TextAsset>("Loc/localization")->Bytes);
}

// Opens the popups of ui/StandardPopups.h, and shows the player's answer.
class PopupPage : public Component {
  public:
    void OnCreated() override {
        SpeakEnglish();
        Gallery::SetupPopups();
    }

    void SpeakEnglish() { Gallery::Speak("en-US"); }
    void SpeakFrench() { Gallery::Speak("fr-CA"); }
    void SpeakSpanish() { Gallery::Speak("es-MX"); }

    void ShowError() {
        BingoPopup::ShowError("Warning_Network_Server", "504", "Btn_OK", "Warning_Title", Note("ok"));
    }
    void ShowMessage() {
        BingoPopup::ShowMessage("Warning_Version_Upgrade", "Btn_Close", "Tip_Title", Note("close"),
                                Note("cancel"));
    }
    void ShowConfirmation() {
        BingoPopup::ShowConfirmation("Confirm_Title", "Popup_Quit_Confirmation_Text", "Btn_Yes", "Btn_No",
                                     Note("yes"), Note("no"), Note("cancel"));
    }
    void ShowStack() {
        ShowMessage();
        ShowConfirmation();
    }
    void ShowWaiting() {
        BingoPopup::ShowWaiting("Popup_Waiting", "Warning_Network_Internet");
        Object().Owner().CallLater({this, &PopupPage::EndWaiting}, 3);
    }
    void EndWaiting() { BingoPopup::CloseWaiting(); }
    void ShowReachability() {
        // A multicast address, which neither accepts nor refuses a connection.
        constexpr const char* Nobody = "224.0.0.1";
        PopupReachability::Create("Warning_Network_Internet", Note("reached"), Nobody);
    }
    void ShowException() {
        try {
            throw std::runtime_error("The gallery failed on purpose");
        } catch (const std::exception& error) {
            BingoPopup::Show<PopupException>([&](PopupException& popup) { popup.SetStackTrace(error); });
        }
    }

    Ref<Label> Answer;

  private:
    BingoPopup::Callback Note(const std::string& answer) {
        return [this, answer] { Answer->Caption = fmt::format("{}. {}", ++_count, answer); };
    }
    int _count = 0;
};
FIELDS(PopupPage, Answer, CALL(SpeakEnglish), CALL(SpeakFrench), CALL(SpeakSpanish), CALL(ShowError),
       CALL(ShowMessage), CALL(ShowConfirmation), CALL(ShowStack), CALL(ShowWaiting), CALL(ShowReachability),
       CALL(ShowException))

}  // namespace bingo
