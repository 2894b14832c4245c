// Timed events in the whole game: onto their map, through their matches and back, also when something fails.
#include "app/AppStateController.h"
#include "app/RequirementEvent.h"
#include "app/WorldStateKeys.h"
#include "app/scene/SceneObjectTools.h"
#include "app/settings/BingoPreferences.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/map/BingoSceneMapEvent.h"
#include "gameevent/map/MapSceneEvent.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/EventRewardPopups.h"
#include "gameevent/popup/PopupGameEventPostGameplay.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "online/records/Account.h"
#include "online/records/BnStart.h"
#include "online/records/ExternalIdentity.h"
#include "player/ServiceCoppa.h"
#include "rewards/streak/PopupDailyRewards.h"
#include "server/events/EventsTest.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "store/screen/PopupStore.h"
#include "ui/HudButtons.h"
#include "ui/Navigation.h"
#include "ui/StandardPopups.h"

namespace bingo {

using namespace std::chrono_literals;

// The clock starts at noon, when the event Race begins. The event Crown follows at six.
class EventFlowsTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = 13;
    // Progress in the story with which the event Trail is open, and with which it is over.
    static constexpr int OnTrail = 7, BehindTrail = 15;
    static constexpr auto Join = "/bnEventJoin", StartNext = "/bnEventMatchStartNext",
                          Report = "/bn/batch/event/match/report";

    static GameEventPtr Current() { return BingoService::GameEvent->CurrentActiveEvent(); }
    EventPlayer ThisPlayer() { return {Server(), {UserId()}}; }

    // Starts the game after requests have won all but the last `roomsLeft` rooms of the current event.
    void StartAfterRun(int progress, int roomsLeft) {
        Start({.Progress = progress});
        ThisPlayer().Run(3, roomsLeft);
        Restart();
    }

    template <class Screen>
    Result Dismiss() {
        const Result isThere = WaitFor<Screen>();
        if (isThere)
            PressBack();
        return isThere;
    }
    template <class Screen>
    Result Reaches() {  // closes all other popups on the way
        return PlayUntil([] {
            if (!Top<Screen>())
                BackOut();
            return Top<Screen>() && !Top<Screen>()->IsTransitioning();
        });
    }
    template <class Screen>
    Result OpenEvent() {
        const Result isTapped = TapOn("ButtonEvent");
        return isTapped ? WaitFor<Screen>() : isTapped;
    }
    bool Unlock() {
        return PlayMatch(OnTrail, 1) && Reaches<PopupUnlockAccess>() && TapOn("ButtonContinue") &&
               ComeToRest();
    }
    // Taps the event between two popups of the start.
    bool RescueAndLeave() {
        return TapOn("ButtonRescue") && TapOn("ButtonContinue") &&  // the character, then its details
               TapOn("Popup_CharacterRescueDetail/ButtonContinue") && TapOn("ButtonEvent");
    }
    Result BeginRoom() {
        Result result = WaitFor<PopupGameEventPreGameplay>();
        result = result ? TapOn("CardSelectButton_2") : result;
        return result ? WaitForFirstBall() : result;
    }
    Result PlayRoom(int stars) {
        const Result hasBegun = BeginRoom();
        return hasBegun ? EndMatch(stars) : hasBegun;
    }
    Result LeaveForStory() {
        const Result isTapped = TapOn("ButtonStoryMap");
        return isTapped ? ComeToRest() : isTapped;
    }
    void ExpectStoryGoesOn() {
        ASSERT_TRUE(ComeToRest() && PlayMatch(1, 1) && Reaches<PopupPostGameplay>() && TapOn("ButtonNext"));
        EXPECT_TRUE(Reaches<PopupPreGameplay>());
        EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    }
};

