#include "gifting/news/PopupNewsletter.h"

#include "app/EventBus.h"
#include "app/assets/SceneObjectPool.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/BingoPopup.h"
#include "ui/HudButtons.h"
#include "ui/Navigation.h"

namespace bingo {

FIELDS(PopupNewsletter, BASE(Popup), scrollViewItems, scrollCenter, gridNewsfeedItems, buttonNavLeft,
       buttonNavRight, CALL(OnButtonLeft), CALL(OnButtonRight))
FIELDS(BtnOpenNewsletter, spriteIcon, PanelCount, LabelCount)

void PopupNewsletter::OnCreated() {
    scrollCenter->Centred.Add({this, &PopupNewsletter::HandleCentred});
}

void PopupNewsletter::OnPush() {
    BingoPopup::AddCurrencyBar(Object());
    if (std::vector<NewsPage> pages = BingoService::Newsfeed->GetPages(); pages != _pages)
        Init(std::move(pages));
    scrollViewItems->ResetPosition();
    _displayIndex = -1;
    ScrollToItemIndex(0);
}

void PopupNewsletter::OnReturn(UIScreen&) {
    BingoPopup::AddCurrencyBar(Object());
    UpdateNavButtonStates();
}

void PopupNewsletter::Init(std::vector<NewsPage> pages) {
    for (const Ref<BingoNewsletterEntry>& old : std::exchange(_entries, {})) {
        old->Object().SetActive(false);
        old->Object().Destroy();
    }
    _pages = std::move(pages);
    BingoService::Pool->SafeSetObjectClones(
        _entries, "NewsletterEntry", _pages.size(), gridNewsfeedItems->Object(),
        [this](int index, BingoNewsletterEntry& entry) {
            entry.DisplayIndex = index;
            entry.Init(_pages[index], std::bind_front(&PopupNewsletter::HandleButtonContext, this));
        });
    gridNewsfeedItems->Reposition();
    _imageCount = 0;
    SetupNextImage();
}

// A picture takes about a frame to draw, so those of hidden pages wait until the popup has opened.
void PopupNewsletter::OnFrame() {
    if (!IsTransitioning())
        SetupNextImage();
}

void PopupNewsletter::SetupNextImage() {
    if (_imageCount >= _entries.size())
        return;
    _entries[_imageCount]->SetupImage(_pages[_imageCount].ImageName);
    ++_imageCount;
}

void PopupNewsletter::ScrollToItemIndex(int index) {
    if (index != _displayIndex && index >= 0 && index < std::ssize(_entries))
        scrollCenter->CentreOn(_entries[index]->Object());
}

void PopupNewsletter::HandleCentred(const Ref<SceneObject>& page) {
    BingoNewsletterEntry* const entry = page ? page->Find<BingoNewsletterEntry>() : nullptr;
    if (!entry)
        return;
    if (std::exchange(_displayIndex, entry->DisplayIndex) != entry->DisplayIndex)
        entry->OnCentered();
    UpdateNavButtonStates();
    BingoService::Newsfeed->OnViewedEntry(entry->NewsEntryId);
}

void PopupNewsletter::HandleButtonContext(std::string buttonLink) {
    CloseAndRun([buttonLink] { BingoService::Navigation->FollowLink(buttonLink); });
}

// Hides the arrows on screens closer to 4:3 than to 16:9: there is no space.
void PopupNewsletter::UpdateNavButtonStates() {
    const Vector2 screen = Object().Owner().Screen->Size();
    const bool sideNavEnabled = screen.X / screen.Y > (4.0f / 3 + 16.0f / 9) / 2;
    buttonNavLeft->SetActive(sideNavEnabled && _displayIndex > 0);
    buttonNavRight->SetActive(sideNavEnabled && _displayIndex < std::ssize(_entries) - 1);
}

PopupNewsletter* BingoPopup::ShowNewsletter() {
    return BingoService::Newsfeed->SortedNewsfeed().empty() ? nullptr : &Show<PopupNewsletter>();
}

// --- The button ---

void BtnOpenNewsletter::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnNewsfeedUpdated>(),
             {this, &BtnOpenNewsletter::Handle<OnNewsfeedUpdated>});
    ListenTo(BingoService::EventBus->Of<OnNewsfeedViewCountChanged>(),
             {this, &BtnOpenNewsletter::Handle<OnNewsfeedViewCountChanged>});
    UpdateAccess();
}

void BtnOpenNewsletter::OnClick() {
    BingoPopup::ShowNewsletter();
}

void BtnOpenNewsletter::UpdateAccess() {
    const int unread = BingoService::Newsfeed->UnreadNewsCount();
    PanelCount->SetActive(unread > 0);
    LabelCount->Caption = std::to_string(unread);
    ShowHudIcon(*spriteIcon, !BingoService::Newsfeed->SortedNewsfeed().empty());
}

}  // namespace bingo
