#pragma once
#include <deque>

#include "app/Events.h"
#include "app/TutorialEvent.h"
#include "foundation/Listening.h"
#include "tutorial/steps/Tutorial.h"
#include "tutorial/steps/TutorialPopups.h"

namespace bingo {

class ServiceTick;
class UIScreen;

// The tutorials that the player hasn't completed. They start at their triggers, one at a time, and each only
// once until the application state changes. Progress belongs to the device, not the account.
class BingoTutorialManager {
  public:
    static constexpr auto ProgressKey = "TutorialProgress";  // the ids of completed tutorials: "1,5,2"
    static constexpr auto CompleteKey = "TutorialsComplete";

    BingoTutorialManager() = default;
    ~BingoTutorialManager() { Deinit(); }
    BingoTutorialManager(const BingoTutorialManager&) = delete;

    void Init(ServiceTick& serviceTick, const List<BnTutorialDto>& tutorials);  // further calls do nothing
    void Deinit();
    bool IsInitialized() const { return _serviceTick; }

    bool TutorialActive() const { return _activeTutorial != nullptr; }
    bool TutorialPending() const { return !_tutorialQueue.empty(); }
    const Tutorial* ActiveTutorial() const { return _activeTutorial.get(); }

    void EnqueueTutorial(std::int64_t tutorialId);       // only a Manual one of the current state
    void SendTutorialEvent(std::string_view eventName);  // screens send an OnTutorialEvent instead
    void StopCurrentTutorial(bool reset);                // if not reset, it counts as completed
    void Interrupt();  // hides the guide; drops running and queued tutorials until the state changes

    bool IsEnabled = false;    // if false, a running tutorial isn't ticked
    bool IsPersistent = true;  // if false, progress is neither read nor saved
    bool SkipsAll = false;     // set before Init: treats all as completed
    Ref<BingoTutorialDialogPopup> PopupDialog;
    Ref<BingoTutorialArrowPopup> PopupArrow;

  private:
    using TutorialPtr = std::shared_ptr<Tutorial>;  // in several of the lists below at once

    void Listen();
    void Tick(const double& seconds);
    void TickActiveTutorial();

    void HandleAppStateChanged(const OnAppStateChanged& change);
    void HandleGameStateChanged(const OnGameStateChanged& change);
    void HandleScreenPushed(const UIScreen& screen);
    void HandlePowerPlayCompleted(const OnPowerPlayCompleted&);
    void HandleScreenPopped(const UIScreen&) { SendTutorialEvent("PopupPopped"); }
    void HandlePowerPlayActivated(const OnPowerPlayActivated&) { SendTutorialEvent("PowerPlayActivated"); }
    void HandleFlipperBall(const OnFlipperBallActivated&) { SendTutorialEvent("FlipperBallActivated"); }
    void HandleTutorialEvent(const OnTutorialEvent& event) { SendTutorialEvent(event.Name); }

    void QueueForMap();
    void QueueForLevelSelect();
    void QueueEach(const std::function<bool(const Tutorial&)>& isDue);  // queues the candidates that are due
    void StartNextTutorial();
    void MarkCurrentTutorialComplete();
    void HidePopups();
    std::vector<std::string> ReadProgress() const;

    ServiceTick* _serviceTick = nullptr;
    std::vector<TutorialPtr> _masterTutorials;    // all unfinished ones, in the order of their rows
    std::vector<TutorialPtr> _filteredTutorials;  // candidates: of the current state, not yet queued in it
    std::deque<TutorialPtr> _tutorialQueue;
    TutorialPtr _activeTutorial;
    bool _isTicking = false;
    std::int64_t _lastPlayedRoomId = 0;
    std::string _currentGameState;
    Listening _listening;
};

}  // namespace bingo
