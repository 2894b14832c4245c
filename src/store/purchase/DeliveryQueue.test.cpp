#include "store/purchase/DeliveryQueue.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "online/request/TamperProofing.h"
#include "platform/system/CredentialStore.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DeliveryQueueTest : public testing::Test {
  protected:
    void StartAs(const char* userId) {
        Queue.emplace(Receipts, Signer);
        Queue->Open(userId, [this](const Transaction& transaction) {
            Delivered.push_back(transaction.sequence);
            Handle(transaction);
        });
    }
    void Add(std::uint32_t sequence) {
        Queue->HandleOnPurchaseCallback({.sequence = sequence, .numberOfTimesIssued = 0});
    }

    LogTest Logged;
    CredentialStore Receipts;
    TamperProofing Signer{"secret"};
    std::optional<DeliveryQueue> Queue;
    std::vector<int> Delivered;
    TransactionHandler Handle = [](const Transaction&) { throw std::runtime_error("not now"); };
};

TEST_F(DeliveryQueueTest, TriesEachTransactionTwiceAcrossRestarts) {
    StartAs("7");
    Add(9);
    StartAs("7");
    Add(10);
    EXPECT_THAT(Delivered, ElementsAre(9, 10, 9));
    Queue->FlushPendingOnPurchaseCallbacks();
    EXPECT_THAT(Delivered, ElementsAre(9, 10, 9, 10));
    EXPECT_THAT(Queue->PendingKeys(), ElementsAre("10"));
    EXPECT_THAT(Queue->FailedKeys(), ElementsAre("9"));
}

TEST_F(DeliveryQueueTest, IgnoresTransactionsOfAnotherUser) {
    StartAs("7");
    Add(1);
    StartAs("8");
    EXPECT_THAT(Queue->PendingKeys(), IsEmpty());
}

TEST_F(DeliveryQueueTest, DeliversTransactionsQueuedByAHandler) {
    Handle = [this](const Transaction& transaction) {
        if (transaction.sequence == 1) {
            Add(2);
            EXPECT_THAT(Delivered, ElementsAre(1));
        }
    };
    StartAs("7");
    Add(1);
    EXPECT_THAT(Delivered, ElementsAre(1, 2));
    StartAs("7");
    EXPECT_THAT(Queue->PendingKeys(), IsEmpty());
}

}  // namespace
}  // namespace bingo
