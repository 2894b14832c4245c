#include "analytics/tools/PopupFileBrowser.h"

#include "foundation/saving/Files.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

FIELDS(PopupFileBrowser, BASE(Popup), Grid, ItemTemplate, CALL(HandleDeleteAllFiles))
FIELDS(ButtonSendLog, CALL(SelectLogBrowser))

void PopupFileBrowser::Init(std::filesystem::path path, Callback callback) {
    Path = std::move(path);
    _callback = std::move(callback);
}

void PopupFileBrowser::OnPush() {
    std::vector<std::filesystem::path> files = ListFiles(Path);
    std::ranges::reverse(files);
    for (const std::filesystem::path& file : files) {
        SceneObject& item = ItemTemplate->CloneInto(Grid->Object());
        item.SetActive(true);
        item.FindBelow<Label>()->Caption = file.string();
        item.Find<Button>()->Click.Add({this, &PopupFileBrowser::HandleClick});
    }
    Grid->Reposition();
    Grid->Object().FindAbove<ScrollView>()->ResetPosition();
}

void PopupFileBrowser::OnPop() {
    for (SceneObject* item : Grid->Items()) {
        item->SetActive(false);
        item->Destroy();
    }
}

void PopupFileBrowser::HandleClick() {
    if (const Callback callback = _callback)  // a copy: it may show the popup again
        callback(Button::Clicked()->Object().FindBelow<Label>()->Caption);
}

void PopupFileBrowser::HandleDeleteAllFiles() {
    constexpr int Spared = 2;
    try {
        std::vector<std::filesystem::path> logs = ListFiles(Path);
        std::erase_if(logs, [](const std::filesystem::path& file) { return file.extension() != ".txt"; });
        for (auto i = std::ssize(logs) - Spared - 1; i >= 0; --i)
            remove(logs[i]);
    } catch (const std::exception& error) {
        LogWarning(error.what());
    }
    Close();
}

}  // namespace bingo
