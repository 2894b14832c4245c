// The legs of the tour, and the screens that only certain players see. Visits.cpp has the others.
#include "tools/tour/Tour.h"

#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/EventRewardPopups.h"
#include "gameevent/popup/PopupGameEventPostGameplay.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "main/LocalGameTest.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "map/board/LeaderboardItem.h"
#include "rewards/streak/PopupDailyRewards.h"
#include "social/people/ServiceSocialUser.h"
#include "tutorial/story/PopupStory.h"
#include "ui/HudButtons.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

void WalkAsRegular(Visitor& visitor) {
    visitor.BackToMap();
    Connect(visitor);
    visitor.StopAt("map");
    std::string failures;  // a visit that fails doesn't hide the others
    for (const auto visit : {VisitOptions, VisitStore, VisitOffers, VisitCollection, VisitFriends,
                             VisitRewards, VisitMatch, VisitEvent, VisitNotices})
        try {
            visit(visitor);
        } catch (const std::runtime_error& error) {
            failures += error.what();
            BingoService::Navigation->GoHome();
            visitor.BackToMap();
        }
    if (!failures.empty())
        throw std::runtime_error(failures);
}

void WalkAsNewcomer(Visitor& visitor) {
    visitor.Tap("Digit_1 Digit_9 Digit_8 Digit_4");
    visitor.StopAt("birth-year");
    visitor.Tap("ButtonEnter");
    visitor.Play("wait ButtonLoginGuest");
    visitor.StopAt("sign-in");
    visitor.Tap("ButtonLoginEmail");
    visitor.StopAt("account-login");
    visitor.Back();
    visitor.Tap("ButtonLoginGuest");
    visitor.WaitFor<PopupStory>();
    visitor.StopAt("story", 3);
    visitor.Play("until BingoCard_1/BingoSquare_02 Story");
    visitor.StopAtCovered("tutorial-match", 8);
    visitor.Play("play\nuntil ButtonNext ButtonContinue");
    visitor.StopAt("result-first", 3);
    visitor.Tap("ButtonNext");
    visitor.WaitFor<PopupPreGameplay>();
    visitor.StopAtCovered("tutorial-cards", 3);
}

void WinRoom(Visitor& visitor, int stars) {
    visitor.Play("wait CardSelectButton_2\ntap CardSelectButton_2");
    visitor.WaitForFirstBall();
    LocalGameTest::DecideMatch(stars);
}

// The leg of a player who has missed a day, hasn't connected yet, and hasn't won the room that unlocks the
// events.
void WalkAsGuest(Visitor& visitor) {
    visitor.Play("until buttonWatchAd ButtonRescue ButtonContinue");
    visitor.StopAt("streak-repair");
    visitor.Tap("buttonWatchAd");
    visitor.StopAtCovered("advert");
    visitor.Tap("Finish");
    visitor.WaitFor<PopupDailyRewards>();
    visitor.StopAt("daily-rewards", 3);
    visitor.Tap("buttonContext");
    visitor.BackToMap();
    visitor.StopAt("map-guest");
    visitor.Tap("buttonCollectReward");
    visitor.Play("wait buttonWatchAd");
    visitor.StopAt("bonus-advert");
    visitor.BackToMap();
    visitor.Tap("ButtonMailbox");
    visitor.StopAt("mailbox-guest");
    visitor.Tap("buttonConnectEmail");
    visitor.StopAt("account-create-or-login");
    visitor.BackToMap();

    visitor.Tap("Level7");
    visitor.StopAtCovered("before-match-guest");
    visitor.BackToMap();
    Connect(visitor);
    visitor.Tap("Level7");
    WinRoom(visitor, 3);
    visitor.BackTo<PopupPostGameplay>();
    visitor.WaitFor<PopupLeaderboardBrag>();
    visitor.StopAt("brag", 3);
    visitor.BackTo<PopupUnlockAccess>();
    visitor.StopAt("unlock");
}

