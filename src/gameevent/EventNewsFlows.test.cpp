#include "gameevent/EventNewsFlows.h"

#include "app/settings/BingoPreferences.h"
#include "gameevent/EventScreensTest.h"
#include "gameevent/popup/EventRewardPopups.h"
#include "ui/FlowTools.h"

namespace bingo {

using EventNewsFlowsTest = EventScreensTest;

TEST_F(EventNewsFlowsTest, ShowsTheBonusAndTheRankedPrize) {
    Properties.RewardItems = {{Diamonds, 40}};
    Properties.RewardItemsRanked = {{Treats, 77}};
    Paid.ProcessedRankRewards = Paid.ProcessedBonusRewards = std::make_shared<ItemTxResponse::TxOutputDto>();
    Paid.ProcessedBonusRewards->txInstanceOutputs.push_back(
        {.itemDeltas = {{.itemDef_id = Diamonds, .quantityDelta = 6}}});
    Publish();
    BingoFlowTools::StartRoutine(ShowEventRewards);
    ASSERT_TRUE(WaitFor<PopupGameEventRewardBonus>());
    PressBack();
    ASSERT_TRUE(WaitFor<PopupGameEventRewardProcessed>());
    EXPECT_TRUE(Shows("77") && !Shows("40"));
}

TEST_F(EventNewsFlowsTest, LoginAnnouncesWhatMattersMost) {
    ASSERT_TRUE(RestartAs("Otter"));
    const auto look = [this] {
        Publish();
        BingoFlowTools::Start(BingoFlowEventLoginToMap());
        std::string seen;
        while (PlayUntil([] { return Top<Popup>() && !Top<Popup>()->IsTransitioning(); }, 3)) {
            if (!dynamic_cast<PopupWait*>(Top<Popup>()))
                seen += std::string(Top<Popup>()->ClassName()).substr(14) + " ";
            PressBack();
        }
        return seen;
    };
    Board.Entries = {{"9001", "90", "1007"}};
    EXPECT_EQ(look(), "Interstitial ");
    Instance = {.CurrentRank = 1, .CompleteCount = 1};
    EXPECT_EQ(look(), "RankLost ");
    Instance->IsEntered = true;  // and on the way to win it back
    EXPECT_EQ(look(), "Interstitial ");

    BingoService::Preferences->Set("eventLastPlayedId", std::to_string(Id));
    Properties.EndTime = Time.UtcNow();
    Paid.ProcessedCompleteRewards = std::make_shared<ItemTxResponse::TxOutputDto>();
    EXPECT_EQ(look(), "RewardProcessed ");
    Paid = {};
    EXPECT_EQ(look(), "Expired ");
}

TEST_F(EventNewsFlowsTest, NextRewardWaitsForAQuickMatch) {
    Paid.ProcessedCompleteRewards = std::make_shared<ItemTxResponse::TxOutputDto>();
    BnEventDto other = Event();
    other.EventId = Id + 1;
    BingoService::GameEvent->UpdateAllEventsCache({.ExpiredEvents = {{Event(), other}}});
    BingoFlowTools::StartRoutine(ShowEventRewards);
    ASSERT_TRUE(WaitFor<PopupGameEventRewardProcessed>());
    Top<Popup>()->Close();
    ASSERT_TRUE(PlayMatch(1, 0));  // begins before the next popup
    EXPECT_TRUE(PlayUntil([] {
        if (!Top<PopupGameEventRewardProcessed>())
            BackOut();
        return Top<PopupGameEventRewardProcessed>() != nullptr;
    }));
}

}  // namespace bingo