TEST_F(EventFlowsTest, TheRaceFollowsTheFinishedTrail) {
    Start({.Progress = OnTrail - 1});
    EXPECT_FALSE(Current());
    ASSERT_TRUE(Unlock());
    const std::int64_t before = Owned(Diamonds);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin"));
    EXPECT_FALSE(PlayUntil([this] { return bool(Shows("days left")); }, 2)) << "the popup is about to close";

    ASSERT_TRUE(BeginRoom());
    EXPECT_EQ(BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0), OnTrail);
    EXPECT_EQ(BingoService::Game->GetReport().StarStart, 0);
    ASSERT_TRUE(EndMatch(0) && Dismiss<PopupGameEventPostGameplay>());
    for (const int stars : {1, 2, 3})
        ASSERT_TRUE(PlayRoom(stars) && Dismiss<PopupGameEventPostGameplay>()) << stars;
    ASSERT_TRUE(Dismiss<PopupGameEventRewardProcessed>() && Dismiss<PopupGameEventCompleteFinal>());
    ASSERT_TRUE(WaitForMap());
    EXPECT_FALSE(PlayUntil([] { return Top<Popup>() != nullptr; }, 3));
    EXPECT_EQ(Owned(Diamonds), before + 3 * 3 + 40);
    EXPECT_EQ(Current()->EventProperties->Name, "Race");

    ASSERT_TRUE(PlayMatch(1, 1) && Reaches<PopupPostGameplay>() && TapOn("ButtonNext"));
    const auto tellsOfEvent = [] { return Top<PopupEventNotice>() || Top<PopupGameEventRewardProcessed>(); };
    ASSERT_TRUE(PlayUntil([&] {
        if (!Top<PopupPreGameplay>() && !tellsOfEvent())
            BackOut();
        return Top<PopupPreGameplay>() || tellsOfEvent();
    }));
    EXPECT_FALSE(tellsOfEvent());
}

TEST_F(EventFlowsTest, DoubleTapPaysForOneEntry) {
    StartAfterRun(BehindTrail, 0);
    const std::int64_t before = Owned(Diamonds);
    for (int tap = 0; tap < 2; ++tap)
        BingoService::Navigation->GoToEventMap();
    EXPECT_TRUE(BingoService::WorldState->GetEntry(WorldStateKeys::TRANSITIONING_TO_EVENT, false));
    ASSERT_TRUE(WaitFor<PopupGameEventRules>());
    const Vector2 place = FindTapPlace(Game->Stage(), "ButtonJoin").value();
    Tap(Game->Stage(), place);
    Tap(Game->Stage(), place);
    ASSERT_TRUE(WaitFor<PopupGameEventPreGameplay>());
    EXPECT_EQ(Network.Count(Join), 1);
    EXPECT_EQ(Owned(Diamonds), before - 20);
}

TEST_F(EventFlowsTest, CalendarWaitsForTheReturnFromTheEvent) {
    Streak = EarlierStreak();
    Launch({.Progress = BehindTrail});
    ASSERT_TRUE(RescueAndLeave() && PlayUntil([] { return Top<Popup>() != nullptr; }));
    EXPECT_TRUE(Top<PopupGameEventRules>()) << Look(Game->Stage());
    ASSERT_TRUE(Dismiss<PopupGameEventRules>() && TapOn("ButtonStoryMap"));
    EXPECT_TRUE(WaitFor<PopupDailyRewards>());
}

TEST_F(EventFlowsTest, CalendarDoesntCoverAMatchOfTheEvent) {
    Streak = {.Days = 3, .DaysMissed = 1};
    Launch({.Progress = BehindTrail});
    ASSERT_TRUE(RescueAndLeave() && TapOn("ButtonJoin") && TapOn("ButtonStoryMap"));  // before its room opens
    ASSERT_TRUE(TapOn("CardSelectButton_2")) << Look(Game->Stage());
    EXPECT_FALSE(WaitFor<PopupDailyRewards>(5)) << Look(Game->Stage());
}

TEST_F(EventFlowsTest, VisitDoesntRepeatTheCalendar) {
    Streak = EarlierStreak();
    Start({.Progress = OnTrail});
    Network.Delay("/bn/sync", 20);
    SkipTime(12h);
    Game->Stage().OnFocussed.Raise(true);  // the new day waits for the sync
    PlayFor(0.2);
    ASSERT_TRUE(TapOn("ButtonEvent") && Dismiss<PopupGameEventRules>() && TapOn("ButtonStoryMap"));
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    PressBack();
    EXPECT_FALSE(WaitFor<PopupDailyRewards>(5));
}

TEST_F(EventFlowsTest, CalendarFollowsAnEventThatCantBeShown) {
    Streak = EarlierStreak();
    Launch({.Progress = BehindTrail});
    ASSERT_TRUE(WaitForMap());
    Current()->EventProperties->ThemeKey = "Nowhere";
    ASSERT_TRUE(RescueAndLeave() && Dismiss<PopupError>());
    EXPECT_TRUE(WaitFor<PopupDailyRewards>());
}

