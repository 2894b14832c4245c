#include "foundation/saving/Bytes.h"
#include "online/AdClaimSigning.h"
#include "online/records/BnBonusReward.h"
#include "online/records/BnStart.h"
#include "online/records/HealthCheck.h"
#include "server/Adverts.h"
#include "server/ServerTest.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;
using enum DailyRewardResult;
using Claim = BnBonusRewardClaimResult;

constexpr auto Secret = "of the client";
constexpr std::chrono::days Day(1);

class DailyServerTest : public ServerTest {
  protected:
    DailyServerTest() : ServerTest({.ClientSecret = Secret}) {
        Time.SetUtcNow(*FromText<Date>("2027-01-06T23:59"));
    }

    void Skip(TimeSpan span) { Time.SetUtcNow(Time.UtcNow() + span); }
    int Diamonds() { return Owned(BnItemDefId::SOFT_CURRENCY); }
    std::string Sign() { return Sign(GetAdvertKeys(Server, Player.Id).Nonce); }
    std::string Sign(const std::string& nonce) {
        return SignAdClaim({"VUNGLE", "", nonce}, ToBase64(Secret),
                           GetAdvertKeys(Server, Player.Id).DataSecret);
    }
    std::string Watch() {
        Ask(AdvertViewRequest{std::to_string(++_views)});
        return Sign();
    }

    // Starts with a device clock that is far ahead.
    StartDailyRewardResponse Arrive(const char* birthYear = "1990", ObfuscatedFriendCount friends = {}) {
        const StartDailyRewardRequest part{{LastDate, std::make_shared<ObfuscatedFriendCount>(friends)},
                                           "default"};
        const ConfigDto facts{{"coppa.reportedbirthyear"}, {birthYear}};
        return *Ask(BnStartRequest{.startDailyRewardRequest = std::make_shared<StartDailyRewardRequest>(part),
                                   .Config = std::make_shared<ConfigDto>(facts)})
                    .dailyRewardsStartResponse;
    }
    void BreakAfterThreeDays() {
        for (int day = 0; day < 3; ++day, Skip(Day))
            Arrive();
        Skip(Day + 1s);
    }
    static std::pair<DailyRewardResult, int> Outcome(const DailyRewardBaseResponse& response) {
        EXPECT_EQ(response.txOutputs.empty(), response.result != Success);
        return {response.result, response.currentUserState->loginSequence};
    }

  private:
    int _views = 0;
};

TEST_F(DailyServerTest, EachDayPaysOnceAndTheDaysRepeat) {
    Content->Tables.StreakDays.resize(14);  // the content may have more
    const int before = Diamonds();
    for (int day = 0; day < 15; ++day) {
        const StartDailyRewardResponse first = Arrive();
        ASSERT_EQ(Outcome(first), std::pair(Success, day % 14 + 1));
        EXPECT_EQ(first.txOutputs.at(0).txInstanceOutputs.at(0).itemDeltas.size(), 1u);
        EXPECT_EQ(Outcome(Arrive()), std::pair(Failed_AlreadyClaimed, day % 14 + 1));
        // Days change at midnight. After the last day, the streak can't break.
        Skip(day == 0 ? TimeSpan(1min) : day == 13 ? 3 * Day : Day);
    }
    EXPECT_EQ(Diamonds(), before + 3 * (5 + 8 + 20) + 5);

    for (const char* const id : {"7101", "7121", "7130", "7140"})
        EXPECT_FALSE(Succeeded(
            Ask(RunItemTxRequest{.id = id, .version = BnItemTxVersion::Ignore, .runCount = 1}).txOutput));
}

TEST_F(DailyServerTest, OffersARepairForADayButNotToChildren) {
    BreakAfterThreeDays();
    EXPECT_EQ(Outcome(Arrive()), std::pair(Failed_BrokenStreak, 3));
    Skip(24h - 1s);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Failed_BrokenStreak, 3));
    Skip(1s);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Success, 1));
    Skip(2 * Day + 1s);
    EXPECT_EQ(Outcome(Arrive("2014")), std::pair(Failed_BrokenStreak, 1));
    EXPECT_EQ(Outcome(Ask(DontRepairStreakRequest())), std::pair(Success, 1));
    EXPECT_EQ(Outcome(Ask(DontRepairStreakRequest())), std::pair(Success_StreakNotBroken, 1));
    Skip(2 * Day + 1s);
    EXPECT_EQ(Outcome(Arrive("2015")), std::pair(Success, 1));
}

