#include "server/Adverts.h"

#include "foundation/saving/Bytes.h"
#include "online/AdClaimSigning.h"
#include "server/ServerTest.h"

namespace bingo {
namespace {

using Result = PurchaseResult::Result;

constexpr auto Secret = "of the client";

class AdvertsTest : public ServerTest {
  protected:
    AdvertsTest() : ServerTest({.ClientSecret = Secret}) {
        Time.SetUtcNow(*FromText<Date>("2027-01-06T23:00"));
    }

    void Watch(const std::string& viewId) { Ask(AdvertViewRequest{viewId}); }
    std::size_t ClaimTokens() { return Ask(ClaimEscrowRewardsRequest()).verifiedRewards.size(); }
    std::string Sign(const char* secret = Secret) {
        const AdvertKeys keys = GetAdvertKeys(Server, Player.Id);
        return SignAdClaim({"VUNGLE", "", keys.Nonce}, ToBase64(secret), keys.DataSecret);
    }
    PurchaseResult Claim(const std::string& claim) { return ClaimWatchedAdvert(Server, Player.Id, claim); }
};

TEST_F(AdvertsTest, ViewsPayOneTokenWhenClaimed) {
    Watch("a");
    Watch("a");
    EXPECT_EQ(Owned(BnItemDefId::TokenAdWatch), 0);
    EXPECT_EQ(ClaimTokens(), 1u);
    Watch("a");
    Watch("b");

    const StartIapSystemResponse start = Ask(StartIapSystemRequest());
    EXPECT_EQ(start.watchAdCount, 2);
    ASSERT_EQ(start.escrowRewards->verifiedRewards.size(), 1u);
    const PurchaseResult& reward = start.escrowRewards->verifiedRewards[0].results.at(0);
    EXPECT_EQ(reward.productId, "com.fyber.ad.watchtoken");
    EXPECT_EQ(reward.itemTxOutput->txInstanceOutputs.at(0).itemsChanged.at(0).quantity, 2);
    EXPECT_EQ(ClaimTokens(), 0u);
}

TEST_F(AdvertsTest, LimitsTokensPerDayButNotClaims) {
    constexpr int DayLimit = 5;  // "WatchAd_DayLimit" in store.json
    for (int view = 0; view < DayLimit + 2; ++view)
        Watch(std::to_string(view));
    EXPECT_EQ(Claim(Sign()).result, Result::SUCCESS);
    EXPECT_EQ(ClaimTokens(), std::size_t(DayLimit));
    EXPECT_EQ(Ask(StartIapSystemRequest()).watchAdCount, DayLimit);
    EXPECT_EQ(Claim(Sign()).result, Result::SUCCESS);
    Watch("late");
    EXPECT_EQ(ClaimTokens(), 0u);

    Time.SetUtcNow(*FromText<Date>("2027-01-07T00:00"));
    EXPECT_EQ(ClaimTokens(), 1u);
}

TEST_F(AdvertsTest, SignedClaimsUseUpAViewAndANonce) {
    EXPECT_NE(Claim(Sign()).result, Result::SUCCESS);
    Watch("a");
    Watch("b");
    for (const std::string& forged : {Sign("a guess"), std::string(), std::string("a.{")})
        EXPECT_EQ(Claim(forged).result, Result::INVALID_RECEIPT);

    const std::string claim = Sign();
    const std::optional<AdClaim> next = ReadAdClaim(Claim(claim));
    ASSERT_TRUE(next);
    EXPECT_EQ(next->WatchAdCount, 0);
    EXPECT_EQ(Claim(claim).result, Result::INVALID_RECEIPT);
    EXPECT_EQ(ClaimTokens(), 1u);
    EXPECT_EQ(Ask(StartIapSystemRequest()).dataSignature, next->Nonce);
}

}  // namespace
}  // namespace bingo