TEST_F(EventFlowsTest, InvitationDoesntCoverTheWayToTheEvent) {
    Settings.Config["Social_PostLoadInviteMax"] = "1";
    Start({.Progress = BehindTrail});
    ASSERT_TRUE(RestartAs("Otter"));
    SkipTime(std::chrono::days(1));
    Launch();
    ASSERT_TRUE(RescueAndLeave() && PlayUntil([] { return Top<Popup>() != nullptr; }));
    EXPECT_TRUE(Top<PopupGameEventRules>()) << Look(Game->Stage());
}

TEST_F(EventFlowsTest, QuickTapOnFinishedTrailOpensNothing) {
    StartAfterRun(OnTrail, 1);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && PlayRoom(3) &&
                Dismiss<PopupGameEventPostGameplay>() && Dismiss<PopupGameEventRewardProcessed>() &&
                Dismiss<PopupGameEventCompleteFinal>());
    ASSERT_TRUE(PlayUntil([&] { return FindTapPlace(Game->Stage(), "Level0").has_value(); }, 2));
    Tap(Game->Stage(), *FindTapPlace(Game->Stage(), "Level0"));
    PlayFor(3);
    EXPECT_TRUE(AppStateController::IsCurrentState(AppStateName::Map));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
}

TEST_F(EventFlowsTest, ShowsThePriceBeforeCharging) {
    Start({.Progress = BehindTrail});
    ThisPlayer().Run(1);  // uses the free entry, on another device
    const std::int64_t before = Stored(Diamonds);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && !Shows("Entry") && TapOn("ButtonJoin"));
    ASSERT_TRUE(PlayUntil([this] { return Top<PopupGameEventRules>() && Shows("Entry"); }));
    // These taps come too early: the button appears only after the price.
    for (int step = 0; step < Clock::StepsPerSecond; ++step, Step())
        Tap(Game->Stage(), Find("ButtonJoin").WorldPosition());
    EXPECT_EQ(Stored(Diamonds), before);
    ASSERT_TRUE(TapOn("ButtonJoin") && WaitFor<PopupGameEventPreGameplay>());
    EXPECT_EQ(Owned(Diamonds), before - 20);
}

TEST_F(EventFlowsTest, QuickTapShowsThePriceOnce) {
    Start({.Progress = BehindTrail});
    ThisPlayer().Run(1);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin"));
    ASSERT_TRUE(PlayUntil([] { return !Top<PopupGameEventRules>(); }) && TapOn("Level0"));
    ASSERT_TRUE(TapOn("ButtonJoin") && WaitFor<PopupGameEventPreGameplay>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
}

TEST_F(EventFlowsTest, ShowsThePriceAgainAfterAnEntryElsewhere) {
    StartAfterRun(BehindTrail, 0);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>());
    ThisPlayer().Run(1);
    const std::int64_t before = Stored(Diamonds);
    ASSERT_TRUE(TapOn("ButtonJoin") && PlayUntil([] { return !Top<PopupGameEventRules>(); }));
    EXPECT_TRUE(WaitFor<PopupGameEventRules>(2));
    EXPECT_EQ(Stored(Diamonds), before);
}

TEST_F(EventFlowsTest, DiamondsSpentElsewhereLeadToTheStore) {
    StartAfterRun(BehindTrail, 0);
    Server().Items.SetQuantity(UserId(), Diamonds, 5);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin") && WaitFor<PopupStore>());
    EXPECT_TRUE(PlayUntil([this] { return Owned(Diamonds) == 5; }));
}

TEST_F(EventFlowsTest, ShowsAnEventJoinedOnAnotherDevice) {
    Start({.Progress = BehindTrail});
    ThisPlayer().Run(1, 1);
    SkipTime(std::chrono::minutes(2));
    Game->Stage().Keys.Press(Key::Left);
    PlayFor(0.5);
    EXPECT_TRUE(OpenEvent<PopupGameEventPreGameplay>());
}

TEST_F(EventFlowsTest, ExpiredEventJoinedElsewhereOffersNoRoom) {
    Start({.Progress = OnTrail});
    ThisPlayer().Run(1, 1);
    SkipTime(72h);
    EXPECT_TRUE(OpenEvent<PopupGameEventExpired>());
}

