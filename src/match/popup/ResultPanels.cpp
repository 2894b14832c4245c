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

// The score of the first star depends on the number of cards, which is not chosen yet.
void ObjectivePanelController::InitRoom(std::int64_t roomId) {
    const StaticData& data = *BingoService::Data;
    const BnRoomDto* const room = data.GetRoomById(roomId);
    const BnRoomRequirementDto* const requirement =
        room ? data.GetRoomRequirementById(room->requirementId) : nullptr;
    LabelScore->Caption = BingoObjectiveTools::GetRequirementText(BnRequirementType::StarsEarned, 1);
    LabelRequirement->Caption =
        requirement ? BingoObjectiveTools::GetRequirementText(requirement->requirement, requirement->quantity)
                    : "";
}

void ObjectivePanelController::InitResult(const ObjectivesManager& objectives) {
    const bool hasBingos = objectives.IsCompletedBingo() || objectives.IsCompletedOodles();
    LabelScore->Caption =
        BingoObjectiveTools::GetRequirementText(BnRequirementType::Score, objectives.ScoreRequiredMin);
    LabelRequirement->Caption =
        BingoObjectiveTools::GetRequirementText(objectives.RequirementType, objectives.BingosRequiredMin);
    MarkScore->Image = objectives.IsCompletedScore() ? ImageSuccess : ImageFail;
    MarkRequirement->Image = hasBingos ? ImageSuccess : ImageFail;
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
