#include "app/settings/BingoPreferences.h"
#include "flows/JumpToManager.h"
#include "gifting/news/PopupNewsletter.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/PopupPreGameplay.h"
#include "online/records/BnBatch.h"
#include "online/records/BnStart.h"
#include "player/ServiceCoppa.h"
#include "server/Services.h"
#include "store/screen/PopupStore.h"
#include "ui/Navigation.h"

namespace bingo {

class NewsTest : public GameTest {
  protected:
    static void Add(BnNewsfeedSyncResponse& news, BnNewsfeedDto entry, const Text& content) {
        news.Newsfeeds.push_back(entry);
        news.NewsfeedTexts.push_back({entry.Id, "en-US", content});
    }
    void StartWith(std::function<void(BnNewsfeedSyncResponse&)> write) {
        Network.Alter<BnStartRequest>([write](BnStartResponse& response) {
            response.newsfeedSyncResponse->Newsfeeds.clear();
            response.newsfeedSyncResponse->NewsfeedTexts.clear();
            write(*response.newsfeedSyncResponse);
        });
        Start();
    }
    Result OpenNews() {
        return TapOn("ButtonNews") ? WaitFor<PopupNewsletter>() : testing::AssertionFailure();
    }
    bool CanTap(const char* path) { return FindTapPlace(Game->Stage(), path).has_value(); }
    std::string Badge() {
        BtnOpenNewsletter& button = *Find("ButtonNews").Find<BtnOpenNewsletter>();
        return button.PanelCount->IsSelfActive() ? button.LabelCount->Caption : "";
    }
};

TEST_F(NewsTest, ReadingPagesLowersTheBadge) {
    Network.Alter<BnStartRequest>([](BnStartResponse& response) {
        std::erase_if(response.newsfeedSyncResponse->Newsfeeds,
                      [](const auto& entry) { return entry.Id > 4; });
    });
    Start({.Progress = 2});
    EXPECT_EQ(Badge(), "4");
    ASSERT_TRUE(OpenNews());
    EXPECT_EQ(Badge(), "3");
    EXPECT_FALSE(CanTap("buttonNavLeft"));

    ASSERT_TRUE(Play("tap buttonNavRight\nwait 1"));
    EXPECT_EQ(Badge(), "2");
    ASSERT_TRUE(Play("drag 400,-40 -300,-40\nwait 1"));  // from the text, which scrolls vertically
    EXPECT_EQ(Badge(), "1");
    EXPECT_FALSE(CanTap("buttonContext"));
    ASSERT_TRUE(Play("tap 66,-286\nwait 1"));  // the last dot
    EXPECT_EQ(Badge(), "");
    EXPECT_FALSE(CanTap("buttonNavRight"));

    ASSERT_TRUE(TapOn("buttonContext"));
    ASSERT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_EQ(Top<PopupPreGameplay>()->RoomId, 1);
    ASSERT_TRUE(ComeToRest());

    ASSERT_TRUE(OpenNews());  // at its first page again
    ASSERT_TRUE(TapOn("buttonContext"));
    ASSERT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_EQ(Top<PopupPreGameplay>()->RoomId, 3);
    ASSERT_TRUE(ComeToRest());

    ASSERT_TRUE(OpenNews());
    ASSERT_TRUE(Play("tap buttonNavRight\nwait 1\ntap buttonNavRight\nwait 1\ntap buttonNavLeft\nwait 1"));
    ASSERT_TRUE(TapOn("buttonContext"));
    EXPECT_TRUE(WaitFor<PopupStore>());
}

TEST_F(NewsTest, ReturnsAfterTheStore) {
    Start();
    ASSERT_TRUE(OpenNews() && TapOn("diamondStoreButton") && WaitFor<PopupStore>());
    PressBack();
    EXPECT_TRUE(WaitFor<PopupNewsletter>() && CanTap("diamondStoreButton"));
}

TEST_F(NewsTest, HidesSocialNewsFromAChild) {
    Start();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    Restart();
    const std::vector<NewsPage> pages = BingoService::Newsfeed->GetPages();
    EXPECT_EQ(Badge(), std::to_string(pages.size()));
    for (const NewsPage& page : pages)
        EXPECT_NE(page.Title, "Meet your neighbors");
}

TEST_F(NewsTest, SortsCurrentNewsByPriorityAndAge) {
    StartWith([this](BnNewsfeedSyncResponse& news) {
        const auto now = std::int32_t(ToUnixTime(Time.UtcNow()));
        Add(news, {.Id = 1, .Priority = INT32_MIN}, "");
        Add(news, {.Id = 2, .Priority = 1, .DateBegin = now, .DateEnd = -1}, "");
        Add(news, {.Id = 3, .Priority = 1, .DateBegin = now - 1, .DateEnd = now + 60}, "");
        Add(news, {.Id = 4, .Priority = INT32_MAX}, "");
        Add(news, {.Id = 5, .DateEnd = now}, "");
        Add(news, {.Id = 6, .DateBegin = now + 60}, "");
        news.Newsfeeds.push_back({.Id = 7});  // without a text
    });
    std::vector<std::int64_t> ids;
    for (const NewsPage& page : BingoService::Newsfeed->GetPages())
        ids.push_back(page.EntryId);
    EXPECT_EQ(ids, (std::vector<std::int64_t>{4, 3, 2, 1}));
}

TEST_F(NewsTest, ShowsReadablePartsOfABrokenEntry) {
    StartWith([](BnNewsfeedSyncResponse& news) {
        Add(news, {.Id = 1, .MetaJson = "{"}, R"({"title": "[b]Bold", "text": "no list"})");
        Add(news, {.Id = 2, .MetaJson = R"({"Image": "../Map/CloudCover", "ButtonAction": "shop"})"}, "[1");
        Add(news, {.Id = 3}, R"({"title": 5, "text": ["a", "*", "*", "", 12, null, "b", "*"]})");
    });
    ASSERT_TRUE(OpenNews());
    EXPECT_TRUE(Shows("[b]Bold"));
    PlayFor(0.2);  // the pictures of the other pages follow

    const auto& pages = Find("gridNewsfeedItems").Children();
    ASSERT_EQ(pages.size(), 3u);
    EXPECT_TRUE(pages[1]->Find<BingoNewsletterEntry>()->buttonContext->Object().IsSelfActive());
    for (const auto& page : pages)
        EXPECT_EQ(page->Find<BingoNewsletterEntry>()->spriteNewsImage->Picture,
                  BingoService::Newsfeed->AtlasNewsfeed()->GetPicture("Newsfeed_Default"));
    std::string rows;
    for (const auto& row : pages[2]->Find<BingoNewsletterEntry>()->tableTextItems->Object().Children()) {
        const auto& item = *row->Find<BingoNewsletterTextItem>();
        rows += (item.spriteBullet->Object().IsSelfActive() ? "*" : " ") + item.labelText->Caption;
    }
    EXPECT_EQ(rows, " a*12 b");
    EXPECT_TRUE(std::ranges::any_of(
        Logged.Texts, [](const std::string& text) { return text.starts_with("The meta of a news entry"); }));
}

TEST_F(NewsTest, UpdatesWithAMatchAndALanguageChange) {
    StartWith([](BnNewsfeedSyncResponse&) {});
    ASSERT_TRUE(Play("tap ButtonNews\nwait 1"));
    EXPECT_FALSE(Top<PopupNewsletter>());

    Network.Alter<BnBatchMatchReportRequest>([](BnBatchMatchReportResponse& response) {
        std::erase_if(response.NewsfeedSyncResponse->Newsfeeds,
                      [](const auto& entry) { return entry.Id != 1; });
    });
    ASSERT_TRUE(PlayMatch(1, 0));
    ASSERT_TRUE(TapOn("ButtonClose"));
    ASSERT_TRUE(ComeToRest());
    EXPECT_EQ(Badge(), "1");
    ASSERT_TRUE(OpenNews());
    EXPECT_EQ(Badge(), "");  // a single page is read without scrolling
    EXPECT_TRUE(Shows("Welcome"));
    ASSERT_TRUE(ComeToRest());

    BingoService::Navigation->SetLocale("fr-CA");
    PlayFor(1);
    ASSERT_TRUE(OpenNews());
    const std::vector<NewsPage> pages = BingoService::Newsfeed->GetPages();
    EXPECT_TRUE(FindBy(pages, &NewsPage::EntryId, 1)->Title.starts_with("Bienvenue"));
    EXPECT_EQ(Badge(), std::to_string(pages.size() - 1));
    EXPECT_TRUE(Shows(pages.at(0).Title) && Shows(pages.at(0).ButtonText));
}

TEST_F(NewsTest, ShippedEntriesAreComplete) {
    Start();
    const NewsfeedAtlas& atlas = BingoService::Newsfeed->AtlasNewsfeed().value();
    for (const ServerNews& news : Server().Content->Tables.News) {
        SCOPED_TRACE(news.Id);
        EXPECT_TRUE(atlas.Names.contains(news.Image) && atlas.GetPicture(news.Image));
        EXPECT_EQ(news.Texts.size(), 3u);
        JumpToManager links;
        links.Enqueue(news.Link);
        EXPECT_EQ(links.HasJumpTo(), !news.Link.empty());
    }
}

}  // namespace bingo