TEST_F(EventFlowsTest, EventMayEndWhileItIsJoined) {
    Start({.Progress = BehindTrail});
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin"));
    ASSERT_TRUE(PlayUntil([this] { return Network.Count(Join) > 0; }));
    BingoService::GameEvent->UpdateAllEventsCache({std::vector<BnEventDto>()});  // after days of sleep
    ASSERT_TRUE(WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("has just ended"));
    ASSERT_TRUE(TapOn("ButtonOk") && LeaveForStory());
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, ReportsAnEventFinishedOnAnotherDevice) {
    for (const bool isOnItsMap : {false, true}) {
        SCOPED_TRACE(isOnItsMap);
        Kill();
        EraseServer();
        StartAfterRun(OnTrail, 1);
        if (isOnItsMap)
            ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() &&
                        TapOn("Popup_GameEventPreGameplay/ButtonClose"));
        ThisPlayer().Report(ThisPlayer().Start(Current()->EventId), 1);
        SkipTime(2min);
        if (isOnItsMap) {
            Game->Stage().Keys.Press(Key::Left);
            PlayFor(0.5);
        }
        ASSERT_TRUE(TapOn(isOnItsMap ? "Level2" : "ButtonEvent"));
        EXPECT_TRUE(Reaches<PopupGameEventCompleteFinal>());
        EXPECT_EQ(Logged.Texts, std::vector<std::string>());
    }
}

TEST_F(EventFlowsTest, PrescribedTeamNeedsNoRescue) {
    StartAfterRun(BehindTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    EXPECT_EQ(ToJson(Network.LastRequest<BnEventMatchStartNextRequest>().CharacterIds), "[3000,3001]");
}

TEST_F(EventFlowsTest, LeavingAfterBuyingBingosKeepsTheRoom) {
    StartAfterRun(OnTrail, 2);
    const std::int64_t before = Owned(Diamonds);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    BingoCounter& counter = BingoService::Game->BingoGameStatsHandler.BingoCounter;
    counter.SetLimit(counter.BingoOrder());
    ASSERT_TRUE(TapOn("ButtonBuyBingos") &&
                PlayUntil([&] { return counter.HasRemaining() && !Top<Popup>(); }));
    PlayFor(2);
    PressBack();
    ASSERT_TRUE(TapOn("ButtonLeave") && Reaches<PopupGameEventPostGameplay>() &&
                Reaches<PopupGameEventPreGameplay>());
    EXPECT_EQ(GameEventHelper::CurrentRoomIndex(*Current()), 1);
    EXPECT_LT(Stored(Diamonds), before);
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
}

TEST_F(EventFlowsTest, ChildrenPlayWithoutSharing) {
    StartAfterRun(OnTrail, 1);
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(ComeToRest() && BingoService::Coppa->IsAgeRestricted());
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && PlayRoom(1) &&
                Dismiss<PopupGameEventPostGameplay>());
    ASSERT_TRUE(WaitFor<PopupGameEventRewardProcessed>());
    EXPECT_FALSE(Shows("Share"));
    ASSERT_TRUE(TapOn("ButtonContext") && Dismiss<PopupGameEventCompleteFinal>());
    ExpectStoryGoesOn();
}

// --- Time runs out ---

TEST_F(EventFlowsTest, EventEndsWhileRulesAreOpen) {
    StartAfterRun(BehindTrail, 0);
    const std::int64_t before = Owned(Diamonds);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>());
    SkipTime(6h);
    ASSERT_TRUE(Dismiss<PopupGameEventExpired>());
    PlayFor(2);  // the player is back, so the events are read again

    ASSERT_TRUE(TapOn("ButtonStoryMap") && Reaches<PopupGameEventRewardProcessed>() && ComeToRest());
    Restart();
    EXPECT_EQ(Owned(Diamonds), before + 40);
}

TEST_F(EventFlowsTest, SharingARewardDelaysTheNextOne) {
    StartAfterRun(BehindTrail, 0);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && Dismiss<PopupGameEventRules>());
    const auto sync = [this] {
        BingoService::GameEvent->SyncEvents();
        PlayFor(1);
    };
    SkipTime(6h);
    sync();  // pays for the race
    ThisPlayer().Run(1);
    SkipTime(6min);
    sync();  // pays for the crown

    ASSERT_TRUE(TapOn("ButtonStoryMap") && WaitFor<PopupGameEventRewardProcessed>() &&
                TapOn("ButtonContext"));
    PlayFor(2);
    ASSERT_TRUE(Dismiss<PopupAccountLinkFacebook>());
    EXPECT_TRUE(WaitFor<PopupGameEventRewardBonus>());
}

