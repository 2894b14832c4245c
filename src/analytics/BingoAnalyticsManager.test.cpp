#include "analytics/BingoAnalyticsManager.h"

#include <gmock/gmock.h>

#include "analytics/BingoFacebookAnalytics.h"
#include "analytics/BingoZeltaAnalytics.h"
#include "analytics/SdksTest.h"
#include "app/WorldStateKeys.h"
#include "main/GameTest.h"
#include "online/clients/AnalyticsClient.h"
#include "online/records/BnEvent.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "server/AllServices.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Writes each event as a line that shows the types of integers: 1 has 32 bits, 1L has 64.
struct SinkTest : PassthroughAnalyticsProvider {
    struct Spelling {
        std::string operator()(std::monostate) const { return "none"; }
        std::string operator()(std::int64_t number) const { return ToText(number) + "L"; }
        std::string operator()(const std::string& text) const { return "'" + text + "'"; }
        std::string operator()(const AnalyticsEnum& value) const { return value.Name; }
        std::string operator()(auto other) const { return fmt::to_string(other); }
    };
    void SetUserId(const Text& userId) override { Lines.push_back("user " + userId); }
    void TrackEvent(const std::string& name, double value, const std::string& info,
                    const AnalyticsParameters& parameters) override {
        Lines.push_back(value != 0 || !info.empty() ? fmt::format("{}({}, {})", name, value, info) : name);
        for (const auto& [key, each] : parameters)
            Lines.back() += " " + key + "=" + std::visit(Spelling(), each);
    }
    std::vector<std::string> Take() { return std::exchange(Lines, {}); }
    std::vector<std::string> Lines;
};

struct VocabularyTest : GameTest {
    VocabularyTest() {
        FakeSdks.Social = &Social;
        Settings.Config["bundle"] = "com.real.";
        Start({.Progress = 2, .Items = {{BnItemDefId::SOFT_CURRENCY, 100}, {BnItemDefId::TREATS, 10}}});
        Analytics().AddProvider(Sink);
    }
    ~VocabularyTest() override { Kill(); }
    static BingoAnalyticsManager& Analytics() { return *BingoService::Analytics; }

    SinkTest Sink;
    SocialEventsTest Social;
    const std::string Balances = " currency_hard_balance=100L currency_soft_balance=10L";
};

TEST_F(VocabularyTest, ReportsChangesSinceTheLastReport) {
    Analytics().OnCurrencyChanged(CurrencyChange::CHALLENGE_REWARD, 99);
    EXPECT_THAT(Sink.Take(), IsEmpty());

    BingoService::Inventory->AddQuantity(BnItemDefId::SOFT_CURRENCY, 7);
    BingoService::Inventory->AddQuantity(BnItemDefId::TREATS, 3);
    Analytics().OnCurrencyChanged(CurrencyChange::CHALLENGE_REWARD, 99);
    Analytics().OnRewardLink("Email");
    EXPECT_THAT(Sink.Take(),
                ElementsAre("daily_challenge_reward_claimed reward=7L",
                            "currency type='CHALLENGE_REWARD' currency_hard_balance=107L "
                            "currency_soft_balance=13L currency_hard_change=7L currency_soft_change=3L"));
}

TEST_F(VocabularyTest, SeparatesTheCostOfASpinFromItsPrize) {
    constexpr std::int64_t Badger = 3001;
    BingoService::Inventory->AddQuantity(BnItemDefId::SOFT_CURRENCY, -20 + 50);
    Analytics().OnCurrencyChanged(CurrencyChange::SPIN_WHEEL, -20);
    Analytics().WheelSpun(BnItemDefId::SOFT_CURRENCY, Badger);
    Analytics().OnCurrencyChanged(CurrencyChange::SPIN_WHEEL_REWARD);
    Analytics().WheelSpun(BnItemDefId::SOFT_CURRENCY, Badger);
    EXPECT_THAT(Sink.Take(), ElementsAre(HasSubstr("hard_change=-20L"), HasSubstr("is_free=false"),
                                         HasSubstr("hard_change=50L"), HasSubstr("is_free=true")));
}

