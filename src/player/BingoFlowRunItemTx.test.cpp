#include "player/BingoFlowRunItemTx.h"

#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "online/records/BnCommon.h"
#include "online/records/BnStart.h"
#include "online/records/ItemTx.h"
#include "player/IBingoInventory.h"
#include "ui/FlowTools.h"

namespace bingo {

class RunItemTxTest : public GameTest {
  protected:
    static constexpr auto Delta = BnApplyItemInstanceDeltaRequest::Route::Path;
    static constexpr auto Tx = RunItemTxRequest::Route::Path;

    // Starts a copy of the flow, which is gone before the response comes.
    std::string Buy() {
        std::string outcome;
        const BingoFlowRunItemTx flow(
            BnItemTxId::ConvertWatchAdTokenDiamondsItemTx, [&](const ItemTxResponse&) { outcome += "done"; },
            [&](ApplicationCode) { outcome += "failed"; });
        Network.Log.clear();
        BingoFlowTools::Start(flow);
        Step();
        EXPECT_TRUE(flow.IsPurchaseInProgress());
        EXPECT_TRUE(PlayUntil([&] { return !flow.IsPurchaseInProgress(); }));
        return outcome;
    }
};

TEST_F(RunItemTxTest, SendsLocalChangesFirstEvenIfRefused) {
    Start();
    Network.Delay(Tx, 1);
    EXPECT_EQ(Buy(), "done");
    EXPECT_EQ(Network.Count(Delta), 0);

    BingoService::Inventory->AddQuantity(BnItemDefId::TREATS, -2);
    Network.Refuse(Delta);
    EXPECT_EQ(Buy(), "done");
    EXPECT_EQ(Network.Log.at(0).Path, Delta);
    EXPECT_EQ(Stored(BnItemDefId::TREATS), 10);

    Network.Refuse(Tx);
    EXPECT_EQ(Buy(), "failed");
}

}  // namespace bingo