TEST_F(EventFlowsTest, EventEndsWhileCardsAreChosen) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>());
    SkipTime(72h);
    ASSERT_TRUE(TapOn("CardSelectButton_2") && Dismiss<PopupGameEventExpired>() && LeaveForStory());
    EXPECT_EQ(Network.Count(StartNext), 0);
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, LastMatchCountsAfterTheEventEnds) {
    StartAfterRun(BehindTrail, 1);
    const std::int64_t before = Owned(Diamonds);
    SkipTime(6h - 20min);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    SkipTime(21min);
    ASSERT_TRUE(EndMatch(3) && Dismiss<PopupGameEventPostGameplay>());
    ASSERT_TRUE(Dismiss<PopupGameEventRewardProcessed>() && Dismiss<PopupGameEventExpired>() && WaitForMap());
    EXPECT_EQ(Owned(Diamonds), before + 3 + 40);
    EXPECT_EQ(Current()->EventProperties->Name, "Crown");
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, EventEndsWhileTheGameIsOff) {
    Start({.Progress = BehindTrail});
    ThisPlayer().Run(3);
    const std::int64_t before = Stored(Diamonds);
    SkipTime(7 * 24h);
    Launch({.Progress = 0});
    ASSERT_TRUE(Reaches<PopupGameEventRewardProcessed>());
    EXPECT_EQ(Owned(Diamonds), before + 40);
    ASSERT_TRUE(Reaches<PopupGameEventInterstitial>() && TapOn("ButtonGoToEvent") &&
                WaitFor<PopupGameEventRules>());

    Restart();
    EXPECT_TRUE(BingoService::GameEvent->ExpiredEvents().empty());
    EXPECT_EQ(Owned(Diamonds), before + 40);
}

TEST_F(EventFlowsTest, ReportsAnEndWithoutRewardOnce) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    SkipTime(72h);
    Launch({.Progress = 0});
    ASSERT_TRUE(Reaches<PopupGameEventExpired>() && Shows("Firefly Trail") && ComeToRest());
    Restart();
    EXPECT_FALSE(BingoService::GameEvent->LastPlayedEvent());
}

TEST_F(EventFlowsTest, StoryMatchReportsAnEndedEventOnce) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && PlayRoom(0) &&
                Dismiss<PopupGameEventPostGameplay>());
    ASSERT_TRUE(Dismiss<PopupGameEventPreGameplay>() && LeaveForStory());
    SkipTime(72h);
    ASSERT_TRUE(PlayMatch(1, 0) && Reaches<PopupGameEventExpired>() && ComeToRest() && PlayMatch(1, 0));
    EXPECT_FALSE(BingoService::GameEvent->LastPlayedEvent());
}

// --- The crown ---

TEST_F(EventFlowsTest, TakesAndLosesTheCrown) {
    SkipTime(6h);
    Start({.Progress = BehindTrail});
    ThisPlayer().Run(1, 1);
    ASSERT_TRUE(RestartAs("Otter"));

    int countTopDog = 0;
    const auto count = [&](const OnRequirementAdd& event) { countTopDog += event.Type == "GetTopDog"; };
    BingoService::EventBus->AddListener<OnRequirementAdd>(&count);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>());
    for (const int stars : {0, 1})
        ASSERT_TRUE(PlayRoom(stars) && Dismiss<PopupGameEventPostGameplay>());
    EXPECT_TRUE(LeaveForStory());
    BingoService::EventBus->RemoveListener<OnRequirementAdd>(&count);
    EXPECT_EQ(countTopDog, 1);
    EXPECT_TRUE(GameEventHelper::IsEventLeader(*Current()));

    SkipTime(11min);
    const EventPlayer deer{Server(), {Server().Ask(CreateUserRequest()).user->zarnUserId}};
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), deer.User.Id, BehindTrail); });
    Server().Identities.Link(deer.User.Id, ExternalIdentityProvider::Facebook, "1002");
    deer.Run(1);
    SkipTime(10min);

    const std::int64_t before = Stored(Diamonds);
    ASSERT_TRUE(PlayMatch(1, 0) && Reaches<PopupPostGameplay>() && TapOn("ButtonAgain"));
    ASSERT_TRUE(Reaches<PopupGameEventRewardBonus>() && Reaches<PopupGameEventRankLost>());
    EXPECT_EQ(Owned(Diamonds), before - 4 + 2 * 1);
    EXPECT_TRUE(Shows("Deer"));
    ASSERT_TRUE(TapOn("ButtonReclaim") && WaitFor<PopupGameEventRules>());
    EXPECT_FALSE(PlayUntil([] { return Top<PopupPreGameplay>() != nullptr; }, 3)) << "the story's room waits";
}

