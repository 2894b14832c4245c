#pragma once
#include "gifting/news/BingoNewsletterEntry.h"
#include "ui/UIScreen.h"

namespace bingo {

// The newsletter, with a page per entry. A page counts as read when it starts to move to the middle.
class PopupNewsletter : public Popup {
  public:
    Ref<ScrollView> scrollViewItems;
    Ref<CentreOnChild> scrollCenter;
    Ref<Grid> gridNewsfeedItems;
    Ref<SceneObject> buttonNavLeft, buttonNavRight;

    void OnButtonLeft() { ScrollToItemIndex(_displayIndex - 1); }
    void OnButtonRight() { ScrollToItemIndex(_displayIndex + 1); }
    void OnCreated() override;
    void OnFrame() override;

  protected:
    void OnPush() override;
    void OnReturn(UIScreen& fromScreen) override;

  private:
    void Init(std::vector<NewsPage> pages);
    void SetupNextImage();
    void ScrollToItemIndex(int index);
    void HandleCentred(const Ref<SceneObject>& page);
    void HandleButtonContext(std::string buttonLink);
    void UpdateNavButtonStates();

    std::vector<NewsPage> _pages;
    std::vector<Ref<BingoNewsletterEntry>> _entries;
    std::size_t _imageCount = 0;  // how many pages, from the first, have their picture
    int _displayIndex = -1;
};

// The map's button for the news: counts unread entries, and is grey without news.
class BtnOpenNewsletter : public Component {
  public:
    Ref<Sprite> spriteIcon;
    Ref<SceneObject> PanelCount;
    Ref<Label> LabelCount;

    void OnEnabled() override;
    void OnClick() override;

  private:
    template <class Event>
    void Handle(const Event&) {
        UpdateAccess();
    }
    void UpdateAccess();
};

namespace BingoPopup {
PopupNewsletter* ShowNewsletter();  // null without news
}

}  // namespace bingo
