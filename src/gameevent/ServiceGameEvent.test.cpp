#include "gameevent/ServiceGameEvent.h"

#include "app/CallEvents.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "online/clients/BnEventClient.h"
#include "online/records/BnBatch.h"
#include "player/BingoOnlineManager.h"
#include "player/User.h"

namespace bingo {

using namespace std::chrono_literals;

class ServiceGameEventTest : public GameTest {
  protected:
    static ServiceGameEvent& Events() { return *BingoService::GameEvent; }
    static std::int64_t CurrentId() {
        return Events().CurrentActiveEvent() ? Events().CurrentActiveEvent()->EventId : 0;
    }
    // Makes an event. If `left` is given, the event is scheduled, and ends after that time.
    BnEventDto Make(std::int64_t id, const char* name, TimeSpan left = {}, const char* segment = "") const {
        BnEventPropertiesDto properties{.Name = name, .LocKey = "Trail", .SegmentId = segment};
        if (left != TimeSpan()) {
            properties.StartTime = Time.UtcNow();
            properties.EndTime = Time.UtcNow() + left;
        }
        return {id, std::make_shared<BnEventPropertiesDto>(properties)};
    }
    bool Await(Ticket ticket) {
        EXPECT_TRUE(PlayUntil([&] { return ticket.Set.HasCompletionTicket(ticket.Id); }));
        return ticket.Set.TakeCompletionTicket(ticket.Id).value_or(false);
    }
};

TEST_F(ServiceGameEventTest, PrefersTheLastScheduledEvent) {
    Start();
    const std::pair<List<BnEventDto>, std::int64_t> cases[] = {
        {{Make(1, "A"), Make(2, "B", 1h), Make(3, "C", 1h), Make(4, "D")}, 3},
        {{Make(1, "A"), Make(4, "D")}, 1},
        {{Make(1, "A"), Make(2, "A", 1h)}, 1},
        {{Make(1, "A", 1h, "some"), Make(2, "A")}, 2},
        {{BnEventDto{.EventId = 1}, Make(5, "E")}, 5},
        {{}, 5},  // an absent list keeps its events
        {std::vector<BnEventDto>(), 0}};
    for (const auto& [active, current] : cases) {
        Events().UpdateAllEventsCache({active});
        EXPECT_EQ(CurrentId(), current) << ToJson(active);
    }
}

TEST_F(ServiceGameEventTest, ExpiryResetsTheEventTeam) {
    Start();
    constexpr std::int64_t Badger = 3001;
    BnEventDto race = Make(2, "B", 10s);
    race.EventProperties->RoomsInfo = {
        {}, {.TeamSetup = std::make_shared<BnEventTeamSetupDto>(BnEventTeamSetupDto{{Badger}, 1})}};
    const BnEventSyncResponse sync{{Make(1, "A"), race}};
    Events().UpdateAllEventsCache(sync);
    for (const int roomIndex : {-1, 0, 2})
        EXPECT_FALSE(Events().SetupEventCharacterTeam(race, roomIndex));
    ASSERT_TRUE(Events().SetupEventCharacterTeam(race, 1));

    int changes = 0;
    const auto count = [&](const OnGameEventCurrentActiveChanged&) { ++changes; };
    BingoService::EventBus->AddListener<OnGameEventCurrentActiveChanged>(&count);
    Events().SetEventRewardsDisplayed(2);
    Events().UpdateAllEventsCache(sync);
    EXPECT_FALSE(Events().HasDisplayedEventRewards(2));
    PlayFor(9.9);
    EXPECT_EQ(changes, 0);
    EXPECT_TRUE(Events().EventTeam().Contains(Badger));

    PlayFor(1.2);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(CurrentId(), 1);
    EXPECT_EQ(Events().ExpiredEvents(), ServiceGameEvent::Events{Events().GetEvent(2)});
    EXPECT_FALSE(Events().EventTeam().Contains(Badger));
    BingoService::EventBus->RemoveListener<OnGameEventCurrentActiveChanged>(&count);
}

TEST_F(ServiceGameEventTest, KeepsRewardsUntilTheyAreShown) {
    Start();
    const auto sync = [&](const BnEventRewardsDto& paid) {
        BnEventDto race = Make(1, "A", 1h);
        race.EventRewards = std::make_shared<BnEventRewardsDto>(paid);
        Events().UpdateAllEventsCache({{race}});
        return *Events().GetEvent(1)->EventRewards;
    };
    const auto output = std::make_shared<ItemTxResponse::TxOutputDto>();
    output->txInstanceOutputs.emplace_back().itemDeltas = {{.itemDef_id = 13, .quantityDelta = 2}};
    sync({.ProcessedBonusRewards = output, .TotalBonusRewardSeconds = 600});
    sync({.ProcessedBonusRewards = output, .TotalBonusRewardSeconds = 300});
    Events().UpdateAllEventsCache({});  // without a list, the same events stay
    const BnEventRewardsDto all = sync({.ProcessedCompleteRewards = output});
    ASSERT_TRUE(all.ProcessedCompleteRewards && all.ProcessedBonusRewards);
    EXPECT_EQ(all.TotalBonusRewardSeconds, 900);
    EXPECT_EQ(all.ProcessedBonusRewards->txInstanceOutputs[0].itemDeltas[0].quantityDelta, 4);

    Events().SetEventRewardsDisplayed(1);
    EXPECT_FALSE(sync({.ProcessedRankRewards = output}).ProcessedBonusRewards);
}

TEST_F(ServiceGameEventTest, OverdueRewardsStayWithTheirAccount) {
    Start();
    BnEventDto race = Make(1, "A");
    race.EventRewards = std::make_shared<BnEventRewardsDto>();
    race.EventRewards->ProcessedCompleteRewards = std::make_shared<ItemTxResponse::TxOutputDto>();
    const std::string report =
        ToJson(BnBatchEventMatchReportResponse{.EventSyncResponse = std::make_shared<BnEventSyncResponse>(
                                                   BnEventSyncResponse{.ActiveEvents = {{race}}})});
    for (const bool isSwitch : {false, true}) {
        BingoService::EventBus->Send(OnOverdueResponse{report});
        if (isSwitch)
            BingoService::Online->Factory.Authenticator = std::make_shared<AuthenticatorNone>();
        Events().Init({std::vector<BnEventDto>(), std::vector<BnEventDto>()});
        EXPECT_EQ(Events().ExpiredEvents().size(), isSwitch ? 0u : 1u);
    }
}

TEST_F(ServiceGameEventTest, PlaysAndRemembersTheLastEvent) {
    Start({.Progress = 7});
    const GameEventPtr trail = Events().CurrentActiveEvent();
    ASSERT_TRUE(trail);
    EXPECT_FALSE(Events().LastPlayedEvent());
    EXPECT_FALSE(Await(Events().EventMatchStartNext(trail->EventId, 2, {}))) << "not joined yet";
    EXPECT_EQ(Events().LastPlayedEvent(), trail);

    Events().JoinEvent(trail->EventId, [](auto&) {}, [](auto) { FAIL(); });
    ASSERT_TRUE(Await(Events().EventMatchStartNext(trail->EventId, 2, {})));
    EXPECT_TRUE(trail->EventInstance->IsEntered);
    const BnMatchTuningDto tuning = *BingoService::Online->Client.BnEventClient->MatchStartResponse->Tuning;
    const auto report = [&] {
        const BnRequirementDto& asked = tuning.Requirements[0];
        return Await(Events().EventMatchReport(trail->EventId, tuning.StarThresholds[0], 0, 1,
                                               {{asked.Type, asked.Quantity, true}}));
    };
    const std::int64_t diamonds = Owned(BnItemDefId::SOFT_CURRENCY);
    EXPECT_TRUE(report());
    EXPECT_FALSE(report());
    EXPECT_EQ(trail->EventInstance->CurrentRoom, 1);
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), diamonds + 3);

    Restart();
    EXPECT_EQ(Events().LastPlayedEvent()->EventInstance->CurrentRoom, 1);
    BingoService::Preferences->Set("eventLastPlayedId", "nonsense");
    EXPECT_FALSE(Events().LastPlayedEvent());
}

TEST_F(ServiceGameEventTest, SyncLoadsTheNextEvent) {
    Start({.Progress = 15});
    const std::int64_t race = CurrentId();
    SkipTime(6h);
    Network.Refuse("/bnEventSync");
    for (const bool isExpected : {false, true}) {
        EXPECT_EQ(Await(Events().SyncEvents()), isExpected);
    }
    EXPECT_EQ(Events().CurrentActiveEvent()->EventProperties->Name, "Crown");
    EXPECT_FALSE(Events().GetEvent(race)) << "not joined, so not listed";
}

}  // namespace bingo
