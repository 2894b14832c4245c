#pragma once
#include "map/ResultPanels.h"
#include "map/board/LeaderboardScreen.h"
#include "online/records/BnMatch.h"
#include "ui/PippetsFeelings.h"
#include "ui/UIScreen.h"

namespace bingo {

// The popup after a match of the story: stars, score and rewards, or what was missing. Each way out stores
// the next room in the world state, then runs its callback.
class PopupPostGameplay : public Popup {
  public:
    void Init(const BnMatchReportResponse& response, std::function<void()> callbackTryNone = {},
              std::function<void()> callbackTryNext = {}, std::function<void()> callbackTryAgain = {});

    void TryNone();   // stores 0: the player chooses on the map
    void TryNext();   // stores the next room, or the same if it was the last
    void TryAgain();  // stores the same room
    void OnBack() override { TryNone(); }

    Ref<Label> LabelTitle, LabelScore;
    Ref<LeaderboardScreen> Board;
    Ref<PippetsFeelings> Pippet;
    Ref<SceneObject> PanelSuccess, PanelFailure;
    Ref<TrophyPanelController> TrophyPanel;
    Ref<ObjectivePanelController> ObjectivePanel;
    Ref<RewardRows> Rewards;

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    void ShowRewards();
    void Leave(std::int64_t nextRoomId, std::function<void()>& callback);

    BnMatchReportResponse _response;
    std::function<void()> _callbackTryNone, _callbackTryNext, _callbackTryAgain;
};

}  // namespace bingo