// --- Things go wrong ---

TEST_F(EventFlowsTest, FailedEventMapKeepsTheStoryMap) {
    Start({.Progress = OnTrail});
    const std::function<void(BnEventPropertiesDto&)> spoilers[] = {
        [](auto&) {},  // its bundle can't be downloaded
        [](auto& event) { event.ThemeKey = "Nowhere"; }, [](auto& event) { event.TotalRooms = 0; },
        [](auto& event) { event.TotalRooms = 11; }};
    const auto open = [&](const std::function<void(BnEventPropertiesDto&)>& change) {
        const BnEventSyncResponse sync = ThisPlayer().Sync();
        change(*sync.ActiveEvents.at(0).EventProperties);
        BingoService::GameEvent->UpdateAllEventsCache(sync);
        return TapOn("ButtonEvent");
    };
    Network.Refuse("/bundles/gameevent*").Times = NetworkTest::Always;
    for (const auto& spoil : spoilers) {
        ASSERT_TRUE(open(spoil) && WaitFor<PopupError>());
        EXPECT_TRUE(Shows("problem with downloading"));
        ASSERT_TRUE(TapOn("Popup_Error/ButtonOk") && ComeToRest());
        EXPECT_FALSE(FindShownPlace(Game->Stage(), "ButtonStoryMap")) << "part of the event's map";
        Network.Mend();
    }
    ASSERT_TRUE(open([](auto& event) { event.ThemeKey = ""; }) && Dismiss<PopupGameEventRules>() &&
                LeaveForStory());

    BingoService::GameEvent->UpdateAllEventsCache({std::vector<BnEventDto>()});
    BingoService::Navigation->GoToEventMap();
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, ReportsFailedJoinsAndKeepsPaidOnes) {
    StartAfterRun(BehindTrail, 0);
    const std::int64_t before = Owned(Diamonds);
    Network.Refuse(Join);
    Network.LoseRequest(Join);
    Network.LoseResponse(Join);
    for (int attempt = 0; attempt < 2; ++attempt)
        ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin") && Dismiss<PopupMessage>() &&
                    LeaveForStory())
            << attempt;
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin") &&
                Dismiss<PopupGameEventPreGameplay>());
    EXPECT_EQ(Owned(Diamonds), before - 20);
    ASSERT_TRUE(LeaveForStory());
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, FailedStartLeadsToTheStoryMap) {
    StartAfterRun(OnTrail, 2);
    Network.Refuse(StartNext);
    Network.LoseRequest(StartNext);
    Network.LoseResponse(StartNext);
    Network.Alter<BnEventMatchStartNextRequest>([](auto& response) { response.Tuning = nullptr; });
    for (int attempt = 0; attempt < 4; ++attempt)
        ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && TapOn("CardSelectButton_2") &&
                    TapOn("Popup_Error/ButtonOk") && ComeToRest())
            << attempt;

    ThisPlayer().Run(1, 1);  // finishes the event on another device
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && TapOn("CardSelectButton_2") &&
                WaitFor<PopupError>());
    EXPECT_TRUE(Shows("has just ended"));
    ASSERT_TRUE(TapOn("Popup_Error/ButtonOk"));
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, FailedReportShowsNoResultButCounts) {
    StartAfterRun(OnTrail, 3);
    Network.Refuse(Report);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>());
    for (const int roomIndex : {1, 2}) {
        ASSERT_TRUE(PlayRoom(1) && Dismiss<PopupMessage>() && WaitFor<PopupGameEventPreGameplay>());
        EXPECT_EQ(GameEventHelper::CurrentRoomIndex(*Current()), roomIndex);
        Network.Alter<BnBatchEventMatchReportRequest>(
            [](auto& response) { response.EventMatchReportResponse->Result = "ODD"; });
    }
    Network.Mend();

    Network.LoseResponse(Report);  // the report of the trail's last match
    ASSERT_TRUE(PlayRoom(1) && Dismiss<PopupMessage>() && Dismiss<PopupGameEventRewardProcessed>() &&
                Dismiss<PopupGameEventCompleteFinal>());
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    EXPECT_EQ(Owned(BnItemDefId::SPIN), 3);
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, EventRemovedDuringAMatchIsNoError) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    Network.Alter<BnBatchEventMatchReportRequest>(
        [](auto& response) { response.EventSyncResponse->ActiveEvents = std::vector<BnEventDto>(); });
    ASSERT_TRUE(EndMatch(1) && Dismiss<PopupGameEventPostGameplay>() && WaitForMap());
    EXPECT_FALSE(PlayUntil([] { return Top<Popup>() != nullptr; }, 3));
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, ReturnsToTheMapWithoutNetwork) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    Network.LoseRequest("*").Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(1) && Dismiss<PopupMessage>() && Dismiss<PopupGameEventPreGameplay>() &&
                LeaveForStory());
    Network.Mend();
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, NextMatchWaitsForThePendingReport) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    Network.LoseRequest(Report).Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(1) && Dismiss<PopupMessage>() && WaitFor<PopupGameEventPreGameplay>() &&
                TapOn("CardSelectButton_2") && TapOn("Popup_Error/ButtonOk") && ComeToRest());
    Network.Mend();
    const int starts = Network.Count(StartNext);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && TapOn("CardSelectButton_2") &&
                WaitFor<PopupGameEventPreGameplay>());
    EXPECT_EQ(Network.Count(StartNext), starts) << "the new room must be shown first";
    ASSERT_TRUE(PlayRoom(1) && Dismiss<PopupGameEventPostGameplay>());
    EXPECT_TRUE(Reaches<PopupGameEventCompleteFinal>());
}

