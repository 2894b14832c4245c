#include "tools/tuning/BingoTuningStatistics.h"

#include <fmt/format.h>

#include <sstream>

#include "app/BingoService.h"
#include "foundation/saving/Files.h"

namespace bingo {

BingoTuningStatistics::BingoTuningStatistics(const BingoGame& game) : _game(game) {
    EventBus& bus = *BingoService::EventBus;
    _listening.To(bus.Of<OnBingoCalled>(), {this, &BingoTuningStatistics::HandleBingoCalled});
    _listening.To(bus.Of<OnStarChanged>(), {this, &BingoTuningStatistics::HandleStarChanged});
    _listening.To(bus.Of<OnScoreChanged>(), {this, &BingoTuningStatistics::HandleScoreChanged});
}

void BingoTuningStatistics::Notify(std::string_view key, int count) {
    Room.Notify(key, _game.BallHopper.BallSequence, count);
}

// The objectives count the call only after this, so it can add no more than BingosRemaining.
void BingoTuningStatistics::HandleBingoCalled(const OnBingoCalled& call) {
    const ObjectivesManager& objectives = _game.ObjectivesManager;
    if (objectives.IsRequirementOodlesBingo && call.BingoOrder < 1)
        Notify("objective-success", 1);
    Notify("bingo-any", std::min(objectives.BingosRemaining, call.BingoCount));
    if (call.ComboCount >= 2)
        Notify(fmt::format("bingo-combo-{:02}", call.ComboCount), 1);
}

void BingoTuningStatistics::HandleStarChanged(const OnStarChanged& change) {
    Notify(fmt::format("star-{}", change.StarTo), 1);
}

void BingoTuningStatistics::HandleScoreChanged(const OnScoreChanged& change) {
    Notify("score", change.Score);
}

void BingoTuningStatistics::HandleGameEnd() {
    const ObjectivesManager& objectives = _game.ObjectivesManager;
    if (!objectives.IsCompletedAllMaximum() && !objectives.IsCompletedOodles())
        Notify("objective-failure", 1);
    else if (!objectives.IsRequirementOodlesBingo)  // otherwise the first bingo was counted as the success
        Notify("objective-success", 1);
    Room.Notify("run", 1, 1);
}

void BingoTuningStatistics::Save(const std::string& fileName) const {
    std::ostringstream results;
    Room.Results(results);
    WriteFile(fileName, results.view());
}

}  // namespace bingo
