#include "match/ActionCreators.h"

#include <algorithm>
#include <cmath>

#include "match/BingoDefines.h"
#include "online/records/BnMatch.h"

namespace bingo {

void DistributionActionCreator::Init(const BnMatchTuningDto& tuning, IRandom& random) {
    const std::size_t ballNumber = tuning.BallNumber;
    _distributionBingo.Set(std::span(tuning.DistributionBingo).first(ballNumber));
    _distributionObjective.Set(std::span(tuning.DistributionObjective).first(ballNumber));

    // Both distributions were recorded with far more players than the room has.
    const int players = _distributionObjective.Sum();
    const double scale = players > 0 ? static_cast<double>(tuning.PlayerNumber) / players : 0;

    // The room has the bingos that are called until PassRate percent of its players have passed.
    const double lastBall = _distributionObjective.GetDomainAt(players * (tuning.PassRate * 0.01));
    BingoLimit = std::max(1, ToInt(std::ceil(_distributionBingo.GetRangeAt(lastBall) * scale)));

    _calls.assign(ballNumber, 0);
    for (int left = ToInt(_distributionBingo.Sum() * scale); left > 0; --left) {
        const int call = random.Range(0, _distributionBingo.Sum()) + 1;
        // Rounds halves to even: any other rounding would change the matches of old seeds.
        ++_calls[std::lrint(_distributionBingo.GetDomainAt(call))];
    }
}

void DistributionActionCreator::CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) {
    if (ballSequence > std::ssize(_calls))
        return;
    for (int i = 0; i < _calls[ballSequence - 1]; ++i)
        pending.push_back(&_opponents.GetSocialUserForAction());
}

void RandomActionCreator::CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) {
    if (ballSequence < _minBallCall || ballSequence > _maxBallCall)
        return;
    for (int left = GeneralRandom->Range(_maxPerBall); left > 0; --left)
        pending.push_back(&_opponents.GetSocialUserForAction());
}

}  // namespace bingo