TEST_F(EventFlowsTest, RoomWonElsewhereLeadsToTheNextOne) {
    StartAfterRun(OnTrail, 3);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>());
    ThisPlayer().Report(ThisPlayer().Start(Current()->EventId), 1);
    ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitFor<PopupGameEventPreGameplay>());
    EXPECT_EQ(GameEventHelper::CurrentRoomIndex(*Current()), 1);
    EXPECT_TRUE(BeginRoom());
}

TEST_F(EventFlowsTest, ReportsThatARoomWasWonElsewhere) {
    StartAfterRun(OnTrail, 3);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && BeginRoom());
    ThisPlayer().Report(ThisPlayer().Start(Current()->EventId), 1);
    ASSERT_TRUE(EndMatch(1));
    EXPECT_TRUE(Shows("on another device"));
    ASSERT_TRUE(Dismiss<PopupMessage>() && WaitFor<PopupGameEventPreGameplay>());
    EXPECT_EQ(GameEventHelper::CurrentRoomIndex(*Current()), 1);
}

TEST_F(EventFlowsTest, SwitchingMapsLeaksNoObjects) {
    Start({.Progress = BehindTrail});
    const auto count = [this] {
        std::size_t sum = Game->Stage().Root.FindAllBelow<Component>().size();
        SceneObjectTools::Walk(Game->Stage().Root, [&](const SceneObject&) { ++sum; });
        return sum;
    };
    std::size_t countBefore = 0;
    for (int trip = 0; trip < 12; ++trip) {
        if (trip == 2)  // every theme has been shown
            countBefore = count();
        SkipTime(6h);
        BingoService::GameEvent->UpdateAllEventsCache(ThisPlayer().Sync());
        ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && Dismiss<PopupGameEventRules>() && LeaveForStory());
    }
    EXPECT_EQ(count(), countBefore);
}

TEST_F(EventFlowsTest, LinkLeadsToTheCurrentEvent) {
    Start({.Progress = OnTrail - 1});
    BingoService::Navigation->FollowLink("event");
    PlayFor(2);
    EXPECT_TRUE(AppStateController::IsCurrentState(AppStateName::Map));
    ASSERT_TRUE(Unlock());
    BingoService::Navigation->FollowLink("event");
    EXPECT_TRUE(WaitFor<PopupGameEventRules>());
}

