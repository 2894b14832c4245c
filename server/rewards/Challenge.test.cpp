#include <set>

#include "online/records/BnChallenge.h"
#include "online/records/BnStart.h"
#include "server/ServerTest.h"

namespace bingo {

using namespace std::chrono_literals;

class ServerChallenge : public ServerTest {
  protected:
    ServerChallenge() { At("2027-01-06T12:00"); }

    void At(const char* date) { Time.SetUtcNow(*FromText<Date>(date)); }
    BnChallengeCreateResponse Create(int minutesOffset = 0) {
        return Ask(BnChallengeCreateRequest{minutesOffset});
    }
    Text Claim(const BnChallengeDto& challenge, int lacking = 0) {
        BnChallengeClaimRequest request;
        for (const BnRequirementDto& asked : challenge.Requirements)
            request.ChallengeProgress.push_back({asked.Type, asked.Quantity});
        request.ChallengeProgress.back().Quantity -= lacking;
        return Ask(request).Result;
    }
};

TEST_F(ServerChallenge, ChallengesEndAtLocalMidnight) {
    const auto start = [&] {
        const auto part = std::make_shared<BnChallengeCreateRequest>(BnChallengeCreateRequest{-300});
        return *Ask(BnStartRequest{.challengeRefreshRequest = part}).userData->challengeProgress;
    };
    const BnChallengeDto first = start();
    EXPECT_EQ(GetTimeRemaining(first, Time.UtcNow()), 17h);
    EXPECT_EQ(Ask(BnSyncRequest()).BnUser->challengeProgress->Key, first.Key);
    At("2027-01-07T04:59");
    EXPECT_EQ(start().Key, first.Key);
    At("2027-01-07T05:00");
    EXPECT_NE(start().Key, first.Key);
}

TEST_F(ServerChallenge, EachDateHasOneChallenge) {
    EXPECT_EQ(Create(15 * 60).Result, "FAILURE_OFFSET_RANGE");
    EXPECT_EQ(Create(INT32_MIN).Result, "FAILURE_OFFSET_RANGE");
    ASSERT_EQ(Create().Result, "SUCCESS");
    EXPECT_EQ(Create(14 * 60).Result, "FAILURE_NOT_EXPIRED");
    At("2027-01-07T00:00");
    EXPECT_EQ(Create(-60).Result, "FAILURE_DATE_ACCOUNTED");
    EXPECT_EQ(Create(60).Result, "SUCCESS");
}

TEST_F(ServerChallenge, ChallengesFromTheFutureBecomeTodays) {
    At("2028-02-28T12:00");
    const std::int32_t key = Create().Challenge->Key;
    At("2027-01-06T12:00");
    const BnChallengeCreateResponse response = Create(60);
    EXPECT_EQ(response.Challenge->Key, key);
    EXPECT_EQ(GetTimeRemaining(*response.Challenge, Time.UtcNow()), 11h);
    At("2027-01-06T23:00");
    EXPECT_EQ(Create(60).Result, "SUCCESS");
}

TEST_F(ServerChallenge, HasThreeReachableRequirements) {
    std::set<std::string> types;
    for (int day = 0; day < 30; ++day, Time.SetUtcNow(Time.UtcNow() + 24h)) {
        const BnChallengeCreateResponse response = Create();
        std::set<std::string> ofDay;
        for (const BnRequirementDto& asked : response.Challenge->Requirements)
            ofDay.insert(asked.Type);
        EXPECT_EQ(ofDay.size(), 3u);
        types.merge(ofDay);
    }
    EXPECT_GE(types.size(), 6u);
    EXPECT_FALSE(types.contains("WheelWinAny"));
}

TEST_F(ServerChallenge, PaysOnceIfCompletedInTime) {
    EXPECT_EQ(Ask(BnChallengeClaimRequest()).Result, "FAILURE_NO_CHALLENGE");
    const BnChallengeDto first = *Create().Challenge;
    EXPECT_EQ(Ask(BnChallengeClaimRequest()).Result, "FAILURE_REQUIREMENTS");
    EXPECT_EQ(Claim(first, 1), "FAILURE_REQUIREMENTS");
    EXPECT_EQ(Claim(first), "SUCCESS");
    EXPECT_EQ(Claim(first), "FAILURE_CLAIMED");
    EXPECT_EQ(Create().Result, "FAILURE_NOT_EXPIRED");

    At("2027-01-07T12:00");
    const BnChallengeDto second = *Create().Challenge;
    At("2027-01-08T00:00");
    EXPECT_EQ(Claim(second), "FAILURE_EXPIRED");
    EXPECT_EQ(Owned(ShippedItems::Diamonds), 240 + 15);
}

}  // namespace bingo
