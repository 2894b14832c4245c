#pragma once
#include "map/ResultPanels.h"
#include "online/records/BnEvent.h"
#include "ui/UIScreen.h"

namespace bingo {

class GameEventProgressPanel;
class PippetsFeelings;

// The popup after the match of an event: stars and rewards, or what was missing, and the player's progress.
class PopupGameEventPostGameplay : public Popup {
  public:
    void Setup(const BnEventMatchReportResponse& response, std::function<void()> callbackTryNone = {},
               std::function<void()> callbackTryNext = {}, std::function<void()> callbackTryAgain = {});
    int RoomId() const { return _response.RoomIndex; }
    bool LevelPass() const { return _response.Report && _response.Report->Outcome == MatchOutcome::Win; }

    void TryNone() { CloseAndRun(std::exchange(_callbackTryNone, {})); }
    void TryNext() { CloseAndRun(std::exchange(_callbackTryNext, {})); }
    void TryAgain() { CloseAndRun(std::exchange(_callbackTryAgain, {})); }
    void OnBack() override { TryNone(); }

    Ref<Label> LabelTitle, LabelSubtitleSuccess, LabelSubtitleFailure;
    Ref<SceneObject> PanelSuccess, PanelFailure;
    Ref<PippetsFeelings> Pippet;
    Ref<TrophyPanelController> TrophyPanel;
    Ref<ObjectivePanelController> ObjectivePanel;
    Ref<RewardRows> Rewards;
    Ref<GameEventProgressPanel> ProgressPanel;

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    void ShowRewards();
    void ShowWin(const BnEventDto& event);
    void ShowLoss(const BnEventDto& event);

    BnEventMatchReportResponse _response;
    std::function<void()> _callbackTryNone, _callbackTryNext, _callbackTryAgain;
};

}  // namespace bingo
