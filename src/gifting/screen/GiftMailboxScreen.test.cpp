#include "gifting/screen/GiftMailboxScreen.h"

#include <gmock/gmock.h>

#include "gifting/service/ServiceGifting.h"
#include "main/GameTest.h"
#include "platform/scene/Template.h"
#include "server/gifts/Mailboxes.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

using testing::ElementsAre;

// Gifts 1 and 2 welcome a new player. 3 is from another player, and has a gift back. 4 is that player's
// request for such a gift.
class GiftMailboxScreenTest : public GameTest {
  protected:
    GiftMailboxScreenTest() {
        Start();
        Server().Db.Run("DELETE FROM gifts WHERE id > 2");  // in case the operators send more
        const std::int64_t sender = Server().Users.Create().Id;
        Server().Users.SetDisplayName(sender, "[ff0000]Mallory");
        Mailboxes(Server()).Put(sender, {500, UserId(), false, "For you"});
        Mailboxes(Server()).Put(sender, {500, UserId(), true});
        Launch({.Progress = 0, .OpensGiftScreen = true});
        EXPECT_TRUE(WaitFor<GiftMailboxScreen>());
    }

    static BingoGiftingController& Controller() { return BingoService::Gifting->Controller; }
    Result Reopen() {
        const Result isAnswered = PlayUntil([] { return !Controller().IsWorking(); });
        PlayFor(1);
        BingoPopup::Show<GiftMailboxScreen>().InitData(Controller(), {.Meta = {{500, "{}"}}});
        return isAnswered ? WaitFor<GiftMailboxScreen>() : isAnswered;
    }
    static std::size_t RowCount() { return Top<GiftMailboxScreen>()->grid->Items().size(); }
};

TEST_F(GiftMailboxScreenTest, SendsTheQueueOnClosing) {
    EXPECT_TRUE(Shows("[ff0000]Mallory") && Shows("For you"));
    const std::int64_t before = Owned(BnItemDefId::SOFT_CURRENCY);
    ASSERT_TRUE(TapOn("Gift_1/collectButton") && Shows("Done!") && TapOn("CancelButton") && Reopen());
    EXPECT_FALSE(Controller().HasPendingCommands() || Shows("Done!"));
    EXPECT_EQ(RowCount(), 4);

    ASSERT_TRUE(TapOn("Gift_1/collectButton") && TapOn("Gift_3/collectButton"));
    EXPECT_EQ(Network.Count("/SendCollectIgnoreGifts"), 0);
    ASSERT_TRUE(TapOn("CloseButton") && Reopen());
    EXPECT_EQ(
        Network.LastRequest<SendCollectIgnoreRequest>().collectAndGiftBackRequest->giftsSentBack.at(0).meta,
        "{}");
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before + 12);
    EXPECT_EQ(RowCount(), 2);
}

TEST_F(GiftMailboxScreenTest, ConfirmAllSendsASecondGiftBack) {
    ASSERT_TRUE(TapOn("Gift_1/collectButton") && TapOn("Gift_3/collectButton") &&
                TapOn("Gift_4/collectButton") && TapOn("ConfirmAllButton") && Reopen());

    const auto batch = Network.LastRequest<SendCollectIgnoreRequest>();
    EXPECT_THAT(batch.collectGiftRequest->giftInstanceIds, ElementsAre(1, 2));
    EXPECT_THAT(batch.giftRequestsToConsume->giftInstanceIds, ElementsAre(4));
    EXPECT_EQ(batch.requestedGifts->gifts.size(), 1);
    // Gift 3 was queued twice: by its button, and by ConfirmAll.
    ASSERT_EQ(batch.collectAndGiftBackRequest->giftsSentBack.size(), 2);
    EXPECT_EQ(batch.collectAndGiftBackRequest->giftsSentBack[0].message, "Thank you!");
    EXPECT_EQ(RowCount(), 0);
    EXPECT_TRUE(Shows("No gifts are waiting."));
}

TEST_F(GiftMailboxScreenTest, GiftCardRowQueuesNothing) {
    const Template row("a test", R"(<Use Template="Parts/GiftCard" Position="0,230"/>)");
    row.Instantiate(Top<GiftMailboxScreen>()->Object());
    Step();
    ASSERT_TRUE(TapOn("GiftCard/collectButton") && Shows("Done!"));
    EXPECT_FALSE(Controller().HasPendingCommands());
}

}  // namespace
}  // namespace bingo
