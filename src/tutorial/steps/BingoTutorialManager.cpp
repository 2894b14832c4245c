#include "tutorial/steps/BingoTutorialManager.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/BingoService.h"
#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "app/time/ServiceTick.h"
#include "foundation/text/StringTools.h"
#include "match/BingoGame.h"
#include "online/records/BnCommon.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/User.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

constexpr auto ParamKeyMinCharacterCount = "MinCharacterCount";
constexpr auto ParamKeyPopup = "Popup";
constexpr auto ParamKeyCustomEvent = "CustomEvent";

std::int64_t GetRoomId() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
}

bool IsFor(const Tutorial& tutorial, GameEvent trigger, std::int64_t roomId) {
    return tutorial.GameEvent == trigger && tutorial.Dto.roomId == roomId;
}

bool TestLevelRequirements(const Tutorial& tutorial) {
    return GetRoomId() >= tutorial.Dto.roomId.value_or(0);
}

bool TestParamRequirements(const Tutorial& tutorial) {
    const Value& minimum = tutorial.Meta[ParamKeyMinCharacterCount];
    const auto* const count = minimum.As<std::int64_t>();
    if (!count)
        return minimum.IsNull();
    return BingoService::CollectionItems->GetCharacterCountByCharacterState(CharacterState::Rescued) >=
           *count;
}

bool MeetsConditions(const Tutorial& tutorial, GameEvent trigger, std::string_view paramKey,
                     std::string_view paramValue) {
    return tutorial.GameEvent == trigger && tutorial.Meta[paramKey] == paramValue &&
           TestLevelRequirements(tutorial) && TestParamRequirements(tutorial);
}

// In the match of an event, "RoomID" still names a room of the story.
bool IsEventMatch() {
    const auto& meta = BingoService::Game->Meta;
    return meta && meta->Type == BnMatchType::MatchEvent;
}

}  // namespace

void BingoTutorialManager::Init(ServiceTick& serviceTick, const List<BnTutorialDto>& tutorials) {
    if (IsInitialized())
        return;
    const std::vector<std::string> progress = ReadProgress();
    _masterTutorials.clear();
    for (const BnTutorialDto& dto : tutorials) {
        if (SkipsAll || std::ranges::count(progress, std::to_string(dto.id)) > 0)
            continue;
        try {
            const auto tutorial = std::make_shared<Tutorial>(dto);
            std::erase_if(_masterTutorials,
                          [&](const TutorialPtr& other) { return other->Dto.id == dto.id; });
            _masterTutorials.push_back(tutorial);
        } catch (const std::runtime_error& error) {
            LogWarning(fmt::format("Tutorial {} is left out: {}", dto.id, error.what()));
        }
    }
    PopupDialog = BingoService::Application->FindComponent<BingoTutorialDialogPopup>();
    PopupArrow = BingoService::Application->FindComponent<BingoTutorialArrowPopup>();
    _serviceTick = &serviceTick;
    Listen();
    IsEnabled = true;
}

void BingoTutorialManager::Deinit() {
    if (!IsInitialized())
        return;
    _listening.End();
    Interrupt();
    _filteredTutorials.clear();
    _serviceTick = nullptr;
    IsEnabled = false;
}

void BingoTutorialManager::Listen() {
    using Self = BingoTutorialManager;
    const auto toBus = [&]<class T>(void (Self::*handle)(const T&)) {
        _listening.To(BingoService::EventBus->Of<T>(), {this, handle});
    };
    toBus(&Self::HandleAppStateChanged);
    toBus(&Self::HandleGameStateChanged);
    toBus(&Self::HandleFlipperBall);
    toBus(&Self::HandlePowerPlayActivated);
    toBus(&Self::HandlePowerPlayCompleted);
    toBus(&Self::HandleTutorialEvent);
    _listening.To(BingoService::Screen->OnScreenPushed, {this, &Self::HandleScreenPushed});
    _listening.To(BingoService::Screen->OnScreenPopped, {this, &Self::HandleScreenPopped});
    _listening.To(_serviceTick->OnTick, {this, &Self::Tick});
}

// --- Running ---

void BingoTutorialManager::Tick(const double&) {
    if (!IsEnabled)
        return;
    TickActiveTutorial();
    StartNextTutorial();
}

void BingoTutorialManager::TickActiveTutorial() {
    const TutorialPtr tutorial = _activeTutorial;
    if (!tutorial || !IsEnabled || _isTicking)
        return;
    _isTicking = true;
    const bool hasEnded = tutorial->TickBehaviour();
    _isTicking = false;
    if (!hasEnded || tutorial != _activeTutorial)  // its own tree may have changed the state
        return;
    if (tutorial->Succeeded)
        return MarkCurrentTutorialComplete();
    _activeTutorial.reset();
    HidePopups();
}

// Does nothing while a tree is being ticked: starting its tutorial again would destroy it.
void BingoTutorialManager::StartNextTutorial() {
    if (_activeTutorial || _tutorialQueue.empty() || _isTicking)
        return;
    const TutorialPtr next = _tutorialQueue.front();
    _tutorialQueue.pop_front();
    if (next->Begin())
        _activeTutorial = next;
}

void BingoTutorialManager::SendTutorialEvent(std::string_view eventName) {
    if (_activeTutorial)
        _activeTutorial->PushEventToBlackboard(eventName);
}

void BingoTutorialManager::StopCurrentTutorial(bool reset) {
    if (!_activeTutorial)
        return;
    _activeTutorial->Stop(reset);
    reset ? _activeTutorial.reset() : MarkCurrentTutorialComplete();
}

