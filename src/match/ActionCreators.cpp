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

    // Both tell of many more players than those in the room.
    const int players = _distributionObjective.Sum();
    const double scale = players > 0 ? static_cast<double>(tuning.PlayerNumber) / players : 0;

    // The room ends when the share of its players that is to pass has had the time for it.
    const double lastBall = _distributionObjective.GetDomainAt(players * (tuning.PassRate * 0.01));
    BingoLimit = std::max(1, ToInt(std::ceil(_distributionBingo.GetRangeAt(lastBall) * scale)));

    _calls.assign(ballNumber, 0);
    for (int left = ToInt(_distributionBingo.Sum() * scale); left > 0; --left) {
        const int call = random.Range(0, _distributionBingo.Sum()) + 1;
        ++_calls[std::lrint(_distributionBingo.GetDomainAt(call))];  // halves go to the even ball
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
