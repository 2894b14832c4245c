#include "foundation/LogTest.h"
#include "online/records/BnStart.h"
#include "online/records/ExternalIdentity.h"
#include "server/ContentTest.h"
#include "server/ServerTest.h"
#include "server/events/EventsTest.h"

namespace bingo {

using namespace ShippedItems;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Starts at noon, with the race. The crown begins at six.
class EventsTest : public ServerTest {
  protected:
    static constexpr std::int64_t Unlocked = 7, Outgrown = 15;

    using ServerTest::ServerTest;
    void SetUp() override { Time.SetUtcNow(*FromText<Date>("2027-01-06T12:00:00")); }
    void Pass(TimeSpan span) { Time.SetUtcNow(Time.UtcNow() + span); }

    EventPlayer Reach(std::int64_t level) {
        WinRoomsUpTo(Server, Player.Id, level);
        return {Server, Player};
    }
    EventPlayer Another() {
        const Caller other = NewPlayer();
        WinRoomsUpTo(Server, other.Id, Outgrown);
        return {Server, other};
    }
    static std::vector<std::string> Names(const List<BnEventDto>& events) {
        std::vector<std::string> names;
        for (const BnEventDto& event : events)
            names.push_back(event.EventProperties->Name);
        return names;
    }
    static bool IsOf(const BnEventLeaderboardEntryDto& entry, const EventPlayer& player) {
        return entry.UserId == std::to_string(player.User.Id);
    }
};

TEST_F(EventsTest, TheTrailHidesOtherEventsUntilOutgrown) {
    const BnEventSyncResponse none = Reach(Unlocked - 1).Sync();
    EXPECT_EQ(ToJson(none), R"({"ActiveEvents":[],"ExpiredEvents":[]})");
    const std::int64_t race = Another().Current().EventId;

    const EventPlayer player = Reach(Unlocked);
    EXPECT_THAT(Names(player.Sync().ActiveEvents), ElementsAre("Trail"));
    EXPECT_FALSE(player.Current().EventInstance);
    EXPECT_EQ(player.Join(race).JoinResult, "EVENT_JOIN_FAILED_UNKNOWN");
    const std::int64_t trail = player.Current().EventId;
    player.Join(trail);

    Reach(Outgrown);
    const BnGetUserEventsResponse later = Ask(BnGetUserEventsRequest());
    EXPECT_THAT(Names(later.ActiveEvents), ElementsAre("Race"));
    EXPECT_THAT(Names(later.ExpiredEvents), ElementsAre("Trail"));
    EXPECT_THAT(player.Sync().ExpiredEvents, IsEmpty()) << "only once";
    EXPECT_EQ(player.Join(trail).JoinResult, "EVENT_JOIN_FAILED_EXPIRED");
}

TEST_F(EventsTest, TheTrailPaysOnceAfterItsLastRoom) {
    const EventPlayer player = Reach(Unlocked);
    const std::int64_t trail = player.Current().EventId;
    const int before = Owned(Diamonds);
    EXPECT_EQ(player.Join(trail).EventInstance->ExpireDate, Time.UtcNow() + 72h);

    const BnEventMatchStartNextResponse match = player.Start(trail);
    EXPECT_EQ(match.Meta->Type, BnMatchType::MatchEvent);
    EXPECT_EQ(match.Meta->RoomId, 0);
    EXPECT_EQ(match.Tuning->StarThresholds[0],
              player.Current().EventProperties->RoomsInfo[0].StarThresholds.back().Scores[0]);
    const BnEventMatchReportResponse loss = *player.Report(match, 0).EventMatchReportResponse;
    EXPECT_TRUE(loss.EventInstance->IsEntered);
    EXPECT_EQ(loss.EventInstance->CurrentRoom, 0);
    EXPECT_EQ(loss.User->level, Unlocked);
    EXPECT_EQ(loss.User->gamesPlayed, Unlocked + 1);

    player.Report(player.Start(trail), 2);
    EXPECT_EQ(player.Join(trail).EventInstance->CurrentRoom, 1) << "joining again changes nothing";
    player.Report(player.Start(trail), 1);
    const BnBatchEventMatchReportResponse last = player.Report(player.Start(trail), 3);
    EXPECT_EQ(last.EventMatchReportResponse->RoomIndex, 2);
    EXPECT_THAT(Names(last.EventSyncResponse->ActiveEvents), ElementsAre("Race"));
    const BnEventDto& finished = last.EventSyncResponse->ExpiredEvents.at(0);
    EXPECT_THAT(finished.EventInstance->Trophies, ElementsAre(2, 1, 3));
    EXPECT_EQ(finished.EventInstance->CurrentRoom, 3);
    EXPECT_FALSE(finished.EventInstance->IsEntered);
    EXPECT_TRUE(finished.EventRewards->ProcessedCompleteRewards);

    EXPECT_THAT(player.Sync().ExpiredEvents, IsEmpty());
    EXPECT_EQ(player.Join(trail).JoinResult, "EVENT_JOIN_FAILED_MAX_REACHED");
    EXPECT_EQ(Owned(Diamonds), before + 3 * 3 + 40);
    EXPECT_EQ(Owned(BnItemDefId::SPIN), 3);
}

TEST_F(EventsTest, PaysAsManyRunsAsTheEventAllows) {
    const EditedContent edited;
    edited.Replace("events/trail/event.json", "\"MaxCompleteCount\": 1", "\"MaxCompleteCount\": 4");
    edited.Replace("events/trail/event.json", "\"MaxCompleteClaims\": 1", "\"MaxCompleteClaims\": 3");
    Content->Events = ReadEvents(edited.Folder.Path(), *Content);
    const EventPlayer player = Reach(Unlocked);
    for (const int reward : {40, 40, 40, 0}) {
        const int before = Owned(Diamonds);
        player.Run(1);
        EXPECT_EQ(Owned(Diamonds), before + 3 * 3 + reward);
    }
    EXPECT_THAT(Names(player.Sync().ActiveEvents), ElementsAre("Race"));
}

TEST_F(EventsTest, AcceptsTheLastMatchOfAnExpiredTrail) {
    const EventPlayer player = Reach(Unlocked);
    const std::int64_t trail = player.Run(1, 1).ActiveEvents.at(0).EventId;
    const BnEventMatchStartNextResponse match = player.Start(trail);
    Pass(72h);
    EXPECT_EQ(player.Start(trail).Result, "FAILURE_UNKNOWN");
    EXPECT_THAT(Names(player.Sync().ActiveEvents), ElementsAre("Race"));

    const BnEventSyncResponse sync = *player.Report(match, 1).EventSyncResponse;
    EXPECT_TRUE(sync.ExpiredEvents.at(0).EventRewards->ProcessedCompleteRewards);
}

TEST_F(EventsTest, TrailsJoinedInTheFutureBeginNow) {
    const EventPlayer player = Reach(Unlocked);
    Pass(400 * 24h);
    player.Run(1, 1);
    Pass(-400 * 24h);
    EXPECT_EQ(player.Current().EventInstance->ExpireDate, Time.UtcNow() + 72h);
    Pass(72h);
    EXPECT_THAT(Names(player.Sync().ActiveEvents), ElementsAre("Race"));
}

TEST_F(EventsTest, TrailsWonInTheFutureEndOnce) {
    const EventPlayer player = Reach(Unlocked);
    Pass(400 * 24h);
    EXPECT_THAT(Names(player.Run(1).ExpiredEvents), ElementsAre("Trail"));
    Pass(-400 * 24h);
    player.Sync();
    EXPECT_THAT(player.Sync().ExpiredEvents, IsEmpty());
}

TEST_F(EventsTest, EachTurnHasItsOwnIdAndFreeEntry) {
    const EventPlayer player = Reach(Outgrown);
    const BnEventDto race = player.Current();
    EXPECT_EQ(race.EventProperties->EndTime, Time.UtcNow() + 6h);
    player.Run(1);
    Server.Items.SetQuantity(Player.Id, Diamonds, 19);
    EXPECT_EQ(player.Join(race.EventId).JoinResult, "EVENT_JOIN_FAILED_INSUFFICIENT_FUNDS");
    Server.Items.SetQuantity(Player.Id, Diamonds, 50);
    player.Join(race.EventId);
    const BnEventInstanceDto again = *player.Join(race.EventId).EventInstance;
    EXPECT_EQ(Owned(Diamonds), 30);
    EXPECT_EQ(again.EntryCount, 2);
    EXPECT_EQ(again.CurrentRoom, 0);
    EXPECT_THAT(again.Trophies, IsEmpty());

    for (const std::int64_t eventId :
         {race.EventId + 1, std::int64_t(0), std::int64_t(-1), std::int64_t(299'999'999), INT64_MAX})
        EXPECT_EQ(player.Join(eventId).JoinResult, "EVENT_JOIN_FAILED_UNKNOWN") << eventId;
    Pass(6h);
    EXPECT_THAT(Names(player.Sync().ActiveEvents), ElementsAre("Crown"));
    EXPECT_EQ(player.Join(race.EventId).JoinResult, "EVENT_JOIN_FAILED_EXPIRED");
    Pass(6h);
    EXPECT_EQ(player.Current().EventId, race.EventId + 1);
    EXPECT_EQ(player.Join(race.EventId + 1).JoinResult, "EVENT_JOIN_SUCCESS");
    EXPECT_EQ(Owned(Diamonds), 30);

    Server.Items.SetQuantity(Player.Id, BnItemDefId::AccessGameEvents, 0);
    EXPECT_EQ(player.Join(race.EventId + 1).JoinResult, "EVENT_JOIN_FAILED_UNKNOWN");
}

TEST_F(EventsTest, MatchesNeedAnEntryAndReportsTheirMatch) {
    const EventPlayer player = Reach(Outgrown);
    const std::int64_t race = player.Current().EventId;
    EXPECT_EQ(player.Start(race).Result, "FAILURE_UNKNOWN");
    EXPECT_EQ(player.Start(race).EventId, race);
    player.Join(race);
    EXPECT_EQ(player.Start(race, {}, 3).Result, "FAILURE_UNKNOWN");
    EXPECT_EQ(player.Start(race, {Badger}).Result, "FAILURE_INVALID_POWERPLAY") << "found, but not rescued";

    BnEventMatchStartNextResponse match = player.Start(race, {Panda});
    ++match.EventId;
    EXPECT_THROW(player.Report(match, 1), Refusal) << "of another event";
    --match.EventId;
    match.Tuning->StarThresholds[2] = INT32_MAX;
    EXPECT_THROW(player.Report(match, 3), Refusal) << "beyond all bounds";
    player.Report(match, 1);
    EXPECT_THROW(player.Report(match, 1), Refusal) << "twice";
    const BnEventMatchStartNextResponse first = player.Start(race);
    match = player.Start(race);
    const BnEventMatchStartNextResponse last = player.Start(race);
    Ask(BnMatchStartRequest{.RoomId = 1, .CardNumber = 2});
    player.Report(match, 1);
    EXPECT_EQ(player.Current().EventInstance->CurrentRoom, 2) << "despite a later start on another device";
    for (const BnEventMatchStartNextResponse& other : {first, last})
        EXPECT_THROW(player.Report(other, 1), Refusal) << "the room is won";
    EXPECT_EQ(player.Current().EventInstance->CurrentRoom, 2);
}

// Another device has entered or won since.
TEST_F(EventsTest, RefusesOutdatedProgress) {
    EventPlayer player = Reach(Outgrown);
    const std::int64_t race = player.Run(1).ActiveEvents.at(0).EventId;
    const int before = Owned(Diamonds);
    player.User.Progress = "0";
    EXPECT_EQ(player.Join(race).JoinResult, "EVENT_JOIN_FAILED_UNKNOWN");
    EXPECT_EQ(Owned(Diamonds), before);
    player.User.Progress = "1";
    EXPECT_EQ(player.Join(race).JoinResult, "EVENT_JOIN_SUCCESS");
    EXPECT_EQ(player.Start(race).Result, "FAILURE_UNKNOWN");
    player.User.Progress = "0";
    EXPECT_EQ(player.Start(race).Result, "SUCCESS");
}

// Matches in events are free, so a player could lose any number of them.
TEST_F(EventsTest, OnlyWinsRenewTheAllowanceForFinds) {
    const EventPlayer player = Reach(Unlocked);
    const std::int64_t trail = player.Current().EventId;
    player.Join(trail);
    FindTreats(1000);
    for (const int stars : {0, 1}) {
        player.Report(player.Start(trail), stars);
        EXPECT_EQ(FindTreats(1), stars);
    }
}

TEST_F(EventsTest, LimitsTheStoredMatchesOfAnEntry) {
    const EventPlayer player = Reach(Outgrown);
    const std::int64_t race = player.Run(1, 4).ActiveEvents.at(0).EventId;
    const auto measureAfter = [&](int starts) {
        for (int i = 0; i < starts; ++i)
            player.Start(race);
        return Server.Db.One<int>("SELECT length(state) FROM eventEntries");
    };
    const auto before = measureAfter(200);  // by now each id has three digits
    EXPECT_EQ(measureAfter(50), before);
}

TEST_F(EventsTest, RoomsLendTheirRequiredTeam) {
    const EditedContent edited;
    edited.Replace("events/race/room-4.json", "\"SlotCount\": 2", "\"SlotCount\": 3");  // one to spare
    Content->Events = ReadEvents(edited.Folder.Path(), *Content);
    const EventPlayer player = Reach(Outgrown);
    const std::int64_t race = player.Run(1, 2).ActiveEvents.at(0).EventId;
    Server.Items.SetQuantity(Player.Id, BnItemDefId::TeamSlot, 1);
    Server.Items.Change(Player.Id, {{Mouse, 1, 1}});
    for (const List<std::int64_t>& team : {List<std::int64_t>{Panda},
                                           {Badger, Panda},
                                           {Panda, Badger, Panda},
                                           {Panda, Badger, Rabbit},
                                           {Panda, Badger, Mouse, 0}})
        EXPECT_EQ(player.Start(race, team).Result, "FAILURE_INVALID_POWERPLAY") << ToJson(team);
    EXPECT_THAT(player.Start(race, {Panda, Badger, Mouse}).Tuning->PowerPlayMeter->PowerPlayIds,
                ElementsAre(1, 6, 4));
}

TEST_F(EventsTest, RacesRankBestRunsAndPayTheFirstThree) {
    const EventPlayer player = Reach(Outgrown), equal = Another(), weak = Another();
    EXPECT_EQ(player.Current().EventLeaderboard->Entries.size(), 1u) << "somebody to beat from the start";
    Server.Identities.Link(Player.Id, ExternalIdentityProvider::Facebook, "1001");
    player.Run(3);
    equal.Run(3);
    player.Run(1);
    weak.Run(1);
    Pass(5h);
    const BnEventDto race = player.Current();
    const List<BnEventLeaderboardEntryDto>& board = race.EventLeaderboard->Entries;
    const int rank = race.EventInstance->CurrentRank.value();
    EXPECT_EQ(board.size(), 8u);
    EXPECT_TRUE(IsOf(board[rank], player));
    EXPECT_EQ(board[rank].Score, board[rank + 1].Score);
    EXPECT_GT(FromText<int>(board[rank].Score), FromText<int>(board.back().Score));
    EXPECT_EQ(board[rank].SocialId, "1001");
    EXPECT_TRUE(IsOf(board[rank + 1], equal)) << "the earlier first";
    EXPECT_TRUE(board[rank + 1].SocialId.empty());
    EXPECT_FALSE(race.EventRewards);

    const int diamonds = Owned(Diamonds), treats = Owned(Treats);
    Pass(7 * 24h);
    const BnStartResponse start = Ask(BnStartRequest());
    const BnEventDto& ended = start.userEventsGetResponse->ExpiredEvents.at(0);
    EXPECT_TRUE(ended.EventRewards->ProcessedRankRewards);
    EXPECT_EQ(ToJson(ended.EventLeaderboard->Entries), ToJson(board));
    EXPECT_EQ(ToJson(start.itemTxSystemStartResponse->userItemInstances),
              ToJson(Server.Items.GetAll(Player.Id)));
    player.Sync();
    EXPECT_EQ(Owned(Diamonds), diamonds + 40);
    EXPECT_EQ(Owned(Treats), treats + 5);
    EXPECT_FALSE(weak.Sync().ExpiredEvents.at(0).EventRewards);
}

TEST_F(EventsTest, RacesDontPayTheFourth) {
    const EventPlayer players[] = {Another(), Another(), Another(), Another()};
    for (const EventPlayer& player : players)
        player.Run(3);
    Pass(6h);
    std::vector<int> paid, unpaid;  // ranks, from 0; a resident may be ahead
    for (const EventPlayer& player : players) {
        const BnEventDto race = player.Sync().ExpiredEvents.at(0);
        (race.EventRewards ? paid : unpaid).push_back(race.EventInstance->CurrentRank.value());
    }
    EXPECT_THAT(paid, testing::Contains(2));
    EXPECT_THAT(unpaid, testing::Contains(3));
}

TEST_F(EventsTest, LateReportsDontPayRanksAgain) {
    const EventPlayer player = Reach(Outgrown);
    const std::int64_t race = player.Run(3).ActiveEvents.at(0).EventId;
    player.Join(race);
    const BnEventMatchStartNextResponse match = player.Start(race);
    Pass(6h);
    EXPECT_TRUE(player.Sync().ExpiredEvents.at(0).EventRewards->ProcessedRankRewards);
    EXPECT_FALSE(player.Report(match, 0).EventSyncResponse->ExpiredEvents.at(0).EventRewards);
}

TEST_F(EventsTest, TheCrownPaysPerIntervalInTheLead) {
    Pass(6h);
    const EventPlayer player = Reach(Outgrown), second = Another();
    EXPECT_EQ(player.Run(1).ActiveEvents.at(0).EventInstance->CurrentRank, 0);
    Pass(3min);
    player.Run(1);  // the lead continues
    const int before = Owned(Diamonds);
    Pass(2min - 1s);
    EXPECT_FALSE(player.Current().EventRewards);
    Pass(1s);
    EXPECT_EQ(player.Current().EventRewards->TotalBonusRewardSeconds, 300);
    EXPECT_FALSE(player.Current().EventRewards);

    Pass(12min);
    second.Run(1);
    Pass(19min);
    const BnEventDto lost = player.Current();
    EXPECT_EQ(lost.EventRewards->TotalBonusRewardSeconds, 600);
    EXPECT_EQ(lost.EventInstance->CurrentRank, 1);
    EXPECT_TRUE(IsOf(lost.EventLeaderboard->Entries[0], second));
    EXPECT_EQ(Owned(Diamonds), before + 3);

    // A resident takes the crown after 20 to 40 minutes, even if nobody asks.
    Pass(24h);
    const BnEventDto ended = second.Sync().ExpiredEvents.at(0);
    EXPECT_THAT(ended.EventRewards->TotalBonusRewardSeconds,
                testing::AllOf(testing::Ge(1200), testing::Le(2400)));
    EXPECT_FALSE(ended.EventLeaderboard->Entries[0].SocialId.empty());
    EXPECT_FALSE(player.Sync().ExpiredEvents.at(0).EventRewards);
}

TEST_F(EventsTest, TheCrownPaysEachLead) {
    Pass(6h);
    const EventPlayer player = Reach(Outgrown), second = Another();
    player.Run(1);
    Pass(5min);
    second.Run(1);
    player.Run(1);
    const int before = Owned(Diamonds);
    Pass(5min);
    player.Sync();
    EXPECT_EQ(Owned(Diamonds), before + 1);
}

TEST_F(EventsTest, ALeadEndsWithItsTurn) {
    Pass(12h - 11min);
    const EventPlayer player = Reach(Outgrown);
    player.Run(1);
    Pass(1h);
    EXPECT_EQ(player.Sync().ExpiredEvents.at(0).EventRewards->TotalBonusRewardSeconds, 600);
}

TEST_F(EventsTest, PaysDueRewardsOnceAfterARestart) {
    const ThrowAwayFolder folder;
    const auto onNewServer = [&](const std::function<void(Services&)>& play) {
        Services server("test-secret", Time, {.File = folder / "server.db", .Progress = Outgrown});
        AddAllServices(server);
        play(server);
    };
    Caller user;
    int diamonds = 0;
    onNewServer([&](Services& server) {
        user.Id = server.Ask(CreateUserRequest()).user->zarnUserId;
        EventPlayer{server, user}.Run(3);
        diamonds = server.Items.Get(user.Id, Diamonds).quantity;
    });
    Pass(7 * 24h);
    for (const std::size_t countEnded : {1, 0})
        onNewServer([&](Services& server) {
            EXPECT_EQ(server.Ask(BnEventSyncRequest(), user).ExpiredEvents.size(), countEnded);
            EXPECT_EQ(server.Items.Get(user.Id, Diamonds).quantity, diamonds + 40);
        });
}

TEST(EventContent, ShippedEventsAreTuned) {
    const auto& events = ServerContent::Shipped()->Events;
    const auto folders =
        std::ranges::count_if(std::filesystem::directory_iterator(SOURCE_DIR "/content/events"),
                              [](const auto& entry) { return entry.is_directory(); });
    EXPECT_EQ(std::ssize(events), folders) << "one is left out";
    for (const auto& event : events)
        for (const ServerRoom& room : event->Rooms) {
            ASSERT_EQ(room.Matches.size(), 3u) << "run bingo-rooms for " << event->Folder.filename();
            const BnEventRoomDto& shown = event->Properties.RoomsInfo.at(room.Id - 1);  // before a match
            const BnMatchTuningDto& match = room.Matches.at(2);
            EXPECT_EQ(shown.RequirementType, match.Requirements[0].Type);
            EXPECT_EQ(shown.RequirementQuantity, match.Requirements[0].Quantity);
            EXPECT_EQ(ToJson(shown.BingoPattern), ToJson(match.BingoPattern));
            EXPECT_EQ(ToJson(shown.BlockerPattern), ToJson(match.BlockerPattern));
        }
}

TEST(EventContent, SkipsAndReportsInvalidEvents) {
    struct Mistake {
        const char *File, *Old, *Fresh, *Message;
    };
    const Mistake mistakes[] = {
        {"race/event.json", "\"ItemDefId\": 18", "\"ItemDefId\": 77", "there is no item 77"},
        {"race/event.json", "\"Hours\": 6", "\"Hours\": 13", "Hours is 13"},
        {"race/event.json", "\"Hours\": 6", "\"Hours\": 0", "Hours is 0"},
        {"race/event.json", "{\"13\": 3}", "[13, 3]", "RoomPays: expected"},
        {"race/event.json", "{\"13\": 3}", "{\"13\": 0}", "the amount of item 13 is 0"},
        {"race/event.json", "ThresholdRank", "TresholdRank", "no member \"TresholdRank\""},
        {"race/room-4.json", "3001", "3003", "character 3003 can't be in a team"},
        {"crown/event.json", "\"Least\": 20", "\"Least\": 0", "RivalMinutes are 0 to 40"},
        {"trail/event.json", "\"Id\": 1", "\"Id\": 2", "Id is 2"},
        {"trail/room-1.json", "90", "ninety", "line 4"}};
    const EditedContent edited;
    const ServerContent content = edited.Read();
    const auto expectLeftOut = [&](const std::string& file, const char* message) {
        const LogTest log;
        EXPECT_EQ(ReadEvents(edited.Folder.Path(), content).size(), content.Events.size() - 1) << message;
        EXPECT_THAT(log.Texts, ElementsAre(testing::AllOf(HasSubstr(file), HasSubstr(message))));
    };
    for (const auto& [file, old, fresh, message] : mistakes) {
        const std::string path = std::string("events/") + file;
        edited.Replace(path.c_str(), old, fresh);
        expectLeftOut(file, message);
        edited.Replace(path.c_str(), fresh, old);
    }

    for (const std::filesystem::path& file : ListFiles(edited.Folder / "events/crown"))
        if (file.filename() != "event.json")
            std::filesystem::remove(file);
    expectLeftOut("crown/event.json", "it has 0 rooms");
}

}  // namespace bingo
