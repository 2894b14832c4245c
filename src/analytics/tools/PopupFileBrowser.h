#pragma once
#include <filesystem>

#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

// Lists the files of a folder, for developers. Logs are named by their time, so the newest comes first.
class PopupFileBrowser : public Popup {
  public:
    using Callback = std::function<void(const std::string& path)>;

    Ref<bingo::Grid> Grid;
    Ref<SceneObject> ItemTemplate;  // a button with a label
    std::filesystem::path Path;

    void Init(std::filesystem::path path, Callback callback);
    void HandleClick();
    void HandleDeleteAllFiles();  // every *.txt but the newest two

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    Callback _callback;
};

// A placeholder for a button that sends the log.
class ButtonSendLog : public Component {
  public:
    void SelectLogBrowser() {}
};

}  // namespace bingo