TEST_F(VocabularyTest, ReportsOnlySuccessfulPurchases) {
    const AnalyticsPurchase paid{
        .IsSuccess = true, .Sku = "com.real.a", .Price = 2.5, .Currency = "EUR", .PriceInUsd = 3};
    Social.Calls.clear();
    for (const AnalyticsPurchase& purchase : {paid, {.Sku = "com.real.a"}}) {
        Analytics().HandlePurchase(purchase);
        BingoService::FacebookAnalytics->HandlePurchase(purchase);
    }
    Analytics().HandlePurchase({.IsSuccess = true, .Sku = "com.other.a"});
    Analytics().HandlePurchase({.IsSuccess = true, .Sku = "com.real.a", .ItemSku = "com.itemtx.b"});

    EXPECT_THAT(Sink.Take(), ElementsAre("purchase_real(3, com.real.a) sku='com.real.a' user_progress=2L "
                                         "popup='Unknown'" +
                                             Balances + " is_special_offer=false",
                                         HasSubstr("purchase_soft sku='com.itemtx.b'")));
    EXPECT_THAT(Social.Calls, ElementsAre(R"(2.5 EUR {"session-count":1,"sku":"com.real.a",)"
                                          R"("currency-hard-balance":100,"currency-soft-balance":10})"));
}

TEST_F(VocabularyTest, EventsCostOnlyAfterFreeEntries) {
    const BnEventDto event{5, std::make_shared<BnEventPropertiesDto>(),
                           std::make_shared<BnEventInstanceDto>()};
    *event.EventProperties = {.TypeKey = "Series", .FreeEntryCount = 1};
    event.EventInstance->EntryCount = 1;
    Analytics().GameEventJoined(event, "Button");
    event.EventProperties->EntryCosts = {{BnItemDefId::TREATS, 3}, {BnItemDefId::SOFT_CURRENCY, 40}};
    event.EventInstance->EntryCount = 2;
    Analytics().GameEventJoined(event, "Button");
    EXPECT_THAT(Sink.Take(),
                ElementsAre("events_joined(0, event_entry_cost) event_id=5L event_type='Series' "
                            "entry_cost_type='FreeEntry' joined_from='Button'",
                            "events_joined(40, event_entry_cost) event_id=5L event_type='Series' "
                            "entry_cost_type='CurrencyCost' joined_from='Button'"));
}

TEST_F(VocabularyTest, ValuesKeepTheirTypes) {
    Analytics().GiftCollectInviteReward(5);
    const BnMatchReportResponse response{
        .RoomId = 2, .Report = std::make_shared<BnMatchReportDto>(MatchOutcome::Lose, 900, 1)};
    Analytics().LevelPlayed(&response);
    const BnEventDto event{5, std::make_shared<BnEventPropertiesDto>(),
                           std::make_shared<BnEventInstanceDto>()};
    const BnEventMatchReportResponse eventResponse{
        .RoomIndex = 2, .Report = std::make_shared<BnMatchReportDto>(MatchOutcome::Win, 900)};
    Analytics().GameEventLevelPlayed(event, 4, 1000, &eventResponse);
    EXPECT_THAT(
        Sink.Take(),
        ElementsAre("currency(5, GIFT_COLLECT_INVITE_SENT) currency_hard_balance=105L currency_hard_change=5",
                    "level_completed match_level=2L match_outcome=Lose match_replay=true match_score=900L",
                    "events_level match_level=3 match_pass=true match_cards=4 match_replay=false "
                    "match_score_total=1000 event_id=5L event_type=''"));
}

TEST_F(VocabularyTest, UserZeroMeansNoUser) {
    BingoAnalyticsManager fresh(Settings, Time);
    fresh.AddProvider(Sink);
    for (const char* userId : {"0", "7", "0", "0"})
        fresh.SetUserId(userId);
    EXPECT_THAT(Sink.Take(), ElementsAre("user 7", "user "));
}

TEST_F(VocabularyTest, FailingSinkDoesNotStopOthers) {
    struct Broken : PassthroughAnalyticsProvider {
        void TrackEvent(const std::string&, double, const std::string&, const AnalyticsParameters&) override {
            throw std::runtime_error("the sink is broken");
        }
    } broken;
    Analytics().AddProvider(broken);
    Analytics().AddProvider(Sink);
    Analytics().PlayPressed();
    EXPECT_THAT(Sink.Take(), ElementsAre("flow_play_button_press", "flow_play_button_press"));
    EXPECT_THAT(Logged.Texts, ElementsAre("the sink is broken"));
    EXPECT_TRUE(PlayMatch(1, 1));
}

TEST_F(VocabularyTest, ServicesGetEventsOnlyWithAUser) {
    BingoZeltaAnalytics sink(*BingoService::Online->Client.AnalyticsClient);
    sink.TrackEvent("early", 0, "", {});
    sink.SetUserId("7");
    sink.SetUserAttributes({{"outcome", MatchOutcome::Win}, {"count", 2}});
    sink.SetUserId({});
    sink.TrackEvent("late", 0, "", {});
    PlayFor(1);
    EXPECT_EQ(Network.Count("/analytics/track"), 1);
    EXPECT_THAT(ListReports(Server()),
                testing::AllOf(HasSubstr("USER_ATTRIBUTES"), HasSubstr(R"({"outcome":"Win","count":2})")));
}

}  // namespace bingo
