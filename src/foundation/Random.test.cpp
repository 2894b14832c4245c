#include "foundation/Random.h"

#include <gmock/gmock.h>

#include <numeric>
#include <set>

namespace bingo {
using testing::ElementsAre;

TEST(SyncRandom, SameSeedsGiveTheSameDraws) {
    EXPECT_EQ(SyncRandom(1, 1).Next(), 2'095'138'384);
    EXPECT_EQ(SyncRandom(1, 1).Range(), 2'095'138'383);

    SyncRandom random(12345, -678);
    std::vector<int> draws(12);
    std::ranges::generate(draws, [&] { return random.Range(1, 101); });
    EXPECT_THAT(draws, ElementsAre(54, 89, 41, 45, 76, 73, 46, 22, 8, 37, 39, 73));
    EXPECT_EQ(random.ToString(), "2116409:402447561");
}

TEST(SyncRandom, ZeroSeedStaysZero) {
    SyncRandom random(0, 1);
    random.Next();
    random.Next();
    EXPECT_TRUE(random.ToString().starts_with("0:"));
}

TEST(SyncRandom, EqualBoundsUseUpNoNumber) {
    SyncRandom random(7, -3);
    EXPECT_EQ(random.Range(5, 5), 5);
    EXPECT_EQ(random.ToString(), "7:-3");
    EXPECT_EQ(random.Range(0, 1), 0);
    EXPECT_NE(random.ToString(), "7:-3");
}

TEST(SyncRandom, RangeMayRunBackwardsOrWrap) {
    EXPECT_EQ(SyncRandom(1, 1).Range(10, 0), 1);
    EXPECT_EQ(SyncRandom(1, 1).Range(-2'000'000'000, 2'000'000'000), 2'007'189'876);
}

TEST(SystemRandom, RepeatsItselfForTheSameSeed) {
    SystemRandom random(42), again(42);
    std::set<int> draws;
    for (int i = 0; i < 100; ++i) {
        const int draw = random.Range(-2, 3);
        EXPECT_EQ(draw, again.Range(-2, 3));
        draws.insert(draw);
    }
    EXPECT_THAT(draws, ElementsAre(-2, -1, 0, 1, 2));
    EXPECT_EQ(random.Range(5, 5), 5);
    EXPECT_THROW(random.Range(5, 4), std::invalid_argument);
}

TEST(Random, ShuffleDrawsFromTheWholeList) {
    std::vector<int> balls(10);
    std::iota(balls.begin(), balls.end(), 1);
    SyncRandom random(12345, 678);
    Shuffle(balls, random);
    EXPECT_THAT(balls, ElementsAre(5, 2, 4, 3, 6, 7, 9, 8, 10, 1));
    EXPECT_EQ(random.ToString(), "22385674:969888132");  // ten draws

    std::vector<int> single{1};
    Shuffle(single, random);
    EXPECT_EQ(random.ToString(), "22385674:969888132");
}

TEST(Random, NormalDistributionStaysWithinItsBounds) {
    SystemRandom random(1);
    float sum = 0;
    for (int i = 0; i < 10'000; ++i) {
        const float value = NormalDistribution(random, 10, 20);
        EXPECT_GE(value, 10);
        EXPECT_LE(value, 20);
        sum += value;
    }
    EXPECT_NEAR(sum / 10'000, 15, 0.1);
}

TEST(Random, NormalDistributionRedrawsAtZero) {
    struct Middle : IRandom {
        int Range(int, int max) override { return ++Draws <= 2 ? max / 2 : max / 4; }
        int Draws = 0;
    } random;
    EXPECT_LT(NormalDistribution(random, 10, 20), 15);
    EXPECT_EQ(random.Draws, 4);
}

TEST(Random, PasswordDrawsOncePerCharacter) {
    struct Counter : IRandom {
        int Range(int, int max) override { return 25 * Draws++ % max; }
        int Draws = 0;
    } random;
    EXPECT_EQ(GeneratePassword(random, 0), "");
    EXPECT_EQ(GeneratePassword(random, 4), "azYn");
}

}  // namespace bingo
