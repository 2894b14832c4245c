#include "flows/BingoFlowGameplayStart.h"

#include <fmt/format.h>

#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/ServiceArt.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "flows/BingoFlowBootstrap.h"
#include "flows/BingoFlowEventMap.h"
#include "flows/BingoFlowGameplayCountdown.h"
#include "flows/BingoFlowGameplayDuration.h"
#include "flows/BingoFlowGameplayToMap.h"
#include "flows/BingoFlowTools.h"
#include "flows/OnlineLists.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "map/BingoSceneEventTools.h"
#include "match/BingoGame.h"
#include "match/display/BingoSceneGameplay.h"
#include "match/popup/GameplayPopups.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/StaticData.h"
#include "platform/system/ScreenSaver.h"
#include "player/BingoOnlineManager.h"
#include "player/CollectionItems.h"
#include "player/User.h"
#include "powerplay/PowerPlayManager.h"
#include "tutorial/story/ShowStory.h"
#include "tutorial/tips/GameplayTipManager.h"
#include "tutorial/tips/PopupGameplayTip.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupBackground.h"

namespace bingo {
namespace {

Routine<PicturePtr> LoadChapterBackground(std::int64_t roomId) {
    const BnRoomDto* const room = BingoService::Data->GetRoomById(roomId);
    return BingoSceneEventTools::DoRoomBackground(
        BingoSceneEventTools::GetBackgroundAssetNameStory(room ? room->chapterId : 1));
}

// Returns how long a tip stays at least, however fast the match loads. New texts stay longer.
double TakeTipSeconds(const std::string& text) {
    const ServiceConfig& config = *BingoService::Config;
    const double seconds = config.QueryAsJson("Timing_Gameplay_Tip", 3.0);
    const std::string key = "TipShown_" + text;
    if (BingoService::Preferences->Has(key))
        return seconds;
    BingoService::Preferences->Set(key, true);
    return std::max(seconds, config.QueryAsJson("Timing_Gameplay_NewTip", 0.0));
}

// Loads the scene before the player pays, since it can fail. Returns false after an error that only lets the
// player quit: no room could be played.
Routine<bool> LoadScene() {
    try {
        co_await BingoService::SceneGameplay->Load();
        co_return true;
    } catch (const std::runtime_error& error) {
        LogError(error.what());
    }
    BingoFlowTools::CloseScreens();
    BingoPopup::ShowErrorQuit("Warning_Content_Damaged");
    co_return false;
}

Routine<> LeadToStore() {
    if (co_await BingoFlowTools::ShowMap())
        BingoService::Navigation->OpenStore(StoreGroup::Diamonds, /*fromInsufficientFunds=*/true);
}

Routine<PicturePtr> LoadEventBackground(const BnEventDto& event) {
    return BingoSceneEventTools::DoRoomBackground(
        BingoSceneEventTools::GetBackgroundAssetNameEvent(event.EventProperties->ThemeKey));
}

// Touches are blocked until the match begins, so it mustn't wait for a power play that never ends.
Routine<> RunPassivePowerPlays() {
    constexpr int MaxSteps = 15 * Clock::StepsPerSecond;
    PowerPlayManager& passives = *BingoService::PowerPlayManager;
    BingoGame& game = *BingoService::Game;
    passives.ApplyEffects(BingoService::CollectionItems->GetCharacterIds(CharacterState::Rescued));
    for (int step = 0; passives.HasBehaviours(); ++step) {
        if (step == MaxSteps) {
            LogWarning("The passive power plays don't end; the match begins without them");
            game.HopperPaused = false;  // one may have held the balls back
            co_return;
        }
        co_await NextStep();
        passives.Tick();
        game.Tick();
    }
}

}  // namespace

Routine<> BingoFlowGameplayStart::Do() {
    const Clock& time = BingoService::Application->Time;
    const GameEventPtr event = IsEvent() ? BingoService::GameEvent->GetEvent(_config.EventId) : nullptr;
    if (IsEvent() && !event)
        co_return GiveUp();
    if (IsBehindOverdueReport(_config)) {
        const BingoPopup::WaitingPopup waiting;
        BingoService::Online->Factory.RetryOverdueNow();
        co_await BingoSceneEventTools::ResyncEvents();
    }
    if (HasMovedOn() || IsBehindOverdueReport(_config))
        co_return GiveUp();
    Enter();
    co_await BingoFlowTools::ClearScreens();
    std::optional<InteractionBlock> block(std::in_place);
    Darkness darkness;
    co_await darkness.FadeOut();
    BingoSceneTools::ShowScene("");
    BingoService::Background->Show("Popup_Background");
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_GAMEPLAY);
    const PicturePtr background =
        co_await (event ? LoadEventBackground(*event) : LoadChapterBackground(_config.RoomId));
    BingoService::Background->BackgroundLoaderInterstitial->SetBackground(background);
    BingoService::Background->Fade({}, BingoService::Art->ColourGameplayBackground, false);
    co_await darkness.FadeIn();
    block.reset();
    if (!event)
        co_await BingoFlowTools::ShowStory(_config.RoomId, BnStoryTrigger::Pre);
    block.emplace();
    BingoService::EventBus->Send(OnGameplayLoad());
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);

    const GameplayTipManager& tips = *BingoService::GameplayTip;
    PopupGameplayTip& tip = event ? tips.ShowGameEventTip(*event) : tips.ShowRoomTip(_config.RoomId);
    const double tipEnd = time.RealTime() + TakeTipSeconds(tip.LabelDescription->Caption);
    while (tip.IsTransitioning())
        co_await NextStep();
    if (!co_await LoadScene())
        co_return;
    BingoSceneTools::ShowScene("");
    co_await RequestMatch();
    if (!_config.StartSuccess) {
        BingoService::Screen->PopScreen(tip);
        co_return GiveUp();
    }
    RoomBackgroundLoader& room = *BingoService::SceneGameplay->Gameplay->BackgroundLoader;
    room.SetBackground(background);
    room.Fade(BingoService::Art->ColourGameplayBackgroundFaded, true);
    while (time.RealTime() < tipEnd)
        co_await NextStep();
    BingoService::Screen->PopScreen(tip);  // even if the error of an earlier request covers it
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);

    co_await DoSetup();
    block.reset();
    co_await BingoFlowTools::ClearScreens();  // nothing may cover the cards
    Begin();
}

