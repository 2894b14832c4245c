#pragma once
#include <string_view>

#include "app/EventBus.h"
#include "app/Events.h"
#include "online/records/BnCommon.h"

namespace bingo {

enum class ObjectiveType : int { Score, Bingo };

int GetRequirementComboCount(std::string_view requirement);  // patterns in the combo that it requires, or 0

// The player's goals in a room: the score of the first star, and one requirement on bingos.
class ObjectivesManager {
  public:
    explicit ObjectivesManager(const EventBus& bus) : _bus(bus) {}
    void InitGameplay(int cardNumber, const BnRequirementDto& requirement, int scoreRequiredMin,
                      int scoreRequiredMax);

    void HandleScoreChanged(int scoreTotal);
    void HandleBingoCalled(const OnBingoCalled& call);  // by the player

    bool IsCompletedScore() const { return ScoreRemaining <= 0; }
    bool IsCompletedBingo() const { return BingosRemaining < 1; }
    // If the goal is as many bingos as possible, one is enough.
    bool IsCompletedOodles() const { return IsRequirementOodlesBingo && BingosRecorded > 0; }
    bool IsCompletedAllMaximum() const { return IsCompletedScore() && IsCompletedBingo(); }
    bool IsCompletedAllMinimum() const {
        return IsCompletedScore() && (IsCompletedBingo() || IsCompletedOodles());
    }

    std::string RequirementType;            // a BnRequirementType
    int RequirementComboCount = 0;          // patterns in the required combo, 0 for other requirements
    bool IsRequirementOodlesBingo = false;  // the goal is as many bingos as possible

    std::int64_t ScoreRequiredMin = 0;
    std::int64_t ScoreRequiredMax = 0;
    std::int64_t ScoreRecorded = 0;
    std::int64_t ScoreRemaining = 0;

    int BingosRequiredMin = 0;
    int BingosRequiredMax = 0;
    int BingosRecorded = 0;
    int BingosRemaining = 0;

  private:
    bool CountsEachBingo() const;
    int CountProgress(const OnBingoCalled& call) const;

    const EventBus& _bus;
};

}  // namespace bingo
