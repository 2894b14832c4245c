#include "online/records/BnBatch.h"
#include "online/records/BnStart.h"
#include "powerplay/PowerPlayTest.h"
#include "server/ServerTest.h"
#include "tools/tuning/SimulatedPlayer.h"

namespace bingo {

using namespace ShippedItems;

// A good player with all characters plays the server's matches.
class HonestMatches : public ServerTest {
  protected:
    HonestMatches() : ServerTest({.Progress = INT32_MAX, .Seed = 1}) {
        AddStoredPowerPlays(Match);
        for (const BnSettingDto& setting : Content->StaticData->bnSetting)
            Match.Config.Config[setting.name] = setting.value;
        for (const BnPowerPlayDto& powerPlay : Content->StaticData->bnPowerPlay)
            Server.Items.Change(Player.Id, {{powerPlay.characterId, 1, 1}});
        Server.Items.SetQuantity(Player.Id, BnItemDefId::TeamSlot, 3);
        Server.Items.SetQuantity(Player.Id, Diamonds, 100'000);
        Server.Items.SetQuantity(Player.Id, Treats, 100'000);
        Match.Inventory.Quantities[Treats] = 100'000;
        Person.FiresPowerPlays = true;
    }

    void PlayAndReport(const BnMatchStartRequest& request) {
        SCOPED_TRACE(ToJson(request));
        const BnMatchStartResponse start = Ask(request);
        ASSERT_EQ(start.Result, "SUCCESS");
        auto before = Match.Inventory.Quantities;
        const PlayedMatch played = Person.Play(start.Meta, start.Tuning);

        const auto deltas = std::make_shared<BnApplyItemInstanceDeltaRequest>();
        std::map<std::int64_t, std::int64_t> expected, booked;
        for (const auto& [item, quantity] : Match.Inventory.Quantities) {
            deltas->Deltas.push_back({item, quantity - before[item]});
            expected[item] = Owned(item) + quantity - before[item];
        }
        const BnRequirementDto& asked = start.Tuning->Requirements[0];
        const auto report = std::make_shared<BnMatchReportDto>(BnMatchReportDto{
            .Score = played.Score, .Requirements = {{asked.Type, asked.Quantity, played.IsWon}}});
        const BnBatchMatchReportResponse response = Ask(BnBatchMatchReportRequest{
            deltas, std::make_shared<BnMatchReportRequest>(start.Meta->MatchId, report)});

        for (const auto& item :
             response.ApplyItemInstanceDeltaResponse->TxOutput->txInstanceOutputs[0].itemsChanged)
            booked[item.itemDef_id] = item.quantity;
        EXPECT_EQ(booked, expected);
        EXPECT_EQ(response.MatchReportResponse->Report->StarEarned, played.Stars);
        EXPECT_EQ(response.MatchReportResponse->Report->Outcome == MatchOutcome::Win, played.IsWon);
    }

    // Returns the value in diamonds: a treat costs up to three in the store, and a spin is worth about seven.
    int GetWealth() { return Owned(Diamonds) + 3 * Owned(Treats) + 7 * Owned(BnItemDefId::SPIN); }

    TestMatch Match;
    SystemRandom Random{1};
    SimulatedPlayer Person{Match.Time, *Match, PlayerSkill::Attentive, Random};
};

TEST_F(HonestMatches, AreNeverRefusedOrCut) {
    const List<std::int64_t> teams[] = {{Panda, Hedgehog, Squirrel}, {Badger, Mouse, Rabbit}};
    for (const ServerRoom& room : Content->Rooms) {
        PlayAndReport({room.Id, "", 4, teams[0]});  // the team with the most bonuses and points
        PlayAndReport({room.Id, "", room.Id % 2 == 0 ? 2 : 1, teams[room.Id / 2 % 2]});
    }
    EXPECT_LT(Match.Inventory.Quantities[Treats], 100'000) << "no power play was fired";
}

// Plays on one card, which costs least, while a win pays the same on any number of cards.
TEST_F(HonestMatches, CannotEarnDiamondsInWonRooms) {
    Person.FiresPowerPlays = false;
    int before = GetWealth();
    for (const ServerRoom& room : Content->Rooms) {
        EXPECT_LE(room.LaterWin.At(Diamonds), -room.Costs.at(1).at(0).outChangeQuantity) << room.Id;
        for (int i = 0; i < 10; ++i)
            PlayAndReport({room.Id, "", 1});
        if (room.Id % 10 == 0)  // ten rooms are enough to outweigh chance
            EXPECT_LT(GetWealth(), std::exchange(before, GetWealth())) << "up to room " << room.Id;
    }
}

}  // namespace bingo
