#include "online/records/BnStart.h"
#include "server/MatchRules.h"
#include "server/ServerTest.h"

namespace bingo {

using namespace ShippedItems;

class ItemTxTest : public ServerTest {
  protected:
    // The items of a response, with their new quantities.
    using Counts = std::map<std::int64_t, int>;
    Counts Report(List<BnItemInstanceDeltaDto> deltas) {
        const BnApplyItemInstanceDeltaResponse response = Ask(BnApplyItemInstanceDeltaRequest{deltas});
        EXPECT_EQ(response.Result, "Success");
        Counts counts;
        for (const ItemInstanceDto& item : response.TxOutput->txInstanceOutputs.at(0).itemsChanged)
            counts[item.itemDef_id] = item.quantity;
        return counts;
    }
};

TEST_F(ItemTxTest, RunsOnlyClientTransactions) {
    using enum ItemTxResult;
    Server.Items.SetQuantity(Player.Id, BnItemDefId::TokenAdWatch, 3);
    // 700 gives the token of a watched advert, 701 trades it for diamonds, and 7101 pays a day of the streak.
    const int version = Content->FindTransaction(701)->version;
    const std::tuple<const char*, int, int, ItemTxResult> cases[] = {
        {"7101", -1, 1, Failure_NotAuthorized},
        {"700", -1, 1, Failure_NotAuthorized},
        {"999999", -1, 1, Failure_ItemTxNotFound},
        {"701' OR '1'='1", -1, 1, Failure_ItemTxNotFound},
        {nullptr, -1, 1, Failure_ItemTxNotFound},
        {"701", version + 1, 1, Failure_IncorrectVersion},
        {"701", -1, 0, Failure_Unknown},
        {"701", -1, -1, Failure_Unknown},
        {"701", -1, INT32_MAX, Failure_Unknown},
        {"701", -1, 4, Failure_RequirementsNotMet},
        {"701", version, 1, Success},
        {"701", -1, 2, Success}};
    for (const auto& [id, itsVersion, runs, result] : cases) {
        const RunItemTxRequest request{.id = id, .version = itsVersion, .runCount = runs};
        EXPECT_EQ(Ask(request).txOutput->txInstanceOutputs.at(0).result, result) << ToJson(request);
    }
    EXPECT_EQ(Owned(Diamonds), 240 + 3 * 10);
}

TEST_F(ItemTxTest, LimitsGainsBetweenReports) {
    const int most = Content->Tables.ReportableGains[Diamonds];
    EXPECT_EQ(Report({{Diamonds, 10}, {Badger, 1}, {123456, 1}}), (Counts{{Diamonds, 250}, {Badger, 0}}));
    EXPECT_EQ(Report({{Diamonds, INT64_MAX}, {Diamonds, INT64_MAX}}), (Counts{{Diamonds, 240 + most}}));
    EXPECT_EQ(Report({{Diamonds, 1}}), (Counts{{Diamonds, 240 + most}}));
    // On each card, 6 diamonds on 1 square in 50, and bags of 2 with every fifth of 10 balls.
    const BnMatchTuningDto tuning{
        .BallNumber = 10, .BonusBall = {{4, 0, 0}, {1, 15, 2}}, .BonusCard = {{49, 0, 0}, {1, 13, 6}}};
    RenewAllowance(Server, Player.Id, {{.CardNumber = 2}, tuning});
    EXPECT_EQ(Report({{Diamonds, 100}}), (Counts{{Diamonds, 240 + 2 * (3 + 4) + most}}));
}

TEST_F(ItemTxTest, AcceptsLossesButKeepsRewardMarks) {
    const auto mark = BnItemDefId::Rewarded_Like_Facebook;
    ASSERT_TRUE(Succeeded(Server.Items.Run(Player.Id, BnItemTxId::RewardLikeFacebook)));
    EXPECT_EQ(Report({{Treats, -2}, {Diamonds, INT64_MIN}, {mark, -1}}),
              (Counts{{Treats, 10}, {Diamonds, 0}, {mark, 1}}));
}

}  // namespace bingo
