#include "match/popup/ResultPanels.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "foundation/StringFormatter.h"
#include "match/display/BingoObjectiveTools.h"
#include "online/clients/StaticData.h"

namespace bingo {

FIELDS(TrophyPanelController, CALL(LandNextStar), Stars)
FIELDS(ObjectivePanelController, LabelScore, LabelRequirement, MarkScore, MarkRequirement, ImageSuccess,
       ImageFail)
FIELDS(ResultRewardItem, ImageIcon, LabelCount, IconOverCount)

// --- Stars ---

void TrophyPanelController::SetRatingStatic(std::int64_t stars) {
    _earned = stars;
    for (int i = 0; i < std::ssize(Stars); ++i) {
        Stars[i]->Stop();
        Stars[i]->Object().FindChild("Full")->SetActive(i < stars);
    }
}

void TrophyPanelController::SetRatingAnimated(std::int64_t stars) {
    SetRatingStatic(0);
    _earned = stars;
    _landed = 0;
    Object().Find<ClipPlayer>()->Play();
}

void TrophyPanelController::LandNextStar() {
    constexpr const char* Sounds[] = {AudioDefs::GAME_RESULTS_STAR_1, AudioDefs::GAME_RESULTS_STAR_2,
                                      AudioDefs::GAME_RESULTS_STAR_3};
    if (_landed >= _earned || _landed >= std::ssize(Stars))
        return;
    BingoService::Audio->PlaySfx(Sounds[_landed]);
    Stars[_landed++]->Play();
}

// --- Objectives ---

void ObjectivePanelController::InitRoom(std::int64_t roomId) {
    const StaticData& data = *BingoService::StaticData;
    const BnRoomDto* const room = data.GetRoomById(roomId);
    const BnRoomTuningDto* const tuning = data.GetRoomTuningById(roomId);
    const BnRoomRequirementDto* const requirement =
        room ? data.GetRoomRequirementById(room->requirementId) : nullptr;
    if (!tuning || !requirement)
        return SetTexts(0, "", 0);
    const auto starThresholds = FromJson<List<std::int64_t>>(tuning->starThresholds);
    SetTexts(starThresholds.empty() ? 0 : starThresholds[0], requirement->requirement, requirement->quantity);
}

void ObjectivePanelController::InitResult(const ObjectivesManager& objectives) {
    SetTexts(objectives.ScoreRequiredMin, objectives.RequirementType, objectives.BingosRequiredMin);
    const bool hasBingos = objectives.IsCompletedBingo() || objectives.IsCompletedOodles();
    MarkScore->Image = objectives.IsCompletedScore() ? ImageSuccess : ImageFail;
    MarkRequirement->Image = hasBingos ? ImageSuccess : ImageFail;
}

void ObjectivePanelController::SetTexts(std::int64_t score, const std::string& requirement,
                                        std::int64_t quantity) {
    LabelScore->Caption = BingoObjectiveTools::GetRequirementText(BnRequirementType::Score, score);
    LabelRequirement->Caption = BingoObjectiveTools::GetRequirementText(requirement, quantity);
}

// --- Rewards ---

void ResultRewardItem::Show(const std::string& sprite, std::int64_t quantity) {
    const bool isOne = quantity <= 1;
    ImageIcon->Image = sprite;
    ImageIcon->Object().Position = isOne ? Vector2() : IconOverCount;
    LabelCount->Caption = isOne ? "" : Format(quantity);
    Object().SetActive(true);
}

}  // namespace bingo
