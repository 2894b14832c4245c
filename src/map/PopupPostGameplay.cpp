#include "map/PopupPostGameplay.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "online/clients/StaticData.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"

namespace bingo {

FIELDS(PopupPostGameplay, BASE(Popup), CALL(TryNone), CALL(TryNext), CALL(TryAgain), LabelTitle, LabelScore,
       Board, Pippet, PanelSuccess, PanelFailure, TrophyPanel, ObjectivePanel, Rewards)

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
    AppStateController::EnterAppState(AppStateName::Results);
}

void PopupPostGameplay::ShowRewards() {
    std::vector<BnItemQuantityDto> items;
    if (const auto* const output = GetSuccessfulItemTxOutput(_response.TxOutputReward.get()))
        for (const ItemDelta& delta : output->itemDeltas)
            items.push_back({delta.itemDef_id, delta.quantityDelta});
    Rewards->ShowWon(std::move(items));
}

void PopupPostGameplay::TryNone() {
    Leave(0, _callbackTryNone);
}

void PopupPostGameplay::TryNext() {
    Leave(std::min(BingoService::Data->GetRoomIdMax() - 1, _response.RoomId) + 1, _callbackTryNext);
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
    ForgetMatchScreen();
}

}  // namespace bingo
