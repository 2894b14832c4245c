#include <cstdlib>

#include "app/RequirementEvent.h"
#include "collection/rescue/CharacterPopups.h"
#include "collection/rescue/CollectionFlows.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "gameevent/popup/EventInvitations.h"
#include "main/GameTest.h"
#include "match/BingoGame.h"
#include "platform/widgets/Controls.h"
#include "rewards/bingos/PopupBonusBingo.h"
#include "rewards/challenge/ChallengeManager.h"
#include "server/events/EventsTest.h"
#include "ui/FlowTools.h"

namespace bingo {

using PricesTest = GameTest;

// The server decides what is charged or paid, but the game writes the label. Both must agree.
TEST_F(PricesTest, LabelsMatchPricesAndRewards) {
    constexpr std::int64_t Diamonds = 13, Blanket = 4002;
    struct Case {
        const char *Place, *Label, *Button;
        int Progress;
        std::function<Result()> Open;
    };
    const Case cases[] = {
        {"CardSelectButton_2", "LabelEntryCost", "CardSelectButton_2", 3, [&] { return OpenRoom(3); }},
        {"Popup_GameEventRules", "LabelEntryCost", "ButtonJoin", 15,
         [&] {
             EventPlayer{Server(), {UserId()}}.Run(1);  // uses up the free entry
             Restart();
             return TapOn("ButtonEvent") ? WaitFor<PopupGameEventRules>() : Result(false);
         }},
        {"Popup_BonusBingo", "diamondCostLabel", "ButtonBuyBingos", 2,
         [&] {
             if (!BeginMatch(2))
                 return Result(false);
             BingoCounter& counter = BingoService::Game->BingoGameStatsHandler.BingoCounter;
             counter.SetLimit(counter.BingoOrder());
             return WaitFor<PopupBonusBingo>();
         }},
        {"Popup_CollectionItem", "labelBuyItemPrice", "buttonBuyItem", 3,
         [&] {
             BrowseCollectionItem(Blanket);
             return WaitFor<PopupCollectionItem>();
         }},
        {"Popup_CharacterRescue", "LabelReward", "ButtonRescue", 5,
         [&] {
             BingoFlowTools::StartRoutine(
                 [] { return FollowRescueOffer(BingoFlowTools::CheckCharacterRescue()); });
             return WaitFor<PopupCharacterRescue>();
         }},
        {"Challenge", "RewardAmount", "ClaimButtonObj", 6,
         [&] {
             for (const BnRequirementDto& asked : BingoService::ChallengeManager->GetTarget())
                 RequirementEvent::Send(*BingoService::EventBus, asked.Type, asked.Quantity);
             return TapOn("ButtonChallenge");
         }},
    };
    for (const auto& [place, name, button, progress, open] : cases) {
        SCOPED_TRACE(button);
        Start({.Progress = progress, .Items = {{Diamonds, 100}}});
        ASSERT_TRUE(open());
        const std::string written = Find(place).FindDescendant(name)->Find<Label>()->Caption;
        const std::int64_t before = Stored(Diamonds);
        ASSERT_TRUE(TapOn(button) && PlayUntil([&] { return Stored(Diamonds) != before; }));
        EXPECT_EQ(written, std::to_string(std::abs(Stored(Diamonds) - before)));
    }
}

}  // namespace bingo
