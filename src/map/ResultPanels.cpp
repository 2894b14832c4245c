#include "map/ResultPanels.h"

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "foundation/fields/Convert.h"
#include "match/display/BingoObjectiveTools.h"
#include "online/clients/StaticData.h"
#include "online/records/BnEvent.h"
#include "platform/widgets/Layout.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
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
       checkmarkRuleA, checkmarkRuleB, PanelReward, buttonShowCallout, panelCallout, Well, WellWidth,
       WellWidthBesideReward)
FIELDS(ResultRewardItem, ImageIcon, LabelCount, IconOverCount)
FIELDS(RewardRows)

void ForgetMatchScreen() {
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ROOMID, 0);
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_SCREEN, "");
}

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
    ShowLines(scoreNeeded, requirement ? requirement->requirement : Text(),
              requirement ? requirement->quantity : 0);
    if (failedReport)
        ShowMarks(failedReport->Report.get(), scoreNeeded);
    else
        ShowReward(roomId);
}

void ObjectivePanelController::InitEvent(const BnEventDto& event,
                                         const BnEventMatchReportResponse* failedReport) {
    const List<BnEventRoomDto>& rooms = event.EventProperties->RoomsInfo;
    const int currentRoom = event.EventInstance ? event.EventInstance->CurrentRoom : 0;
    const int roomIndex = failedReport ? failedReport->RoomIndex : currentRoom;
    if (roomIndex < 0 || roomIndex >= std::ssize(rooms)) {
        LabelScore->Caption = LabelRequirement->Caption = "";  // don't keep another room's texts
        return;
    }
    const BnEventRoomDto& room = rooms[std::size_t(roomIndex)];
    // Each number of cards has its own thresholds, but the first star needs the same score for all.
    const bool hasScore = !room.StarThresholds.empty() && !room.StarThresholds.back().Scores.empty();
    const std::int64_t scoreNeeded = hasScore ? room.StarThresholds.back().Scores.front() : 0;
    ShowLines(scoreNeeded, room.RequirementType, room.RequirementQuantity);
    if (failedReport)
        ShowMarks(failedReport->Report.get(), scoreNeeded);
}

void ObjectivePanelController::ShowLines(std::int64_t scoreNeeded, const std::string& requirement,
                                         std::int64_t quantity) {
    LabelScore->Caption =
        BingoObjectiveTools::GetPluralizedRequirementKey(BnRequirementType::Score, scoreNeeded);
    LabelRequirement->Caption =
        requirement.empty() ? "" : BingoObjectiveTools::GetPluralizedRequirementKey(requirement, quantity);
}

void ObjectivePanelController::ShowReward(std::int64_t roomId) {
    constexpr int RoomThatExplainsRewards = 3;
    const std::int64_t itemDefId = BingoService::Data->TryGetRoomRewardItem(roomId).value_or(0);
    const std::int64_t quantity = BingoService::Inventory->GetQuantity(itemDefId);
    const bool isToBeWon = itemDefId != 0 && quantity <= 0;
    if (PanelReward)
        PanelReward->SetRewardIcon(itemDefId, quantity);
    if (Well) {
        constexpr float IconAndMargins = 88;
        Well->Size.X = itemDefId != 0 ? WellWidthBesideReward : WellWidth;
        LabelScore->Size.X = LabelRequirement->Size.X = (Well->Size.X - IconAndMargins) / Object().Scale.X;
    }
    if (buttonShowCallout)
        buttonShowCallout->IsClickable = isToBeWon;
    ShowCallout(isToBeWon && roomId == RoomThatExplainsRewards);
}

void ObjectivePanelController::ShowMarks(const BnMatchReportDto* report, std::int64_t scoreNeeded) {
    if (!report || report->Requirements.IsAbsent())
        return;
    const auto getMark = [](bool isDone) { return isDone ? "UI_success" : "UI_fail"; };
    checkmarkRuleA->Image = getMark(report->Score >= scoreNeeded);
    checkmarkRuleB->Image = report->Requirements.empty() ? "" : getMark(report->Requirements.front().IsMet);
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

void RewardRows::Show(std::span<const BnItemQuantityDto> items) {
    BingoService::Pool->SafeSetObjectClones(Rows, "RewardItem", RewardItemDisplayMax, Object());
    for (const Ref<ResultRewardItem>& row : Rows)
        row->Object().SetActive(false);

    auto next = Rows.begin();
    for (const auto& [itemDefId, quantity] : items) {
        if (next == Rows.end() || !BingoService::Art->HasSpriteNameByItemDefId(itemDefId) ||
            !BingoService::InventoryTools->GetItemDef(itemDefId))
            continue;
        ResultRewardItem& row = **next++;
        row.SetSprite(BingoService::Art->GetSpriteNameByItemDefId(itemDefId));
        row.SetQuantity(quantity);
        row.Object().SetActive(true);
    }
    Ref(Object().Find<Grid>())->Reposition();
}

void RewardRows::ShowWon(std::vector<BnItemQuantityDto> changes) {
    std::erase_if(changes, [](const BnItemQuantityDto& item) {
        return item.Quantity <= 0 ||
               BingoService::InventoryTools->HasItemDefTag(item.ItemDefId, BnItemDefTag::Progress);
    });
    Show(changes);
}

}  // namespace bingo
