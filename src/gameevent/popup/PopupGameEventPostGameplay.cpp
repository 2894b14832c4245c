#include "gameevent/popup/PopupGameEventPostGameplay.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/ServiceGameEvent.h"
#include "gameevent/panel/GameEventProgressPanel.h"
#include "player/InventoryTools.h"
#include "ui/PippetsFeelings.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(PopupGameEventPostGameplay, BASE(Popup), CALL(TryNone), CALL(TryNext), CALL(TryAgain), LabelTitle,
       LabelSubtitleSuccess, LabelSubtitleFailure, PanelSuccess, PanelFailure, Pippet, TrophyPanel,
       ObjectivePanel, Rewards, ProgressPanel)

void PopupGameEventPostGameplay::Setup(const BnEventMatchReportResponse& response,
                                       std::function<void()> callbackTryNone,
                                       std::function<void()> callbackTryNext,
                                       std::function<void()> callbackTryAgain) {
    _response = response;
    _callbackTryNone = std::move(callbackTryNone);
    _callbackTryNext = std::move(callbackTryNext);
    _callbackTryAgain = std::move(callbackTryAgain);
}

void PopupGameEventPostGameplay::OnPush() {
    const GameEventPtr event = BingoService::GameEvent->GetEvent(_response.EventId);
    if (!event)
        return;  // the texts and the path need it
    BingoService::Audio->PlaySfx(AudioDefs::ROUND_OVER);
    BingoService::Analytics->OnPostGameScreenShown();
    ProgressPanel->Setup(*event);
    ShowRewards();

    PanelSuccess->SetActive(LevelPass());
    PanelFailure->SetActive(!LevelPass());
    if (LevelPass())
        ShowWin(*event);
    else
        ShowLoss(*event);

    if (IsEventComplete(*event))
        BingoService::Analytics->GameEventComplete(event->EventId, event->EventProperties->TypeKey,
                                                   int(GetLeaderboardEntries(*event).size()));
    AppStateController::EnterAppState(AppStateName::Results);
}

void PopupGameEventPostGameplay::ShowRewards() {
    std::vector<BnItemQuantityDto> items;
    for (const auto [itemDefId, quantity] :
         InventoryTools::GetItemMapFromDeltas(_response.TxOutputReward.get()))
        items.push_back({itemDefId, quantity});
    Rewards->ShowWon(std::move(items));
    if (_response.TxOutputReward)
        BingoService::Analytics->OnCurrencyChanged(CurrencyChange::EVENT_LEVEL_REWARD);
}

void PopupGameEventPostGameplay::ShowWin(const BnEventDto& event) {
    const std::string outcome = IsEventComplete(event) ? "Complete" : "Win";
    LabelTitle->Caption = GetEventText(event, "GE_PostGame_{}_Title_" + outcome);
    LabelSubtitleSuccess->Caption = GetEventText(event, "GE_PostGame_{}_Subtitle_" + outcome);
    TrophyPanel->SetRatingAnimated(_response.Report->StarEarned);
    if (IsEventComplete(event))
        Pippet->Ecstatic();
    else
        Pippet->FeelAboutResult(true, _response.Report->StarEarned);
}

void PopupGameEventPostGameplay::ShowLoss(const BnEventDto& event) {
    LabelTitle->Caption = GetEventText(event, "GE_PostGame_{}_Title_Lose");
    LabelSubtitleFailure->Caption = GetEventText(event, "GE_PostGame_{}_Subtitle_Lose");
    ObjectivePanel->InitEvent(event, &_response);
    Pippet->Sad();
}

void PopupGameEventPostGameplay::OnPop() {
    ForgetMatchScreen();
}

}  // namespace bingo