Routine<> BingoFlowGameplayStart::DoAtOnce() {
    Enter();
    if (!co_await LoadScene())
        co_return;
    co_await RequestMatch();
    if (!_config.StartSuccess) {
        LogError(fmt::format("The server starts no match in room {} with {} cards", _config.RoomId,
                             _config.CardNumber));
        co_return GiveUp();
    }
    const PicturePtr background = co_await LoadChapterBackground(_config.RoomId);
    BingoService::SceneGameplay->Gameplay->BackgroundLoader->SetBackground(background);
    BingoService::Background->Fade(background, Colour(), false);  // for the result popup
    BingoService::Background->Hide();
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_GAMEPLAY);
    Deal();
    co_await RunPassivePowerPlays();
    Begin();
}

void BingoFlowGameplayStart::Enter() const {
    BingoService::Fyber->EnableCacheDownload(false);
    if (!IsEvent()) {
        BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, _config.RoomId);
        BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_CARD_NUMBER, _config.CardNumber);
        BingoService::Preferences->Set(BingoFlowBootstrap::HasPlayedKey, true);
    }
    BingoService::Inventory->ResetDelta();  // only changes from now on are sent
    AppStateController::EnterAppState(AppStateName::GamePlay);
    KeepDisplayAwake(true);  // until a map is shown
}

