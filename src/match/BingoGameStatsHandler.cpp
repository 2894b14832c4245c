#include "match/BingoGameStatsHandler.h"

#include <fmt/format.h>

#include "match/BingoGame.h"

namespace bingo {

void BingoCounter::InitGameplay(int bingoLimit) {
    _bingoOrder = 0;
    SetLimit(bingoLimit);
}

void BingoCounter::SetOrder(int value) {
    _bingoOrder = value;
    _game.Services.Bus.Send(OnBingosChanged{_bingoOrder, _bingoLimit});
}

void BingoCounter::SetLimit(int value) {
    _bingoLimit = value;
    _game.Services.Bus.Send(OnBingosChanged{_bingoOrder, _bingoLimit});
}

void BingoGameStatsHandler::InitGameplay(int bingoLimit, std::int64_t starsHeld) {
    BingoCounter.InitGameplay(bingoLimit);
    ScoreModifier = ScoreComboModifier = 1;
    _scoreTotal = 0;
    _starsHeld = starsHeld;
    _starsEarned = 0;
    for (int combo = 2; combo < std::ssize(_comboMultipliers); ++combo)
        _comboMultipliers[combo] =
            _game.Services.Config.QueryAsJson(fmt::format("Tuning_ComboMultiplier_{}", combo), 1.0);
}

void BingoGameStatsHandler::AddScore(int score) {
    _scoreTotal = ToInt(std::int64_t(_scoreTotal) + score);
    _game.SendRequirement(BnRequirementType::Score, score);

    const int stars = GetStar(_scoreTotal);
    if (stars > _starsEarned)
        _game.Services.Bus.Send(OnStarChanged{std::exchange(_starsEarned, stars), stars});

    _game.Services.Bus.Send(OnScoreChanged{score, _scoreTotal});
    _game.ObjectivesManager.HandleScoreChanged(_scoreTotal);
}

void BingoGameStatsHandler::AddScoreDaub() {
    AddScore(ToInt(_game.Tuning->ScoreDaub * ScoreModifier));
}

void BingoGameStatsHandler::ApplyBingoScore(BingoCallReport& report) {
    double score = GetBingoScore(BingoCounter.BingoOrder());
    if (report.ComboCount >= 2)
        score = score * _comboMultipliers[report.ComboCount] * ScoreComboModifier;
    report.Score = ToInt(score);
    AddScore(report.Score);
}

double BingoGameStatsHandler::GetBingoScore(int bingoPosition) const {
    const List<double>& factors = _game.Tuning->ScoreBingoPositions;
    const bool hasFactor = bingoPosition >= 0 && bingoPosition < std::ssize(factors);
    return _game.Tuning->ScoreBingo * (hasFactor ? factors[bingoPosition] : 1);
}

int BingoGameStatsHandler::GetStar(int score) const {
    const List<int>& thresholds = _game.Tuning->StarThresholds;
    int star = static_cast<int>(thresholds.size());
    while (star > 0 && thresholds[star - 1] > score)
        --star;
    return star;
}

}  // namespace bingo
