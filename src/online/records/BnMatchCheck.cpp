#include "online/records/BnMatchCheck.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace bingo {
namespace {

constexpr int SquareCount = 25;
constexpr int OpponentCallsMax = 100'000;  // far more than any room has; limits the time for drawing them

bool AreSquares(const List<int>& pattern) {
    return std::ranges::all_of(pattern, [](int square) { return square >= 0 && square < SquareCount; });
}

bool IsDistribution(const List<int>& weights, int ballNumber) {
    return ballNumber >= 1 && std::ssize(weights) >= ballNumber &&
           std::ranges::all_of(weights, [](int weight) { return weight >= 0; });
}

double SumOf(const List<int>& weights, int ballNumber) {
    return std::accumulate(weights.begin(), weights.begin() + ballNumber, 0.0);
}

}  // namespace

std::optional<std::string> FindMistake(const BnMatchTuningDto& tuning) {
    if (tuning.StarThresholds.size() < 3)
        return "StarThresholds has fewer than 3 scores";
    if (tuning.Requirements.empty())
        return "Requirements is empty";
    if (!AreSquares(tuning.DaubPattern))
        return "DaubPattern names a square that no card has";
    if (!AreSquares(tuning.BingoPattern))
        return "BingoPattern names a square that no card has";
    if (tuning.BlockerPattern.size() > SquareCount)
        return "BlockerPattern has more entries than a card has squares";
    if (!IsDistribution(tuning.DistributionBingo, tuning.BallNumber))
        return "DistributionBingo does not have a weight for each of BallNumber balls";
    if (!IsDistribution(tuning.DistributionObjective, tuning.BallNumber))
        return "DistributionObjective does not have a weight for each of BallNumber balls";

    const double bingos = SumOf(tuning.DistributionBingo, tuning.BallNumber);
    const double players = SumOf(tuning.DistributionObjective, tuning.BallNumber);
    if (std::max(bingos, players) > std::numeric_limits<int>::max())
        return "a distribution has too large weights";
    if (players > 0 && bingos / players * tuning.PlayerNumber > OpponentCallsMax)
        return "the opponents would call bingo more than " + std::to_string(OpponentCallsMax) + " times";
    return std::nullopt;
}

}  // namespace bingo
