#include "map/PopupPostGameplay.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/scene/ServiceArt.h"
#include "online/clients/StaticData.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"

namespace bingo {

FIELDS(PopupPostGameplay, BASE(Popup), CALL(TryNone), CALL(TryNext), CALL(TryAgain), LabelTitle, LabelScore,
       Board, Pippet, PanelSuccess, PanelFailure, TrophyPanel, ObjectivePanel, ResultPanelGrid,
       ResultRewardItems)

void PopupPostGameplay::Init(const BnMatchReportResponse& response, std::function<void()> callbackTryNone,
                             std::function<void()> callbackTryNext, std::function<void()> callbackTryAgain) {
    _response = response;
    _callbackTryNone = std::move(callbackTryNone);
    _callbackTryNext = std::move(callbackTryNext);
    _callbackTryAgain = std::move(callbackTryAgain);
}

void PopupPostGameplay::OnPush() {
    constexpr float CountSeconds = 1;
    const BnMatchReportDto report = _response.Report ? *_response.Report : BnMatchReportDto();
    const bool isWon = report.Outcome == MatchOutcome::Win;
    BingoService::Audio->PlaySfx(AudioDefs::ROUND_OVER);
    LabelTitle->Caption = BingoService::Localization->Get("Level", {{"[level]", _response.RoomId}});
    BingoService::Analytics->OnPostGameScreenShown();
    Pippet->FeelAboutResult(isWon, report.StarEarned);
    PanelSuccess->SetActive(isWon);
    PanelFailure->SetActive(!isWon);
    if (isWon)
        TrophyPanel->SetRatingAnimated(report.StarEarned);
    else
        ObjectivePanel->InitRoom(_response.RoomId, &_response);

    StartTween<UITweenLabelValue>(LabelScore->Object(), 0, 0);
    StartTween<UITweenLabelValue>(LabelScore->Object(), CountSeconds, double(report.Score));
    ShowRewards();
    Board->Init(_response.RoomId, &_response);
    BingoService::Analytics->LevelPlayed(&_response);
    AppStateController::EnterAppState("Results");
}

void PopupPostGameplay::ShowRewards() {
    for (const Ref<ResultRewardItem>& item : ResultRewardItems)
        item->Object().SetActive(false);
    const auto* const output = GetSuccessfulItemTxOutput(_response.TxOutputReward.get());
    if (!output)
        return;

    auto item = ResultRewardItems.begin();
    for (const ItemDelta& delta : output->itemDeltas) {
        const std::int64_t id = delta.itemDef_id;
        const bool isShown = delta.quantityDelta > 0 && BingoService::Art->HasSpriteNameByItemDefId(id) &&
                             BingoService::InventoryTools->GetItemDef(id) &&
                             !BingoService::InventoryTools->HasItemDefTag(id, BnItemDefTag::Progress);
        if (!isShown || item == ResultRewardItems.end())
            continue;
        ResultRewardItem& slot = **item++;
        slot.SetSprite(BingoService::Art->GetSpriteNameByItemDefId(id));
        slot.SetQuantity(delta.quantityDelta);
        slot.Object().SetActive(true);
    }
    ResultPanelGrid->Reposition();
}

void PopupPostGameplay::TryNone() {
    Leave(0, _callbackTryNone);
}

void PopupPostGameplay::TryNext() {
    Leave(std::min(BingoService::Data->GetRoomIdMax(), _response.RoomId + 1), _callbackTryNext);
}

void PopupPostGameplay::TryAgain() {
    Leave(_response.RoomId, _callbackTryAgain);
}

void PopupPostGameplay::Leave(std::int64_t nextRoomId, std::function<void()>& callback) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID_NEXT, nextRoomId);
    CloseAndRun(std::exchange(callback, {}));
}

void PopupPostGameplay::OnPop() {
    Board->Deinit();
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ROOMID, 0);
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_SCREEN, "");
}

}  // namespace bingo
