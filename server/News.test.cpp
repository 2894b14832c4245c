#include "online/records/DeepLink.h"
#include "online/records/ProductKey.h"
#include "server/ServerTest.h"

namespace bingo {

using NewsServiceTest = ServerTest;

TEST_F(NewsServiceTest, UsesTheRequestedLanguageOrEnglish) {
    for (const auto& [asked, spoken] : {std::pair("fr-CA", "fr-CA"), {"xx-XX", "en-US"}, {"", "en-US"}}) {
        const BnNewsfeedSyncResponse news = Server.Ask(BnNewsfeedSyncRequest{.Locale = asked}, Player);
        ASSERT_GE(news.Newsfeeds.size(), 3u);
        ASSERT_EQ(news.NewsfeedTexts.size(), news.Newsfeeds.size());
        for (const BnNewsfeedTextDto& text : news.NewsfeedTexts) {
            EXPECT_EQ(text.Locale, spoken);
            EXPECT_FALSE(FromJson<BnNewsfeedTextContentDto>(text.Content).title.empty());
        }
    }
}

TEST_F(NewsServiceTest, SendsUpcomingButNotEndedNews) {
    Time.SetUtcNow(*FromText<Date>("2027-01-06T12:00"));  // news has 32-bit dates, which end in 2038
    Content->Tables.News[0].End = Time.UtcNow();
    Content->Tables.News[1].Begin = Time.UtcNow() + std::chrono::days(1);
    Content->Tables.News[1].End = Time.UtcNow() + std::chrono::days(2);

    const List<BnNewsfeedDto> news = Ask(BnNewsfeedSyncRequest()).Newsfeeds;
    ASSERT_EQ(news.size(), Content->Tables.News.size() - 1);
    EXPECT_EQ(news[0].DateBegin, ToUnixTime(Time.UtcNow()) + 24 * 3600);
    EXPECT_EQ(news[0].DateEnd, ToUnixTime(Time.UtcNow()) + 48 * 3600);
    EXPECT_EQ(FromJson<BnNewsfeedMetaPublicDto>(news[0].MetaJson).ButtonAction, Content->Tables.News[1].Link);
}

TEST_F(NewsServiceTest, CountsEachClickButPaysOnce) {
    const int before = Server.Items.Get(Player.Id, BnItemDefId::SOFT_CURRENCY).quantity;
    int count = 0;
    for (const auto result : {RedeemProductKeyResult::Success, RedeemProductKeyResult::Failure_KeyInUse}) {
        ClickResponse click = Server.Ask(ClickRequest{"lantern"}, Player);
        EXPECT_EQ(click.redemptionCount, ++count);
        const Text effect = click.effectPayloadJsonsByAction["redeemProductKey"].at(0);
        EXPECT_EQ(FromJson<RedeemProductKeyResponse>(effect).result, result);
    }
    EXPECT_TRUE(Server.Ask(ClickRequest{"candle"}, Player).effectPayloadJsonsByAction.empty());
    EXPECT_EQ(Server.Items.Get(Player.Id, BnItemDefId::SOFT_CURRENCY).quantity, before + 10);
}

}  // namespace bingo
