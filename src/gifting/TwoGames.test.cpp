// Two players on one server, each with their own device. They take turns, since a process holds one game.
#include <gmock/gmock.h>

#include "gifting/service/ServiceGifting.h"
#include "main/GameTest.h"
#include "server/AllServices.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

using testing::ElementsAre;

constexpr std::int64_t Diamonds = 13, Treats = 18, Blanket = 4002;

class TwoGamesTest : public GameTest {
  protected:
    void Seat(const std::string& name, int blankets) {
        Start({.Progress = 3, .Items = {{Blanket, blankets}}});
        ASSERT_TRUE(RestartAs(name));
    }

    void SwapDevices() {
        Kill();
        const ThrowAwayFolder hand;
        std::filesystem::rename(Data.Path(), hand.Path());
        std::filesystem::rename(_otherDevice.Path(), Data.Path());
        std::filesystem::rename(hand.Path(), _otherDevice.Path());
    }
    void TakeTurns() {
        SwapDevices();
        Restart();
    }

    // Returns the gift definitions of the sender's mail, negative for requests.
    std::vector<std::int64_t> MailFrom(std::int64_t senderId) {
        std::vector<std::int64_t> mail;
        for (const auto& item : BingoService::Gifting->Controller.AllGiftInfo->GiftItems.Values())
            if (item->Gift.sender_user_id == senderId)
                mail.push_back(item->Gift.isRequest ? -item->GiftDef.id : item->GiftDef.id);
        return mail;
    }
    Result AcceptAll() {
        const Result isAccepted = Play("until buttonAcceptAll ButtonMailbox\ntap buttonAcceptAll");
        return isAccepted ? Finish() : isAccepted;
    }
    Result Finish() {
        PlayFor(1);
        const Result isOver = PlayUntil([] {
            BackOut();
            return !BingoService::Gifting->IsWorking();
        });
        return isOver ? ComeToRest() : isOver;
    }

  private:
    ThrowAwayFolder _otherDevice;
};

TEST_F(TwoGamesTest, GiftsGoBothWaysAndThenEnd) {
    Seat("Deer", 0);
    const std::int64_t deer = UserId();
    ASSERT_TRUE(AcceptAll());  // the mail for a new player
    EnterScore(Server(), deer, 2, 1'000'000, MatchOutcome::Win);
    SwapDevices();
    Seat("Otter", 2);
    const std::int64_t otter = UserId();
    ASSERT_TRUE(AcceptAll());

    ASSERT_TRUE(OpenRoom(2) && TapOn("Item_001/buttonGift") && ComeToRest());
    ServiceGifting& gifting = *BingoService::Gifting;
    gifting.QueueSendDiamondGift({deer}, true);
    gifting.Controller.ExecutePendingCommands();
    gifting.QueueSendGiftFromInventory({deer}, Blanket, false);
    gifting.Controller.ExecuteBatchSendFromInventory(nullptr);
    ASSERT_TRUE(PlayUntil([&] { return Owned(Blanket) == 1; }));

    TakeTurns();
    ASSERT_THAT(MailFrom(otter), ElementsAre(500, -600, Blanket));
    std::int64_t diamonds = Owned(Diamonds);
    ASSERT_TRUE(AcceptAll());
    EXPECT_EQ(Owned(Diamonds), diamonds + 2);
    EXPECT_EQ(Owned(Blanket), 1);

    TakeTurns();
    ASSERT_THAT(MailFrom(deer), ElementsAre(501, 600));
    diamonds = Owned(Diamonds);
    const std::int64_t treats = Owned(Treats);
    ASSERT_TRUE(AcceptAll());
    EXPECT_EQ(Owned(Diamonds), diamonds + 2);
    EXPECT_EQ(Owned(Treats), treats + 1);
    EXPECT_EQ(Owned(Blanket), 1);

    TakeTurns();
    EXPECT_THAT(MailFrom(otter), ElementsAre());
}

}  // namespace
}  // namespace bingo