TEST_F(DailyServerTest, PlayingKeepsTheStreak) {
    const auto play = [&] {
        const Date now = Time.UtcNow();
        Server.Calls.Keep(Player.Id, "match of " + DateToText(now), now, "won");
    };
    Arrive();
    Skip(23h);
    play();
    Skip(48h);
    play();  // before the calendar is requested
    EXPECT_EQ(Outcome(Arrive()), std::pair(Success, 2));
    Skip(1h);
    play();
    Skip(48h + 1s);
    play();
    EXPECT_EQ(Outcome(Arrive()), std::pair(Failed_BrokenStreak, 2));
}

TEST_F(DailyServerTest, RepairsNeedAnAdvertOrTheirPrice) {
    const auto repair = [&](const std::string& claim) {
        return Outcome(Ask(RepairStreakByWatchAdRequest{{}, "VUNGLE", claim}));
    };
    BreakAfterThreeDays();
    EXPECT_EQ(repair(Sign()), std::pair(Failed_RepairStreakWithAd_InvalidToken, 3));
    const std::string claim = Watch();
    EXPECT_EQ(repair("x" + claim), std::pair(Failed_RepairStreakWithAd_InvalidToken, 3));
    EXPECT_EQ(repair(claim), std::pair(Success, 4));
    EXPECT_EQ(repair(claim), std::pair(Success_StreakNotBroken, 4));

    Skip(2 * Day + 1s);
    Server.Items.SetQuantity(Player.Id, BnItemDefId::SOFT_CURRENCY, 9);
    EXPECT_EQ(Outcome(Ask(RepairStreakByItemTxRequest())), std::pair(Failed_RepairWithItemTx, 4));
    Server.Items.SetQuantity(Player.Id, BnItemDefId::SOFT_CURRENCY, 10);
    const RepairStreakByItemTxResponse repaired = Ask(RepairStreakByItemTxRequest());
    EXPECT_EQ(Outcome(repaired), std::pair(Success, 5));
    EXPECT_EQ(repaired.txOutputs.size(), 2u) << "the price and the day's reward";
    EXPECT_EQ(Diamonds(), 0);
}

TEST_F(DailyServerTest, PaysEachDaysAdvertBonusOnce) {
    const auto claim = [&](const std::string& signedClaim) {
        return Ask(WatchAdBonusRequest{{}, "VUNGLE", signedClaim}).result;
    };
    const int before = Diamonds();
    EXPECT_EQ(claim(Sign()), Failed_WatchAdBonus_NoSequenceDef);
    Arrive();
    EXPECT_EQ(claim(Sign()), Failed_WatchAdBonus_InvalidToken) << "the advert isn't reported yet";
    EXPECT_EQ(claim(Watch()), Success);
    EXPECT_EQ(claim(Watch()), Failed_WatchAdBonus_AlreadyCollected);
    EXPECT_EQ(Arrive().currentUserState->watchadCount, 1) << "so that the game doesn't offer it again";
    EXPECT_EQ(Diamonds(), before + 5 + 5);
    Skip(Day);
    EXPECT_EQ(Arrive().currentUserState->watchadCount, 0);
    EXPECT_EQ(claim(Watch()), Success);
    Skip(2 * Day + 1s);
    EXPECT_EQ(claim(Watch()), Failed_WatchAdBonus_BrokenStreak);
}

// The game signs each claim with the nonce from the response to the one before.
TEST_F(DailyServerTest, EachPaidAdvertAllowsTheNextClaim) {
    BreakAfterThreeDays();
    std::string nonce = GetAdvertKeys(Server, Player.Id).Nonce;
    const auto claim = [&](const auto& ask) {
        Watch();
        const std::shared_ptr<PurchaseResult> advert = ask(Sign(nonce));
        const std::optional<AdClaim> next = advert ? ReadAdClaim(*advert) : std::nullopt;
        ASSERT_TRUE(next);
        nonce = next->Nonce;
    };
    claim([&](const std::string& signedClaim) {
        return Ask(RepairStreakByWatchAdRequest{{}, "VUNGLE", signedClaim}).purchase;
    });
    claim([&](const std::string& signedClaim) {
        return Ask(WatchAdBonusRequest{{}, "VUNGLE", signedClaim}).purchase;
    });
    Ask(BnBonusRewardScheduledClaimRequest());
    claim([&](const std::string& signedClaim) {
        return Ask(BnBonusRewardAdWatchClaimRequest{.AdWatchPayload = signedClaim}).IAPPurchaseResult;
    });
    EXPECT_EQ(nonce, GetAdvertKeys(Server, Player.Id).Nonce);
}

