#include "online/records/ProductKey.h"
#include "server/ServerTest.h"

namespace bingo {

using CodeTest = ServerTest;

TEST_F(CodeTest, PaysEachCodeOncePerPlayer) {
    using enum RedeemProductKeyResult;
    Time.SetUtcNow(FromText<Date>("2027-01-06T12:00:00Z").value());
    const Caller other = NewPlayer();
    const std::tuple<const Caller&, const char*, RedeemProductKeyResult, int> tries[] = {
        {Player, "HELLO-BINGO-NIGHT", Success, 20},
        {Player, "HELLO-BINGON-IGHT", Failure_KeyInUse, 0},
        {other, "hellobingonight", Success, 20},
        {other, "FIRST-COMER-PRIZE", Success, 50},
        {Player, "FIRST-COMER-PRIZE", Failure_KeyInUse, 0},
        {Player, "EARLY-BIRDS-FEAST", Failure_KeyExpired, 0},
        {Player, "HELLO-BINGO", Failure_KeyUnknown, 0},
        {Player, "", Failure_KeyUnknown, 0}};
    for (const auto& [user, key, result, diamonds] : tries) {
        const int before = Server.Items.Get(user.Id, BnItemDefId::SOFT_CURRENCY).quantity;
        EXPECT_EQ(Server.Ask(RedeemProductKeyRequest{key}, user).result, result) << key;
        EXPECT_EQ(Server.Items.Get(user.Id, BnItemDefId::SOFT_CURRENCY).quantity, before + diamonds) << key;
    }
}

}  // namespace bingo