// Requests a match. The services charge for a room of the story, or check that the event was joined.
Routine<> BingoFlowGameplayStart::RequestMatch() {
    BingoOnlineManager& online = *BingoService::Online;
    const auto& eventMatch = online.Client.BnEventClient->MatchStartResponse;
    const auto& match = online.Client.BnMatchClient->MatchStartResponse;
    _config.StartSuccess = co_await (
        IsEvent() ? BingoService::GameEvent->EventMatchStartNext(_config.EventId, _config.CardNumber,
                                                                 _config.CharacterTeam, _config.Progress)
                  : online.MatchStart(_config.RoomId, _config.CardNumber, _config.CharacterTeam, "",
                                      _config.Progress));
    if (!_config.StartSuccess) {
        const bool isRefused = IsEvent() ? eventMatch.has_value() : match.has_value();
        if (isRefused)  // something may have been spent or won on another device
            co_await BingoSceneEventTools::ResyncEvents();
        co_return;
    }

    const auto take = [this](const auto& response) {
        _config.MatchMeta = response.Meta;
        _config.MatchTuning = response.Tuning;
    };
    if (IsEvent())
        take(*eventMatch);
    else
        take(*match);
    if (const auto mistake = BingoGame::FindMistake(_config.MatchMeta.get(), _config.MatchTuning.get())) {
        LogError(fmt::format("The match of {} {} can't be played: {}", IsEvent() ? "event" : "room",
                             IsEvent() ? _config.EventId : _config.RoomId, *mistake));
        _config.StartSuccess = false;
    }
}

// Returns whether the room was won since it was offered as the next one. It must not be charged for again.
bool BingoFlowGameplayStart::HasMovedOn() const {
    if (!_config.Progress)
        return false;
    if (!IsEvent())
        return BingoService::User->GetProgress() != *_config.Progress;
    const GameEventPtr event = BingoService::GameEvent->GetEvent(_config.EventId);
    return event && GameEventHelper::CurrentRoomIndex(*event) != *_config.Progress;
}

// Returns to the map if the room is already won. Otherwise shows an error, or the store if there are too few
// diamonds.
void BingoFlowGameplayStart::GiveUp() const {
    BingoService::Fyber->EnableCacheDownload(true);  // no match follows
    if (HasMovedOn()) {
        BingoFlowTools::CloseScreens();
        return IsEvent() ? BingoFlowTools::Start(BingoFlowEventGameplayToMap{_config.EventId})
                         : BingoService::Navigation->GoHome();
    }
    const auto& match = BingoService::Online->Client.BnMatchClient->MatchStartResponse;
    // Don't offer the room again while its win is still unreported.
    if (IsBehindOverdueReport(_config))
        BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
    else if (!IsEvent() && match && match->Result == BnMatchStartResult::FAILURE_CANNOT_AFFORD)
        return BingoFlowTools::StartRoutine(LeadToStore);  // diamonds were spent on another device

    // An event is no longer listed once another device has shown its end.
    const GameEventPtr event = BingoService::GameEvent->GetEvent(_config.EventId);
    const bool isOver = IsEvent() && (!event || GameEventHelper::IsEventExpired(*event));
    const char* const reason = isOver ? "GE_Warning_JoinFailed_Expired" : "Warning_Network_Server";
    BingoPopup::ShowError(reason, "", "Btn_OK", "Warning_Title", [config = _config] {
        if (config.MatchType == BnMatchType::MatchEvent)
            BingoFlowTools::Start(BingoFlowEventMapToCampaignMap());
        else
            BingoFlowTools::Start(BingoFlowGameplayToMap{config.Progress});
    });
}

Routine<> BingoFlowGameplayStart::DoSetup() {
    Deal();
    co_await NextStep();
    BingoService::Background->Hide();
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayStart_a", 0.5);

    auto& objectives = BingoPopup::Show<PopupGameplayObjectives>();
    BingoService::Background->Fade({}, BingoService::Art->ColourGameplayBackgroundFaded, true);
    co_await BingoFlowGameplayCountdown().Do();
    while (objectives.IsTransitioning())
        co_await NextStep();
    objectives.CountdownFinished();
    BingoService::Screen->PopScreen(objectives);
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayStart_d", 1.2);
    co_await RunPassivePowerPlays();
}

void BingoFlowGameplayStart::Deal() const {
    BingoGame& game = *BingoService::Game;
    BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
    BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_DATA_LOADED);
    game.InitGameplay(_config.MatchMeta, _config.MatchTuning);
    BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_HAS_SETUP);
    BingoService::EventBus->Send(OnGameplayInit{game});
}

void BingoFlowGameplayStart::Begin() const {
    BingoService::EventBus->Send(OnGameplayBegin());
    BingoFlowTools::Start(BingoFlowGameplayDuration(_config));
    BingoService::EventBus->Send(OnInventoryUpdated());
}

}  // namespace bingo