TEST_F(DailyServerTest, PaysOnlyForSignedAndKnownFriends) {
    const auto paidFor = [&](std::uint32_t count, std::uint64_t forgery = 0) {
        Skip(Day);
        const auto outputs =
            Arrive("1990", {77, 77 ^ count, (77ull << 32 | (77 ^ count)) + forgery}).txOutputs;
        return outputs.size() < 2 ? 0 : outputs[1].txInstanceOutputs.at(0).itemDeltas.at(0).quantityDelta;
    };
    EXPECT_EQ(paidFor(50), 0);
    Server.Identities.Link(Player.Id, ExternalIdentityProvider::Facebook, LogInAs(Server, "Otter").UserId);
    EXPECT_EQ(paidFor(4), 1);
    EXPECT_EQ(paidFor(5), 3);
    EXPECT_EQ(paidFor(5, 1), 0);
}

TEST_F(DailyServerTest, PaysTheBonusAndOnceMoreForAnAdvert) {
    const auto claim = [&] { return Ask(BnBonusRewardScheduledClaimRequest()); };
    const auto forAdvert = [&](const std::string& signedClaim) {
        return Ask(BnBonusRewardAdWatchClaimRequest{.AdWatchPayload = signedClaim}).Result;
    };
    const int before = Diamonds();
    const Date due = Time.UtcNow() + 4h;
    EXPECT_EQ(forAdvert(Sign()), Claim::REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM);
    EXPECT_TRUE(claim().AdWatchAvailable);
    EXPECT_TRUE(claim().AdWatchAvailable) << "too early for a bonus, but not for an advert";
    EXPECT_EQ(forAdvert(Sign()), Claim::REWARD_CLAIM_FAILURE_INVALID_AD_WATCH);
    EXPECT_EQ(forAdvert(Watch()), Claim::REWARD_CLAIM_SUCCESS);
    EXPECT_EQ(forAdvert(Watch()), Claim::REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM);

    Skip(4h - 1s);
    const BnBonusRewardScheduledClaimResponse early = claim();
    EXPECT_EQ(early.Result, Claim::REWARD_CLAIM_FAILURE_NOT_AVAILABLE);
    EXPECT_EQ(early.NextClaimDate, due);
    EXPECT_EQ(early.TxOutput, nullptr);
    Skip(1s);
    EXPECT_EQ(claim().Result, Claim::REWARD_CLAIM_SUCCESS);
    Skip(10min);
    EXPECT_EQ(forAdvert(Watch()), Claim::REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM);
    EXPECT_EQ(Diamonds(), before + 3 * 10);
}

TEST_F(DailyServerTest, PaymentsFromTheFutureCountAsNow) {
    const auto claim = [&] { return Ask(BnBonusRewardScheduledClaimRequest()).Result; };
    const Date now = Time.UtcNow();
    Skip(400 * Day);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Success, 1));
    EXPECT_EQ(claim(), Claim::REWARD_CLAIM_SUCCESS);

    Time.SetUtcNow(now);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Failed_AlreadyClaimed, 1));
    EXPECT_EQ(claim(), Claim::REWARD_CLAIM_FAILURE_NOT_AVAILABLE);
    Skip(4h);
    EXPECT_EQ(Ask(BnBonusRewardAdWatchClaimRequest{.AdWatchPayload = Watch()}).Result,
              Claim::REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM);
    EXPECT_EQ(claim(), Claim::REWARD_CLAIM_SUCCESS);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Success, 2));

    Skip(400 * Day);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Failed_BrokenStreak, 2));
    Skip(-399 * Day);
    EXPECT_EQ(Outcome(Arrive()), std::pair(Success, 3)) << "no day was missed";
}

}  // namespace
}  // namespace bingo