// Wins every remaining room of the current event.
void WinEvent(Visitor& visitor) {
    const auto isOver = [] { return BingoService::Screen->GetScreen<PopupGameEventRewardProcessed>(); };
    const auto isPlayed = [] {
        return !GameEventHelper::IsEventEntered(*BingoService::GameEvent->CurrentActiveEvent());
    };
    do {
        visitor.BackTo<PopupGameEventPreGameplay>();
        WinRoom(visitor, 3);
        visitor.WaitFor<PopupGameEventPostGameplay>();
        visitor.Wait(3);
    } while (!isOver() && !isPlayed());
}

void WalkTheTrail(Visitor& visitor) {
    visitor.BackTo<PopupGameEventInterstitial>();
    visitor.StopAt("trail-invitation");
    visitor.Tap("ButtonGoToEvent");
    visitor.WaitFor<PopupGameEventRules>();
    visitor.StopAt("trail-rules");
    visitor.Tap("ButtonJoin");
    visitor.WaitFor<PopupGameEventPreGameplay>();
    visitor.StopAt("trail-before-match");
    visitor.Back();
    visitor.StopAt("trail-map");
    visitor.Tap("Level0");
    WinEvent(visitor);
    visitor.BackTo<PopupGameEventRewardProcessed>();
    visitor.StopAt("trail-reward");
    visitor.BackTo<PopupGameEventCompleteFinal>();
    visitor.StopAt("trail-done");
}

// Whoever finishes keeps the lead for at least 20 minutes, so the popups about the lead get made-up data.
void WalkForTheCrown(Visitor& visitor) {
    visitor.BackToMap();
    Connect(visitor);
    visitor.Tap("ButtonEvent");
    visitor.WaitFor<PopupGameEventRules>();
    visitor.StopAt("crown-rules");
    visitor.Tap("ButtonJoin");
    WinEvent(visitor);
    visitor.StopAt("crown-result");
    visitor.Back();
    visitor.StopAt("crown-map", 4);

    const auto lost = std::make_shared<BnEventDto>(*BingoService::GameEvent->CurrentActiveEvent());
    lost->EventLeaderboard = std::make_shared<BnEventLeaderboardDto>(*lost->EventLeaderboard);
    lost->EventLeaderboard->Entries.erase(lost->EventLeaderboard->Entries.begin());
    lost->EventRewards = std::make_shared<BnEventRewardsDto>(FromJson<BnEventRewardsDto>(R"({
        "TotalBonusRewardSeconds": 1200,
        "ProcessedBonusRewards": {"txInstanceOutputs": [{"itemDeltas": [{"itemDef_id": 13, "quantityDelta": 4}]}]}
    })"));
    ShowEventPopup<PopupGameEventRewardBonus>(lost);
    visitor.StopAt("crown-bonus");
    visitor.Back();
    ShowEventPopup<PopupGameEventRankLost>(lost);
    visitor.StopAt("crown-lost");
}

Date At(std::string_view moment) {
    return *FromText<Date>(moment);
}

}  // namespace

const std::vector<Leg>& GetTour() {
    static const Date saturday = At("2027-01-09T12:00:00"), wednesday = At("2027-01-06T12:00:00");
    static const std::vector<Leg> tour{
        {"regular", {.Progress = 29, .Seed = 7, .Date = saturday}, WalkAsRegular},
        {"newcomer", {.Seed = 7, .Date = wednesday, .ShowsTutorials = true}, WalkAsNewcomer},
        {"guest", {.Progress = 6, .Seed = 7, .Date = wednesday, .Streak = EarlierStreak{4, 1}}, WalkAsGuest},
        {"trail", {.Progress = 7, .Seed = 7, .Date = wednesday}, WalkTheTrail},
        {"crown", {.Progress = 15, .Seed = 7, .Date = At("2027-01-06T18:00:00")}, WalkForTheCrown},
    };
    return tour;
}

}  // namespace bingo
