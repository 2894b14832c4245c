#include "online/records/BnBankedReward.h"
#include "online/records/BnBatch.h"
#include "online/request/KeptCalls.h"
#include "server/ServerTest.h"
#include "server/events/EventsTest.h"

namespace bingo {

using namespace ShippedItems;

// Tests the bank and the bonus bingos, which both need a match.
class ServerMatchRewards : public ServerTest {
  protected:
    BnMatchStartResponse Start(int cardNumber) {
        return Ask(BnMatchStartRequest{.RoomId = 1, .CardNumber = cardNumber});
    }
    static BnBatchMatchReportRequest ReportOf(const BnMatchStartResponse& match, std::int64_t score = 0) {
        const BnRequirementDto& asked = match.Tuning->Requirements[0];
        const BnMatchReportDto report{.Score = score, .Requirements = {{asked.Type, asked.Quantity, true}}};
        const BnBankedRewardAddFromMatchRequest lie{.CardNumber = 400, .BonusBingoCount = 9};
        return {.MatchReportRequest = std::make_shared<BnMatchReportRequest>(
                    BnMatchReportRequest{match.Meta->MatchId, std::make_shared<BnMatchReportDto>(report)}),
                .BankedRewardAddFromMatchRequest = std::make_shared<BnBankedRewardAddFromMatchRequest>(lie)};
    }
    std::int64_t InBank() { return Ask(BnBankedRewardSyncRequest()).Items.at(0).Instance->Quantity; }
    Text Claim() { return Ask(BnBankedRewardClaimRequest()).Result; }
    BnMatchPurchaseBonusBingoResponse Buy(std::int64_t offerId) {
        return Ask(BnMatchPurchaseBonusBingoRequest{offerId});
    }
};

TEST_F(ServerMatchRewards, EachStoryMatchFillsTheBankOnce) {
    Content->Tables.Bank.ForEachCard = 15;
    const BnBatchMatchReportRequest report = ReportOf(Start(2));
    Ask(report);
    EXPECT_THROW(Ask(report), Refusal);
    Start(2);
    Ask(BnBatchMatchReportRequest{.BankedRewardAddFromMatchRequest = report.BankedRewardAddFromMatchRequest});
    EXPECT_EQ(InBank(), 90);

    for (const int added : {60, 60, 60, 30, 0}) {
        const auto response = Ask(ReportOf(Start(4))).BankedRewardAddResponse;
        EXPECT_EQ(response->Result, "SUCCESS");
        EXPECT_EQ(response->ItemsAdded.at(0).Quantity, added);
    }
    EXPECT_EQ(InBank(), 300);
}

TEST_F(ServerMatchRewards, ATokenPaysTheWholeBank) {
    Ask(ReportOf(Start(4)));
    const int before = Owned(Diamonds);
    EXPECT_EQ(Claim(), "FAILED_INSUFFICIENT_FUNDS");
    Server.Items.SetQuantity(Player.Id, BnItemDefId::TokenBankedReward, 2);
    EXPECT_EQ(Claim(), "SUCCESS");
    EXPECT_EQ(Owned(Diamonds), before + 80);
    EXPECT_EQ(InBank(), 60);

    Content->Tables.Bank.StartQuantity = 0;
    EXPECT_EQ(Claim(), "FAILED_NO_ITEMS");
    EXPECT_EQ(Owned(BnItemDefId::TokenBankedReward), 1);
}

TEST_F(ServerMatchRewards, RefundsUndeliveredBingosAfterADefeat) {
    const BnMatchStartResponse match = Start(2);
    Server.Items.SetQuantity(Player.Id, Diamonds, 100);
    Player.CallName = "lost";
    Buy(1);
    Ask(ReportOf(match));
    EXPECT_LT(Owned(Diamonds), 100);
    for (int times = 0; times < 2; ++times) {
        Ask(TakeBackRequest{"lost"});
        EXPECT_EQ(Owned(Diamonds), 100);
    }
}

TEST_F(ServerMatchRewards, SellsOnlyWhatAnOpenMatchOffers) {
    EXPECT_EQ(Buy(1).Result, "FAILURE_INVALID");
    const BnMatchStartResponse match = Start(2);
    Server.Items.SetQuantity(Player.Id, Diamonds, 23);
    EXPECT_EQ(Buy(3).Result, "FAILURE_INVALID");
    EXPECT_EQ(Buy(1).Result, "SUCCESS");
    const BnMatchPurchaseBonusBingoResponse tooDear = Buy(2);
    EXPECT_EQ(tooDear.Result, "FAILURE_TRANSACTION");
    EXPECT_EQ(tooDear.TxOutput->txInstanceOutputs.at(0).result, ItemTxResult::Failure_RequirementsNotMet);
    EXPECT_EQ(Owned(Diamonds), 14);

    Server.Items.SetQuantity(Player.Id, Diamonds, 15);
    EXPECT_EQ(Buy(2).Result, "SUCCESS");
    const std::int64_t fullCards = 2 * (25 * 50 + 13 * 500 * 3 * 5);
    EXPECT_NO_THROW(Ask(ReportOf(match, fullCards))) << "however many bingos there were to call";
    EXPECT_EQ(Buy(1).Result, "FAILURE_INVALID");
    Server.Items.SetQuantity(Player.Id, Diamonds, 20);
    Start(2);
    EXPECT_EQ(Buy(1).Result, "SUCCESS");
}

TEST_F(ServerMatchRewards, TwoOpenMatchesBothSellBingos) {
    for (const int first : {0, 1}) {
        const BnMatchStartResponse matches[] = {Start(1), Start(1)};
        Server.Items.SetQuantity(Player.Id, Diamonds, 100);
        for (const std::int64_t offerId : {1, 1, 2})
            EXPECT_EQ(Buy(offerId).Result, "SUCCESS");
        Ask(ReportOf(matches[first]));
        EXPECT_EQ(Buy(2).Result, "SUCCESS");
        EXPECT_EQ(Owned(Diamonds), 100 - 2 * 9 - 2 * 15);
        Ask(ReportOf(matches[1 - first]));
        EXPECT_EQ(Buy(1).Result, "FAILURE_INVALID");
    }
}

TEST_F(ServerMatchRewards, EventMatchesSellBingosButFillNoBank) {
    Server.Db.Transact([&] { WinRoomsUpTo(Server, Player.Id, 7); });
    const EventPlayer player{Server, Player};
    const std::int64_t eventId = player.Current().EventId;
    player.Join(eventId);
    const BnEventMatchStartNextResponse match = player.Start(eventId);
    Player.CallName = "bought";
    EXPECT_EQ(Buy(match.Tuning->BnBonusBingos.at(0).Id).Result, "SUCCESS");
    player.Report(match, 1);
    EXPECT_EQ(InBank(), 60);

    const int before = Owned(Diamonds);
    Ask(TakeBackRequest{"bought"});
    EXPECT_EQ(Owned(Diamonds), before) << "no refund after a win";
}

}  // namespace bingo
