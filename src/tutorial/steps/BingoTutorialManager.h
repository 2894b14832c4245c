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

// Starts the tutorials that the player hasn't done yet when their moment comes, and runs one at a time. Each
// has one try for each stay in its application state. What is done belongs to the device, not the account.
class BingoTutorialManager {
  public:
    static constexpr auto ProgressKey = "TutorialProgress";  // the ids of those that are done: "1,5,2"
    static constexpr auto CompleteKey = "TutorialsComplete";

    BingoTutorialManager() = default;
    ~BingoTutorialManager() { Deinit(); }
    BingoTutorialManager(const BingoTutorialManager&) = delete;

    void Init(ServiceTick& serviceTick, const List<BnTutorialDto>& tutorials);  // only the first time counts
    void Deinit();
    bool IsInitialized() const { return _serviceTick; }

    bool TutorialActive() const { return _activeTutorial != nullptr; }
    bool TutorialPending() const { return !_tutorialQueue.empty(); }
    const Tutorial* ActiveTutorial() const { return _activeTutorial.get(); }

    void EnqueueTutorial(std::int64_t tutorialId);       // a manual one, if it is due in this state
    void SendTutorialEvent(std::string_view eventName);  // screens send an OnTutorialEvent
    void StopCurrentTutorial(bool reset);                // without reset it counts as done
    void Interrupt();  // the guide falls silent; what ran or waited comes again another time

    bool IsEnabled = false;    // else one that has begun is not ticked
    bool IsPersistent = true;  // else the progress is neither read nor written
    bool SkipsAll = false;     // set before Init: as if all were done
    Ref<BingoTutorialDialogPopup> PopupDialog;
    Ref<BingoTutorialArrowPopup> PopupArrow;

  private:
    using TutorialPtr = std::shared_ptr<Tutorial>;  // it may be done while its own tree is being ticked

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
    void QueueEach(const std::function<bool(const Tutorial&)>& isDue);  // of the candidates
    void StartNextTutorial();
    void MarkCurrentTutorialComplete();
    void HidePopups();
    std::vector<std::string> ReadProgress() const;

    ServiceTick* _serviceTick = nullptr;
    std::vector<TutorialPtr> _masterTutorials;    // all that are not done, in the order of their rows
    std::vector<TutorialPtr> _filteredTutorials;  // the candidates: of this state, and not yet tried in it
    std::deque<TutorialPtr> _tutorialQueue;
    TutorialPtr _activeTutorial;
    bool _isTicking = false;
    std::int64_t _lastPlayedRoomId = 0;
    std::string _currentGameState;
    Listening _listening;
};

}  // namespace bingo
