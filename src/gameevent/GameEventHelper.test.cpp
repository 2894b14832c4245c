#include "app/BingoLocalization.h"
#include "gameevent/EventScreensTest.h"

namespace bingo {

using namespace std::chrono_literals;
using namespace GameEventHelper;
using GameEventHelperTest = EventScreensTest;

TEST_F(GameEventHelperTest, ExpiresByDateOrLevel) {
    const Date now = Time.UtcNow();
    const struct {
        std::optional<Date> End, OwnEnd;
        int MaxLevel;
        bool IsExpired;
    } cases[] = {{{}, {}, 0, false},
                 {now, {}, 0, true},
                 {now + 1s, {}, 0, false},
                 {now - 1h, now + 1h, 0, false},
                 {now + 1h, now - 1h, 0, true},
                 {{}, {}, 9, true},
                 {{}, {}, 10, false}};
    for (const auto& [end, ownEnd, maxLevel, isExpired] : cases) {
        Properties.EndTime = end;
        Properties.MaxLevel = maxLevel;
        Instance = {.ExpireDate = ownEnd};
        EXPECT_EQ(IsEventExpired(Event()), isExpired) << ToJson(Event());
        EXPECT_EQ(CanEnterEvent(Event()), !isExpired);
    }
}

TEST_F(GameEventHelperTest, EntriesAreFreeThenPaidThenClosed) {
    Properties.FreeEntryCount = 2;
    Properties.MaxEntryCount = 3;
    Properties.EntryCosts = {{Treats, 4}, {Diamonds, 20}};
    std::string seen;
    for (const int entries : {0, 1, 2, 3}) {
        Instance = {.EntryCount = entries};
        seen += CanEnterEvent(Event()) ? std::to_string(GetEntryCost(Event())) + " " : "closed";
    }
    EXPECT_EQ(seen, "0 0 20 closed");
    Properties.EntryCosts = {{Treats, 4}};
    EXPECT_EQ(GetEntryCost(Event()), 0);
}

TEST_F(GameEventHelperTest, MissingRoomUsesTheGeneralTeam) {
    Instance = {.CurrentRoom = 5, .Trophies = {3}};
    EXPECT_TRUE(IsEventComplete(Event()));
    EXPECT_FALSE(GetEventCurrentRoomInfo(Event()));
    for (const int room : {-1, 1, 5}) {
        EXPECT_EQ(GetEventStarsForRoom(Event(), room), 0);
        EXPECT_EQ(&GetEventCharacterTeamForRoom(Event(), room), &*BingoService::CharacterTeam);
    }
}

TEST_F(GameEventHelperTest, UnlinkedPlayersNeverLoseTheLead) {
    Instance = {.CurrentRank = 1, .CompleteCount = 1};
    Board.Entries = {{"5", "900", "1007"}};
    EXPECT_FALSE(IsEventRankLost(Event()));
    EXPECT_EQ(GetEventLeaderSocialId(Event()), "1007");
    EXPECT_EQ(GetEventLeaderboardUserName("1007"), "Guest");
    Properties.EndTime.reset();  // not scheduled
    EXPECT_EQ(GetEventLeaderSocialId(Event()), "");
}

TEST_F(GameEventHelperTest, RulesNameThePrizes) {
    BingoService::Localization->Add("Rule_Race",
                                    "[count_total_rooms]/[name_collectables_item]/[count_topdog_reward] "
                                    "[type_topdog_reward]/[interval_topdog_reward]/[count_ranked_top]");
    Properties.BonusRewardInterval = 10;
    EXPECT_EQ(GetTokenReplacedEventRuleText(Event(), "Rule_{}"), "5//0 /0/0");
    constexpr std::int64_t Thimble = 4005;
    Properties.RewardItems = {{Diamonds, 40}, {Thimble, 1}};
    Properties.RewardItemsBonus = {{Treats, 2}};
    Properties.ThresholdRank = 3;
    EXPECT_EQ(GetTokenReplacedEventRuleText(Event(), "Rule_{}"), "5/thimble cup/2 treats/10/3");
}

}  // namespace bingo
