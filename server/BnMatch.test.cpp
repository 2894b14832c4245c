#include <set>

#include "foundation/saving/ThrowAwayFolder.h"
#include "online/records/BnBatch.h"
#include "online/records/BnEvent.h"
#include "online/records/BnStart.h"
#include "online/records/Leaderboard.h"
#include "online/request/KeptCalls.h"
#include "server/ContentTest.h"
#include "server/ItemKinds.h"
#include "server/MatchRules.h"
#include "server/ServerTest.h"

namespace bingo {

using namespace ShippedItems;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class BnMatchTest : public ServerTest {
  protected:
    using ServerTest::ServerTest;

    BnMatchStartResponse Start(std::int64_t roomId, List<std::int64_t> team = {}, int cardNumber = 2) {
        return Ask(BnMatchStartRequest{.RoomId = roomId, .CardNumber = cardNumber, .CharacterIds = team});
    }
    static BnMatchReportRequest ReportOf(const BnMatchStartResponse& match, int stars, bool isMet = true) {
        const BnRequirementDto& asked = match.Tuning->Requirements[0];
        const BnMatchReportDto report{.Score = stars > 0 ? match.Tuning->StarThresholds[stars - 1] : 10,
                                      .Requirements = {{asked.Type, asked.Quantity, isMet}}};
        return {match.Meta->MatchId, std::make_shared<BnMatchReportDto>(report)};
    }
    BnMatchReportResponse Play(std::int64_t roomId, int stars, bool isMet = true) {
        return Ask(ReportOf(Start(roomId), stars, isMet));
    }
    void Rescue(std::int64_t characterId) { Server.Items.Change(Player.Id, {{characterId, 1, 1}}); }

    std::optional<ApplicationCode> RefusalOf(const auto& request) {
        try {
            Ask(request);
            return std::nullopt;
        } catch (const Refusal& refusal) {
            return refusal.Code;
        }
    }
    static std::vector<std::int64_t> Changed(const TxOutput& output) {
        std::vector<std::int64_t> ids;
        for (const ItemInstanceDto& item : output->txInstanceOutputs.at(0).itemsChanged)
            ids.push_back(item.itemDef_id);
        return ids;
    }
};

TEST_F(BnMatchTest, ChargesForAndDealsEachMatch) {
    std::set<std::int64_t> ids, seeds;
    for (const int cardNumber : {1, 2, 4}) {
        const int before = Owned(Diamonds);
        const BnMatchStartResponse match = Start(1, {}, cardNumber);
        ASSERT_EQ(match.Result, "SUCCESS");
        EXPECT_EQ(before - Owned(Diamonds), 2 * cardNumber)
            << "the unreported match before it isn't refunded";
        EXPECT_THAT(Changed(match.TxOutputCost), ElementsAre(Diamonds));
        EXPECT_EQ(match.Meta->CardNumber, cardNumber);
        EXPECT_EQ(match.Meta->ChapterId, 1);
        EXPECT_EQ(match.Tuning->BnBonusBingos.size(), 2u);
        ids.insert(match.Meta->MatchId);
        seeds.insert(match.Meta->GameSeed1);
    }
    EXPECT_EQ(ids.size(), 3u);
    EXPECT_EQ(seeds.size(), 3u);
}

TEST_F(BnMatchTest, RefundsUnreportedMatchesOnce) {
    Server.Items.SetQuantity(Player.Id, Diamonds, 100);
    const auto start = [&](const char* name, int cardNumber) {
        Player.CallName = name;
        return Start(1, {}, cardNumber);
    };
    start("left", 1);
    start("lost", 2);
    Ask(ReportOf(start("played", 4), 0));
    const BnMatchStartResponse denied = start("denied", 4);

    Server.Ask(TakeBackRequest{"left"}, NewPlayer());
    for (const char* name : {"lost", "lost", "played", "unknown", ""})
        Ask(TakeBackRequest{name});
    EXPECT_EQ(Owned(Diamonds), 100 - 2 - 8 - 8);

    Ask(TakeBackRequest{"denied"});
    EXPECT_EQ(Owned(Diamonds), 100 - 2 - 8);
    EXPECT_THROW(Server.Calls.FindResponse(Player.Id, "denied"), Refusal) << "it may still arrive";
    EXPECT_EQ(RefusalOf(ReportOf(denied, 3)), ApplicationCode::MatchesInvalidMatch);
}

TEST_F(BnMatchTest, RefundsBingosUnlessTheMatchIsWon) {
    const auto gain = [&](const auto& request, const char* name = "") {
        const int before = Owned(Diamonds);
        Player.CallName = name;
        Ask(request);
        return Owned(Diamonds) - before;
    };
    const BnMatchPurchaseBonusBingoRequest purchase{1};
    for (const auto& [stars, paidBack] : {std::pair(0, 9), std::pair(1, 0)}) {
        const BnMatchReportRequest report = ReportOf(Start(1), stars);
        EXPECT_EQ(gain(purchase, "lost"), -9);
        EXPECT_EQ(gain(TakeBackRequest{"lost"}), 9);
        EXPECT_EQ(gain(purchase, "bought"), -9);
        Ask(report);
        EXPECT_EQ(gain(TakeBackRequest{"bought"}), paidBack);
    }
}

TEST_F(BnMatchTest, RefusedStartsChangeNothing) {
    const BnMatchStartResponse open = Start(1);
    Server.Items.SetQuantity(Player.Id, Diamonds, 7);
    Server.Items.SetQuantity(Player.Id, BnItemDefId::TeamSlot, 2);
    Server.Items.SetQuantity(Player.Id, Badger, 1);
    for (const std::int64_t characterId : {Panda, Mouse, Frog, Rabbit})
        Rescue(characterId);

    const std::pair<BnMatchStartRequest, const char*> cases[] = {
        {{2, "", 2}, "FAILURE_UNKNOWN"},  // locked
        {{0, "", 2}, "FAILURE_UNKNOWN"},
        {{INT64_MIN, "", 2}, "FAILURE_UNKNOWN"},
        {{1, "", 3}, "FAILURE_UNKNOWN"},
        {{1, "", 2, {Badger}}, "FAILURE_INVALID_POWERPLAY"},    // only found
        {{1, "", 2, {Hedgehog}}, "FAILURE_INVALID_POWERPLAY"},  // lost
        {{1, "", 2, {Frog}}, "FAILURE_INVALID_POWERPLAY"},      // passive
        {{1, "", 2, {Diamonds}}, "FAILURE_INVALID_POWERPLAY"},
        {{1, "", 2, {Panda, Panda}}, "FAILURE_INVALID_POWERPLAY"},
        {{1, "", 2, {Panda, Mouse, Rabbit}}, "FAILURE_INVALID_POWERPLAY"},
        {{1, "'; DROP TABLE items; --", 4}, "FAILURE_CANNOT_AFFORD"},
    };
    for (const auto& [request, result] : cases)
        EXPECT_EQ(Ask(request).Result, result) << ToJson(request);
    EXPECT_EQ(Owned(Diamonds), 7);
    EXPECT_EQ(Ask(ReportOf(open, 1)).Report->Outcome, MatchOutcome::Win);
}

TEST_F(BnMatchTest, RefusesStartsWithOutdatedProgress) {
    Player.Progress = "0";
    EXPECT_EQ(Start(1).Result, "SUCCESS");
    WinRoomsUpTo(Server, Player.Id, 1);
    const int before = Owned(Diamonds);
    EXPECT_EQ(Start(1).Result, "FAILURE_UNKNOWN");
    EXPECT_EQ(Owned(Diamonds), before);
    Player.Progress = "";
    EXPECT_EQ(Start(1).Result, "SUCCESS") << "played again";
}

TEST_F(BnMatchTest, TheMeterHasTheTeamThenLentPowerPlays) {
    WinRoomsUpTo(Server, Player.Id, 4);
    Rescue(Mouse);
    const auto getMeter = [&](std::int64_t roomId, List<std::int64_t> team) {
        const BnPowerPlayMeterDto meter = *Start(roomId, team).Tuning->PowerPlayMeter;
        return fmt::format("{} of {}", ToJson(meter.PowerPlayIds), meter.UnlockedSlotCount);
    };
    EXPECT_EQ(getMeter(1, {Mouse}), "[4] of 1");
    EXPECT_EQ(getMeter(1, {}), "[1] of 1");
    EXPECT_EQ(getMeter(2, {Panda}), "[1,2] of 2");
    EXPECT_EQ(getMeter(5, {Panda}), "[1,4,5] of 3");
    Server.Items.SetQuantity(Player.Id, BnItemDefId::TeamSlot, 3);
    EXPECT_EQ(getMeter(1, {Mouse, Panda}), "[4,1] of 3");
}

TEST_F(BnMatchTest, TheFirstWinRescuesThePanda) {
    const BnMatchReportResponse won = Play(1, 2);
    EXPECT_EQ(won.Report->Outcome, MatchOutcome::Win);
    EXPECT_EQ(won.Report->StarEarned, 2);
    EXPECT_EQ(won.User->level, 1);
    EXPECT_THAT(Changed(won.TxOutputStar), ElementsAre(StarsOf(1)));
    EXPECT_THAT(Changed(won.TxOutputReward),
                UnorderedElementsAre(Diamonds, Treats, Panda, BambooShoot, PaperKite));
    EXPECT_TRUE(Succeeded(won.TxOutputRescue));
    EXPECT_EQ(Owned(BambooShoot), 1) << "its items stay";
    EXPECT_EQ(Owned(Diamonds), 240 - 4 + 8 + 20);
    EXPECT_EQ(Owned(StarsOf(1)), 2);
    EXPECT_EQ(Start(2, {Panda}).Result, "SUCCESS");
    EXPECT_FALSE(Play(1, 1).TxOutputRescue);
}

TEST_F(BnMatchTest, LaterWinsPayLessAndKeepTheBest) {
    WinRoomsUpTo(Server, Player.Id, 2);
    Server.Items.SetQuantity(Player.Id, Badger, 1);  // already won at the wheel
    const BnMatchReportResponse first = Play(3, 2);
    EXPECT_THAT(Changed(first.TxOutputReward),
                UnorderedElementsAre(Diamonds, Treats, Blanket, BnItemDefId::AccessProfile));
    EXPECT_EQ(first.ScorePrevious, 0);

    const int diamonds = Owned(Diamonds);
    const BnMatchReportResponse worse = Play(3, 1);
    EXPECT_THAT(Changed(worse.TxOutputReward), UnorderedElementsAre(Diamonds, Blanket));
    EXPECT_EQ(Owned(Diamonds), diamonds - 6 + 2);
    EXPECT_EQ(worse.Report->StarStart, 2);
    EXPECT_EQ(Owned(StarsOf(3)), 2);

    EXPECT_EQ(Play(3, 3).ScorePrevious, first.Report->Score);
    EXPECT_EQ(Owned(StarsOf(3)), 3);
    EXPECT_EQ(Play(1, 1).User->level, 3);
}

TEST_F(BnMatchTest, WinsNeedTheObjectiveAndAStar) {
    int played = 0;
    for (const auto& [stars, isMet] : {std::pair(3, false), std::pair(0, true)}) {
        const BnMatchReportRequest request = ReportOf(Start(1), stars, isMet);
        request.Report->Outcome = MatchOutcome::Win;
        request.Report->StarStart = request.Report->StarEarned = 9;
        const BnMatchReportResponse lost = Ask(request);
        EXPECT_EQ(lost.Report->Outcome, MatchOutcome::Lose);
        EXPECT_EQ(lost.Report->StarStart, 0);
        EXPECT_EQ(lost.Report->StarEarned, stars);
        EXPECT_EQ(lost.ScorePrevious, 0);
        EXPECT_EQ(lost.User->level, 0);
        EXPECT_EQ(lost.User->gamesPlayed, ++played);
        EXPECT_FALSE(lost.TxOutputStar || lost.TxOutputReward || lost.TxOutputRescue);
    }
}

TEST_F(BnMatchTest, AcceptsOneReportPerOpenMatch) {
    const BnMatchReportRequest otherPlayersReport = ReportOf(Start(1), 1);
    Player = NewPlayer();
    EXPECT_EQ(RefusalOf(otherPlayersReport), ApplicationCode::MatchesInvalidMatch);
    Server.Items.SetQuantity(Player.Id, Diamonds, 1000);
    const BnMatchReportRequest dropped = ReportOf(Start(1), 1), late = ReportOf(Start(1), 1);
    for (int i = 0; i < MaxOpenMatches - 1; ++i)
        Start(1);
    EXPECT_EQ(RefusalOf(otherPlayersReport), ApplicationCode::MatchesInvalidMatch);
    EXPECT_EQ(RefusalOf(dropped), ApplicationCode::MatchesInvalidMatch);
    EXPECT_EQ(RefusalOf(late), std::nullopt);
    EXPECT_EQ(RefusalOf(late), ApplicationCode::MatchesInvalidMatch);
}

TEST_F(BnMatchTest, ImpossibleReportsRefuseTheWholeBatch) {
    const BnMatchStartResponse match = Start(1);
    const auto getBatch = [&](void (*spoil)(BnMatchReportRequest&)) {
        const auto deltas = std::make_shared<BnApplyItemInstanceDeltaRequest>();
        deltas->Deltas.push_back({.ItemDefId = Treats, .Quantity = 3});
        const auto report = std::make_shared<BnMatchReportRequest>(ReportOf(match, 1));
        spoil(*report);
        return BnBatchMatchReportRequest{deltas, report};
    };
    for (const auto spoil : std::initializer_list<void (*)(BnMatchReportRequest&)>{
             [](auto& request) { request.Report = nullptr; },
             [](auto& request) { request.Report->Score = -1; },
             [](auto& request) { request.Report->Score = 1'000'000; },
             [](auto& request) { request.Report->Requirements.clear(); },
             [](auto& request) { request.Report->Requirements[0].Quantity = 0; },
             [](auto& request) { request.Report->Requirements[0].Type = "Bingo' OR '1"; }})
        EXPECT_EQ(RefusalOf(getBatch(spoil)), ApplicationCode::MatchesInvalidReport);
    EXPECT_EQ(Owned(Treats), 12);

    const BnBatchMatchReportResponse response = Ask(getBatch([](BnMatchReportRequest&) {}));
    EXPECT_TRUE(response.ApplyItemInstanceDeltaResponse);
    EXPECT_EQ(response.MatchReportResponse->MatchId, match.Meta->MatchId);
    EXPECT_EQ(Owned(Treats), 12 + 3 + 1);
}

TEST_F(BnMatchTest, BatchesRefreshNewsEventsAndStatistics) {
    const auto expectAll = [&](auto batch) {
        batch.NewsfeedSyncRequest = std::make_shared<BnNewsfeedSyncRequest>();
        batch.EventSyncRequest = std::make_shared<BnEventSyncRequest>();
        batch.SocialPlatformStatUpdateRequest = std::make_shared<BnSocialPlatformStatUpdateRequest>();
        const auto response = Ask(batch);
        EXPECT_TRUE(response.NewsfeedSyncResponse);
        EXPECT_TRUE(response.EventSyncResponse);
        EXPECT_TRUE(response.SocialPlatformStatUpdateResponse);
    };
    expectAll(BnBatchMatchReportRequest());
    expectAll(BnBatchEventMatchReportRequest());
}

TEST_F(BnMatchTest, EachMatchRenewsTheAllowanceForFinds) {
    WinRoomsUpTo(Server, Player.Id, 1);
    FindTreats(1000);
    EXPECT_EQ(FindTreats(1), 0);
    Play(2, 0);
    EXPECT_EQ(FindTreats(1), 1);
}

TEST_F(BnMatchTest, SendsAndChargesChangedPrices) {
    const EditedContent edited;
    edited.Replace("tuning/room-1.json", "\"Price\": 4", "\"Price\": 30");
    const BnStaticDataRequest request{.Version = Content->StaticData->version};
    EXPECT_FALSE(Ask(request).StaticData);

    *Content = edited.Read();
    EXPECT_EQ(Ask(request).StaticData->bnRoomCost.at(1).txProgram, "DEBIT(13,30)");
    Start(1);
    EXPECT_EQ(Owned(Diamonds), 210);
}

TEST_F(BnMatchTest, RoomsOpenInOrderAndPayFullyOnce) {
    Server.Items.SetQuantity(Player.Id, Diamonds, 10'000);
    for (const ServerRoom& room : Content->Rooms) {
        SCOPED_TRACE(room.Id);
        EXPECT_EQ(Start(room.Id + 1).Result, "FAILURE_UNKNOWN");
        EXPECT_EQ(Play(room.Id, 0).User->level, room.Id - 1);

        std::vector<std::int64_t> first, again;
        for (const auto& prize : room.FirstWin) {
            first.push_back(prize.Key());
            if (prize.Key() == Diamonds || IsCollectionItem(prize.Key()))
                again.push_back(prize.Key());
        }
        EXPECT_THAT(Changed(Play(room.Id, 2).TxOutputReward), testing::UnorderedElementsAreArray(first));
        const BnMatchReportResponse later = Play(room.Id, 1);
        EXPECT_THAT(Changed(later.TxOutputReward), testing::UnorderedElementsAreArray(again));
        EXPECT_EQ(later.User->level, room.Id);
        EXPECT_EQ(Owned(StarsOf(room.Id)), 2);
    }
}

struct BnMatchInAFile : ThrowAwayFolder, BnMatchTest {
    BnMatchInAFile() : BnMatchTest({.File = Path() / "server.db"}) {}
};

TEST_F(BnMatchInAFile, AnUpdateKeepsOpenMatchesAndBestScores) {
    WinRoomsUpTo(Server, Player.Id, 1);
    const BnMatchStartResponse match = Start(1);
    // Turns the file into one of an older version: with one match per player, and without leaderboards.
    Server.Db.DefineTables("older", {R"(
        ALTER TABLE openMatches RENAME TO matches;
        DROP INDEX openMatchesOfUser;
        CREATE TABLE openMatches (id INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER UNIQUE, meta TEXT,
                                  tuning TEXT);
        INSERT INTO openMatches SELECT * FROM matches;
        DROP TABLE matches;
        DROP TABLE boards;
        UPDATE versions SET steps = 1 WHERE service = 'openMatches';
        DELETE FROM versions WHERE service = 'leaderboards')"});
    Server.Db.Run("DELETE FROM versions WHERE service = 'older'");

    Services updated("test-secret", Time, {.File = Path() / "server.db"});
    AddAllServices(updated);
    const GetLeaderboardsByMapRequest board{.mapName = "1", .userIds = {ToText(Player.Id)}};
    EXPECT_EQ(updated.Ask(board, Player).leaderboards.at(0).entries.size(), 1u);
    EXPECT_EQ(updated.Ask(ReportOf(match, 1), Player).Report->Outcome, MatchOutcome::Win);
}

struct BnMatchWithProgress : BnMatchTest {
    BnMatchWithProgress() : BnMatchTest({.Progress = 5}) {}
};

TEST_F(BnMatchWithProgress, NewAccountsHaveTheRewardsOfWonRooms) {
    EXPECT_EQ(Server.Users.GetRecord(Player.Id).level, 5);
    for (const std::int64_t item :
         {Panda, Badger, BambooShoot, PaperKite, Blanket, Lamp, BnItemDefId::AccessChallenges,
          BnItemDefId::AccessProfile, StarsOf(1), StarsOf(5)})
        EXPECT_EQ(Owned(item), 1) << item;
    EXPECT_EQ(Owned(BnItemDefId::TeamSlot), 2);
    EXPECT_EQ(Start(5, {Panda}).Result, "SUCCESS");
}

struct BnMatchWithSeed : BnMatchTest {
    BnMatchWithSeed() : BnMatchTest({.MatchSeed = 7}) {}
};

TEST_F(BnMatchWithSeed, ClaimedFindsNeverPayForAMatch) {
    const auto play = [&](std::int64_t roomId, int cardNumber) {
        Server.Items.SetQuantity(Player.Id, Diamonds, 1000);
        const auto report =
            std::make_shared<BnMatchReportRequest>(ReportOf(Start(roomId, {}, cardNumber), 0));
        const auto claim = std::make_shared<BnApplyItemInstanceDeltaRequest>();
        claim->Deltas.push_back({.ItemDefId = Diamonds, .Quantity = 1000});
        Ask(BnBatchMatchReportRequest{claim, report});
        return Owned(Diamonds);
    };
    for (const ServerRoom& room : Content->Rooms)
        for (const int cardNumber : ServerRoom::CardNumbers) {
            play(room.Id, cardNumber);  // uses up the allowance
            EXPECT_LT(play(room.Id, cardNumber), 1000) << room.Id;
        }
}

TEST_F(BnMatchWithSeed, OpensAllRoomsWithFixedSeeds) {
    const BnMatchMetaDto meta = *Start(5).Meta;
    EXPECT_THAT((std::array{meta.CardSeed1, meta.CardSeed2, meta.GameSeed1, meta.GameSeed2}),
                ElementsAre(7, 1007, 2007, 3007));
    EXPECT_EQ(Start(21).Meta->ChapterId, 2);
}

}  // namespace bingo