// Sharing a reward requires a linked account, and linking can switch to another account.
TEST_F(EventFlowsTest, SharingCanSwitchToAnOlderAccount) {
    StartAfterRun(OnTrail, 1);
    const std::int64_t olderId = Server().Ask(CreateUserRequest()).user->zarnUserId;
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), olderId, OnTrail + 1); });
    Server().Identities.Link(olderId, ExternalIdentityProvider::Facebook, "1001");
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && PlayRoom(1) &&
                Dismiss<PopupGameEventPostGameplay>());
    ASSERT_TRUE(TapOn("ButtonContext") && TapOn("ButtonConnect") && TapOn("StandInDialog/Otter") &&
                WaitFor<PopupConfirm>() && TapOn("Button2"));
    ASSERT_TRUE(Reaches<PopupGameEventInterstitial>());
    EXPECT_EQ(UserId(), olderId);
    ASSERT_TRUE(TapOn("ButtonGoToEvent") && WaitFor<PopupGameEventRules>());
    EXPECT_FALSE(Current()->EventInstance);
    ASSERT_TRUE(Dismiss<PopupGameEventRules>() && LeaveForStory());
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, SwitchingAccountsForgetsTheEvent) {
    StartAfterRun(OnTrail, 2);
    BingoService::Navigation->GoToEventMap();
    Step();
    Network.Alter<BnStartRequest>(
        [](BnStartResponse& response) { response.userEventsGetResponse = nullptr; });
    BingoService::Navigation->EnterAccount();
    PlayFor(1);
    ASSERT_TRUE(ComeToRest());
    EXPECT_FALSE(Current());
    ExpectStoryGoesOn();
}

TEST_F(EventFlowsTest, ShowsLateJoinsAndWins) {
    Settings.Config.erase("Timing_CatchUp");
    StartAfterRun(BehindTrail, 0);
    Give({{Diamonds, 25}});
    Network.LoseResponse(Join);
    ASSERT_TRUE(OpenEvent<PopupGameEventRules>() && TapOn("ButtonJoin") &&
                Dismiss<PopupGameEventPreGameplay>());
    EXPECT_EQ(Owned(Diamonds), 5);
    ASSERT_TRUE(TapOn("Level0") && WaitFor<PopupGameEventPreGameplay>()) << "the entry is paid";

    ASSERT_TRUE(BeginRoom());
    Network.LoseRequest(Report).Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(3) && Dismiss<PopupMessage>() && Dismiss<PopupGameEventPreGameplay>());
    Network.Mend();
    PlayFor(30);
    EXPECT_EQ(GameEventHelper::CurrentRoomIndex(*Current()), 1);
    EXPECT_EQ(BingoService::SceneMapEvent->Scene->RoomNodes().at(0)->StarQuantity, 3);
}

TEST_F(EventFlowsTest, ShowsEachBonusForTheCrown) {
    Settings.Config.erase("Timing_CatchUp");
    SkipTime(6h);
    Start({.Progress = BehindTrail});
    ThisPlayer().Run(1);
    SkipTime(6min);
    Launch({.Progress = 0});
    ASSERT_TRUE(Reaches<PopupGameEventRewardBonus>() && ComeToRest());
    SkipTime(6min);
    ASSERT_TRUE(BeginMatch(1));
    Network.LoseResponse("/bn/batch/match/report").Times = 2;
    ASSERT_TRUE(EndMatch(0) && TapOn("Popup_Error/ButtonOk"));
    EXPECT_TRUE(Reaches<PopupGameEventRewardBonus>());
}

TEST_F(EventFlowsTest, OverdueReportShowsTheEndOnce) {
    Settings.Config.erase("Timing_CatchUp");
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && PlayRoom(0) &&
                Dismiss<PopupGameEventPostGameplay>());
    ASSERT_TRUE(Dismiss<PopupGameEventPreGameplay>() && LeaveForStory() && BeginMatch(1));
    SkipTime(72h);
    PlayFor(2);
    Network.LoseRequest("/bn/batch/match/report").Times = 2;
    ASSERT_TRUE(EndMatch(0) && Reaches<PopupGameEventExpired>());
    PressBack();
    EXPECT_FALSE(Reaches<PopupGameEventExpired>());
}

TEST_F(EventFlowsTest, ShowsTheExpiryOnOneMapOnly) {
    StartAfterRun(OnTrail, 2);
    ASSERT_TRUE(OpenEvent<PopupGameEventPreGameplay>() && PlayRoom(0) &&
                Dismiss<PopupGameEventPostGameplay>());
    ASSERT_TRUE(WaitFor<PopupGameEventPreGameplay>());
    SkipTime(72h);
    Network.Delay("/bnEventSync", 5);  // lists the event again, after the return to the story's map
    ASSERT_TRUE(TapOn("CardSelectButton_2") && Dismiss<PopupGameEventExpired>() && TapOn("ButtonStoryMap"));
    EXPECT_FALSE(Reaches<PopupGameEventExpired>());
    ASSERT_TRUE(PlayMatch(1, 0) && TapOn("Popup_PostGameplay/ButtonClose"));
    EXPECT_FALSE(Reaches<PopupGameEventExpired>());
}

}  // namespace bingo
