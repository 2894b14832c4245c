#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/ServiceLanguage.h"
#include "platform/scene/Tweens.h"
#include "platform/system/AssetManifest.h"
#include "platform/widgets/Controls.h"
#include "tools/gallery/GalleryPages.h"
#include "ui/Buttons.h"
#include "ui/Toaster.h"
#include "ui/UICallout.h"
#include "ui/UIDynamicScroll.h"

namespace bingo {

// The operations of the buttons on the pages with the game's own widgets.
class WidgetPage : public Component {
  public:
    void OnStarted() override {
        Speak();
        if (!Friends)
            return;
        Friends->OnInitializeItem = [](SceneObject& row, int index) {
            const char* const faces[] = {"panda-happy", "badger-happy", "mouse-happy", "frog-happy"};
            row.FindChild("Face")->Find<Sprite>()->Image = faces[index % 4];
            row.FindChild("Place")->Find<Label>()->Caption = fmt::format("{} of 1,000", index + 1);
        };
        Friends->Setup(1000);
    }

    void SpeakNextLanguage() {
        ++_language;
        Speak();
    }

    void Wait() {
        Buy->SetWaiting(true);
        Object().Owner().CallLater({this, &WidgetPage::EndWait}, 2);
    }
    void EndWait() { Buy->SetWaiting(false); }

    void Lock() {
        Door->IsClickable = false;
        Object().Owner().CallLater({this, &WidgetPage::Unlock}, 2);
    }
    void Unlock() { Door->IsClickable = true; }

    void ShowToast() { News->CreateToast("Popup_Waiting"); }
    void ShowCallout() {
        const SceneObject& tree = Button::Clicked()->Object();
        Callout->ShowAt(tree.WorldPosition(), {0, 70}, tree.Name + ": it grew here by chance", 3, true);
    }
    void Spin() { StartTween<TweenRotation>(*Wheel, 4, Wheel->Rotation - 1500); }

    Ref<UIDynamicScroll> Friends;
    Ref<UiButtonSpinner> Buy;
    Ref<Button> Door;
    Ref<Toaster> News;
    Ref<UICallout> Callout;
    Ref<SceneObject> Wheel;

  private:
    void Speak() {
        constexpr auto& Languages = ServiceLanguage::Languages;
        const auto texts = Object().FindAbove<Gallery>()->BuiltIn().Load<TextAsset>("Loc/localization");
        BingoService::Localization->SetLocale(Languages[_language % std::size(Languages)].Locale,
                                              texts->Bytes);
    }

    int _language = 0;
};

// All sprites of content/art, with their names.
class ArtSheet : public Component {
  public:
    void OnStarted() override {
        for (const std::string& file : Object().FindAbove<Gallery>()->BuiltIn().Files())
            if (file.starts_with("art/"))
                _names.emplace_back(WithoutExtension(file.substr(file.find('/') + 1)));
        Sprites->OnInitializeItem = [this](SceneObject& cell, int index) {
            cell.FindBelow<Sprite>()->Image = cell.FindBelow<Label>()->Caption = _names[std::size_t(index)];
        };
        Sprites->Setup(int(_names.size()));
    }

    Ref<UIDynamicScroll> Sprites;

  private:
    std::vector<std::string> _names;
};

FIELDS(WidgetPage, Friends, Buy, Door, News, Callout, Wheel, CALL(SpeakNextLanguage), CALL(Wait), CALL(Lock),
       CALL(ShowToast), CALL(ShowCallout), CALL(Spin))
FIELDS(ArtSheet, Sprites)

}  // namespace bingo
