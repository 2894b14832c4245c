#include "match/ObjectivesManager.h"

#include <algorithm>

#include "app/RequirementEvent.h"
#include "foundation/Log.h"
#include "match/BingoDefines.h"

namespace bingo {

// Indexed by the number of patterns in the combo.
static constexpr const char* ComboRequirements[] = {"",
                                                    "",
                                                    BnRequirementType::DoubleBingo,
                                                    BnRequirementType::TripleBingo,
                                                    BnRequirementType::QuadrupleBingo,
                                                    BnRequirementType::QuintupleBingo,
                                                    BnRequirementType::SextupleBingo,
                                                    BnRequirementType::SeptupleBingo,
                                                    BnRequirementType::OctupleBingo,
                                                    BnRequirementType::NonupleBingo,
                                                    BnRequirementType::Decuple,
                                                    BnRequirementType::Undecuple,
                                                    BnRequirementType::Duodecuple,
                                                    BnRequirementType::FullCard};

int GetRequirementComboCount(std::string_view requirement) {
    for (int combo = 2; combo < std::ssize(ComboRequirements); ++combo)
        if (requirement == ComboRequirements[combo])
            return combo;
    return 0;
}

void ObjectivesManager::InitGameplay(int cardNumber, const BnRequirementDto& requirement,
                                     int scoreRequiredMin, int scoreRequiredMax) {
    RequirementType = requirement.Type;
    RequirementComboCount = GetRequirementComboCount(RequirementType);
    IsRequirementOodlesBingo = RequirementType == BnRequirementType::GetBingos;
    if (RequirementComboCount == 0 && !CountsEachBingo())
        LogWarning("match: the requirement \"" + RequirementType + "\" can't be met");

    BingosRequiredMin = std::max(0, ToInt(requirement.Quantity));
    BingosRequiredMax =
        IsRequirementOodlesBingo ? cardNumber * BingoDefines::FullCardComboCount : BingosRequiredMin;
    BingosRecorded = 0;
    BingosRemaining = BingosRequiredMax;

    ScoreRequiredMin = ScoreRemaining = scoreRequiredMin;
    ScoreRequiredMax = scoreRequiredMax;
    ScoreRecorded = 0;
}

void ObjectivesManager::HandleScoreChanged(int scoreTotal) {
    ScoreRecorded = scoreTotal;
    ScoreRemaining = std::max<std::int64_t>(0, ScoreRequiredMin - scoreTotal);
    _bus.Send(OnObjectiveChanged{ObjectiveType::Score, ScoreRequiredMin, ScoreRequiredMax, ScoreRecorded});
}

void ObjectivesManager::HandleBingoCalled(const OnBingoCalled& call) {
    RequirementEvent::Send(_bus, BnRequirementType::Bingo, call.BingoCount);
    RequirementEvent::Send(_bus, BnRequirementType::BingoLines, call.BingoCount);
    if (call.ComboCount >= 2)
        RequirementEvent::Send(_bus, ComboRequirements[call.ComboCount], 1);
    if (IsRequirementOodlesBingo && BingosRecorded == 0)
        RequirementEvent::Send(_bus, BnRequirementType::GetBingos, 1);
    if (RequirementType == BnRequirementType::BingoPattern)
        RequirementEvent::Send(_bus, BnRequirementType::BingoPattern, call.BingoCount);

    BingosRecorded += call.BingoCount;
    BingosRemaining = std::max(0, BingosRemaining - CountProgress(call));
    _bus.Send(OnObjectiveChanged{ObjectiveType::Bingo, BingosRequiredMin, BingosRequiredMax, BingosRecorded});
}

bool ObjectivesManager::CountsEachBingo() const {
    return IsRequirementOodlesBingo || RequirementType == BnRequirementType::Bingo ||
           RequirementType == BnRequirementType::BingoPattern;
}

int ObjectivesManager::CountProgress(const OnBingoCalled& call) const {
    if (CountsEachBingo())
        return call.BingoCount;
    if (RequirementComboCount == 0)
        return 0;
    // A combo of four counts as two of two. What the card had before the call doesn't count again.
    return std::max(0, call.ComboCount / RequirementComboCount - call.CardComboCount / RequirementComboCount);
}

}  // namespace bingo
