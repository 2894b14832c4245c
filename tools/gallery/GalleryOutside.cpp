#include "analytics/adverts/BingoFyber.h"
#include "analytics/tools/PopupFileBrowser.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "tools/gallery/GalleryPages.h"
#include "ui/BingoPopup.h"
#include "ui/FeedbackTools.h"

namespace bingo {

// Shows an advert, the file browser on a temporary folder, and the notice that the game can't be rated.
class OutsidePage : public Component {
  public:
    void OnCreated() override {
        Gallery::Speak("en-US");
        Gallery::SetupPopups();
        BingoService::Config->Init();
        BingoService::Fyber->Init();
    }

    void WatchAdvert() {
        BingoService::Async->Enqueue([answer = Answer] { return Watch(answer); });
    }
    void BrowseFiles() {
        for (int day = 1; day <= 8; ++day)
            WriteFile(_folder.Path() / fmt::format("log-2027-01-{:02}.txt", day), "");
        BingoPopup::Show<PopupFileBrowser>([this](PopupFileBrowser& popup) {
            popup.Init(_folder.Path(),
                       [answer = Answer](const std::string& path) { answer->Caption = path; });
        });
    }
    void Rate() { FeedbackTools::ShowRate(); }

    Ref<Label> Answer;

  private:
    static Routine<> Watch(Ref<Label> answer) {
        const bool isWatched = co_await BingoService::Fyber->BeginAdWatchFlow();
        if (answer)
            answer->Caption = isWatched ? "watched to its end" : "not watched";
    }

    ThrowAwayFolder _folder;
};
FIELDS(OutsidePage, Answer, CALL(WatchAdvert), CALL(BrowseFiles), CALL(Rate))

}  // namespace bingo
