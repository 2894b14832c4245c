#include "map/ResultPanels.h"

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "foundation/fields/Convert.h"
#include "match/display/BingoObjectiveTools.h"
#include "online/clients/StaticData.h"
#include "player/IBingoInventory.h"
#include "ui/CollectionItemTools.h"

namespace bingo {
namespace {

std::int64_t GetScoreOfFirstStar(std::int64_t roomId) {
    const BnRoomTuningDto* const tuning = BingoService::Data->GetRoomTuningById(roomId);
    List<std::int32_t> thresholds;
    if (tuning)
        Guard([&] { thresholds = FromJson<List<std::int32_t>>(tuning->starThresholds); });
    return thresholds.empty() ? 0 : thresholds.front();
}

}  // namespace

FIELDS(TrophyPanelController, CALL(LandNextStar), Stars)
FIELDS(ObjectivePanelReward, Image, PanelVfx, Tween)
FIELDS(ObjectivePanelController, CALL(ShowItemCallout), CALL(HideItemCallout), LabelScore, LabelRequirement,
       checkmarkRuleA, checkmarkRuleB, PanelReward, buttonShowCallout, panelCallout)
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

void ObjectivePanelController::InitRoom(std::int64_t roomId, const BnMatchReportResponse* failedReport) {
    const StaticData& data = *BingoService::Data;
    const BnRoomDto* const room = data.GetRoomById(roomId);
    const BnRoomRequirementDto* const requirement =
        room ? data.GetRoomRequirementById(room->requirementId) : nullptr;
    const std::int64_t scoreNeeded = GetScoreOfFirstStar(roomId);
    LabelScore->Caption =
        BingoObjectiveTools::GetPluralizedRequirementKey(BnRequirementType::Score, scoreNeeded);
    LabelRequirement->Caption = requirement ? BingoObjectiveTools::GetPluralizedRequirementKey(
                                                  requirement->requirement, requirement->quantity)
                                            : "";

    if (!failedReport)
        ShowReward(roomId);
    else if (failedReport->Report && !failedReport->Report->Requirements.IsAbsent())
        ShowMarks(*failedReport->Report, scoreNeeded);
}

void ObjectivePanelController::ShowReward(std::int64_t roomId) {
    constexpr int RoomThatExplainsRewards = 3;
    const std::int64_t itemDefId = BingoService::Data->TryGetRoomRewardItem(roomId).value_or(0);
    const std::int64_t quantity = BingoService::Inventory->GetQuantity(itemDefId);
    const bool isToBeWon = itemDefId != 0 && quantity <= 0;
    if (PanelReward)
        PanelReward->SetRewardIcon(itemDefId, quantity);
    if (buttonShowCallout)
        buttonShowCallout->IsClickable = isToBeWon;
    ShowCallout(isToBeWon && roomId == RoomThatExplainsRewards);
}

void ObjectivePanelController::ShowMarks(const BnMatchReportDto& report, std::int64_t scoreNeeded) {
    const auto getMark = [](bool isDone) { return isDone ? "UI_success" : "UI_fail"; };
    checkmarkRuleA->Image = getMark(report.Score >= scoreNeeded);
    checkmarkRuleB->Image = report.Requirements.empty() ? "" : getMark(report.Requirements.front().IsMet);
}

void ObjectivePanelController::ShowCallout(bool isShown) {
    if (!panelCallout)
        return;
    if (!isShown)
        return panelCallout->Hide();
    panelCallout->ShowAt(PanelReward->Image->Object().WorldPosition(), {0, 29},
                         BingoService::Localization->Get("Popup_Pregame_Callout"), 0, true);
}

// --- Rewards ---

void ObjectivePanelReward::SetRewardIcon(std::int64_t itemDefId, std::int64_t quantity) {
    Object().SetActive(itemDefId != 0);
    if (itemDefId == 0)
        return;
    CollectionItemTools::SetContext(itemDefId, quantity, *Image);
    EnableVfx(quantity > 0);
}

void ObjectivePanelReward::EnableVfx(bool isEnabled) {
    PanelVfx->SetActive(isEnabled);
    Tween->SetEnabled(isEnabled);
}

void ResultRewardItem::SetQuantity(std::int64_t quantity) {
    const bool isOne = quantity <= 1;
    ImageIcon->Object().Position = isOne ? Vector2() : IconOverCount;
    LabelCount->Caption = isOne ? "" : std::to_string(quantity);
}

}  // namespace bingo