void BingoTutorialManager::Interrupt() {
    StopCurrentTutorial(true);
    _tutorialQueue.clear();
    HidePopups();
}

void BingoTutorialManager::HidePopups() {
    if (PopupDialog)
        PopupDialog->Hide(true);
    if (PopupArrow)
        PopupArrow->Hide(true);
}

// --- Progress ---

void BingoTutorialManager::MarkCurrentTutorialComplete() {
    const TutorialPtr done = std::exchange(_activeTutorial, nullptr);
    BingoService::Analytics->TutorialComplete(done->Dto);
    std::erase(_masterTutorials, done);
    if (!IsPersistent)
        return;

    std::vector<std::string> progress = ReadProgress();
    if (const std::string id = std::to_string(done->Dto.id); std::ranges::count(progress, id) == 0)
        progress.push_back(id);
    BingoService::Preferences->Set(ProgressKey, fmt::format("{}", fmt::join(progress, ",")));
    if (_masterTutorials.empty())
        BingoService::Preferences->Set(CompleteKey, true);
}

std::vector<std::string> BingoTutorialManager::ReadProgress() const {
    if (!IsPersistent || !BingoService::Preferences->Has(ProgressKey))
        return {};
    const Text text = BingoService::Preferences->Get<Text>(ProgressKey);
    const std::vector<std::string_view> ids = Split(text, ',');
    return {ids.begin(), ids.end()};
}

// --- Triggers ---

// Queues the candidates that are due. They stop being candidates, so none is queued twice in a state.
void BingoTutorialManager::QueueEach(const std::function<bool(const Tutorial&)>& isDue) {
    for (const TutorialPtr& tutorial : std::vector(_filteredTutorials)) {
        if (!isDue(*tutorial))
            continue;
        std::erase(_filteredTutorials, tutorial);
        tutorial->IsQueued = true;
        _tutorialQueue.push_back(tutorial);
        StartNextTutorial();
    }
}

void BingoTutorialManager::EnqueueTutorial(std::int64_t tutorialId) {
    QueueEach([&](const Tutorial& each) {
        return each.GameEvent == GameEvent::Manual && each.Dto.id == tutorialId;
    });
}

void BingoTutorialManager::HandleAppStateChanged(const OnAppStateChanged& change) {
    const std::string& state = change.AppState;
    if (state != AppStateName::GamePlay && state != AppStateName::Map && state != AppStateName::LevelSelect)
        return;
    TickActiveTutorial();  // the tap that changed the state may be what the tutorial waited for
    Interrupt();
    _filteredTutorials.clear();
    for (const TutorialPtr& tutorial : _masterTutorials) {
        tutorial->IsActive = tutorial->IsQueued = false;
        if (tutorial->Dto.appState == state)
            _filteredTutorials.push_back(tutorial);
    }
    if (state == AppStateName::Map)
        QueueForMap();
    else if (state == AppStateName::LevelSelect)
        QueueForLevelSelect();
}

void BingoTutorialManager::QueueForMap() {
    QueueEach([this](const Tutorial& each) {
        return IsFor(each, GameEvent::EnterMapFromGame, _lastPlayedRoomId) ||
               (each.GameEvent == GameEvent::EnterMapFromLoad && _lastPlayedRoomId == 0) ||
               (each.GameEvent == GameEvent::EnterMap && each.Dto.roomId >= _lastPlayedRoomId);
    });
}

void BingoTutorialManager::QueueForLevelSelect() {
    const std::int64_t progress = BingoService::User->GetProgress();
    if (_lastPlayedRoomId <= progress)
        QueueEach([&](const Tutorial& each) {
            return IsFor(each, GameEvent::EnterMapFromGame, _lastPlayedRoomId);
        });
    if (GetRoomId() > progress)
        QueueEach([](const Tutorial& each) { return IsFor(each, GameEvent::None, GetRoomId()); });
}

void BingoTutorialManager::HandleGameStateChanged(const OnGameStateChanged& change) {
    _lastPlayedRoomId = GetRoomId();
    const std::string lastGameState = std::exchange(_currentGameState, change.State);
    const auto queueForRoom = [this](GameEvent trigger) {
        if (!IsEventMatch())
            QueueEach([&](const Tutorial& each) { return IsFor(each, trigger, _lastPlayedRoomId); });
    };
    if (change.State == AppState::BINGO_GAME_STATE_HAS_SETUP)
        queueForRoom(GameEvent::PostGameSetup);
    else if (change.State == AppState::BINGO_GAME_STATE_PLAY)
        queueForRoom(GameEvent::PostGameObjectives);
    else if (change.State.empty() && lastGameState == AppState::BINGO_GAME_STATE_PLAY)
        Interrupt();
}

void BingoTutorialManager::HandleScreenPushed(const UIScreen& screen) {
    if (_activeTutorial && _activeTutorial->GameEvent == GameEvent::PopupPushed) {
        StopCurrentTutorial(true);
        HidePopups();
    }
    QueueEach([&](const Tutorial& each) {
        return MeetsConditions(each, GameEvent::PopupPushed, ParamKeyPopup, screen.ClassName());
    });
}

void BingoTutorialManager::HandlePowerPlayCompleted(const OnPowerPlayCompleted&) {
    SendTutorialEvent("PowerPlayCompleted");
    if (BingoService::Inventory->GetQuantity(BnItemDefId::TREATS) <= 0)
        QueueEach([](const Tutorial& each) {
            return MeetsConditions(each, GameEvent::CustomEventTrigger, ParamKeyCustomEvent,
                                   "TreatsDepleted");
        });
}

}  // namespace bingo
