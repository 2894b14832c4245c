#include "flows/BingoFlowGameplayStart.h"

#include <fmt/format.h>

#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/ServiceArt.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "flows/BingoFlowGameplayCountdown.h"
#include "flows/BingoFlowGameplayDuration.h"
#include "flows/BingoFlowHome.h"
#include "flows/BingoFlowTools.h"
#include "match/BingoGame.h"
#include "match/display/BingoSceneGameplay.h"
#include "match/popup/GameplayPopups.h"
#include "online/MatchTuning.h"
#include "online/clients/StaticData.h"
#include "player/InventoryTools.h"
#include "powerplay/PowerPlayManager.h"
#include "tutorial/PopupGameplayTip.h"
#include "ui/BingoPopup.h"
#include "ui/PopupBackground.h"

namespace bingo {
namespace {

PicturePtr GetChapterBackground(std::int64_t roomId) {
    const BnRoomDto* const room = BingoService::Data->GetRoomById(roomId);
    return BingoService::Application->Screen->GetSprite("IMG_chapter_background_" +
                                                        std::to_string(room ? room->chapterId : 1));
}

// The squares that win in the room, or a row of them.
GameplayTipDisplay GetRoomTip(std::int64_t roomId) {
    const StaticData& data = *BingoService::Data;
    const BnRoomDto* const room = data.GetRoomById(roomId);
    const BnSquarePatternDto* const pattern =
        room && room->bingoPatternId ? data.GetSquarePatternById(*room->bingoPatternId) : nullptr;
    if (pattern)
        return {.Type = GameplayTipType::ObjectivePattern,
                .Description = "Tip_ObjectivePattern_Description",
                .Pattern = pattern->ids};
    return {.Type = GameplayTipType::ObjectiveBingos,
            .Description = BingoService::Localization->Get("Tip_ObjectiveBingos_Description"),
            .Pattern = {4, 8, 16, 20}};
}

}  // namespace

Routine<> BingoFlowGameplayStart::Do() {
    const Clock& time = BingoService::Application->Time;
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, _config.RoomId);
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_CARD_NUMBER, _config.CardNumber);
    BingoService::Preferences->Set("bingo.hasPlayed", true);
    AppStateController::EnterAppState("GamePlay");

    co_await BingoFlowTools::ClearScreens();
    std::optional<InteractionBlock> block(std::in_place);
    const PicturePtr background = GetChapterBackground(_config.RoomId);
    Darkness darkness;
    co_await darkness.FadeOut();
    BingoSceneTools::ShowScene("");
    BingoService::Background->Show("Popup_Background");
    BingoService::Background->Fade(background, BingoService::Art->ColourGameplayBackground, false);
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_GAMEPLAY);
    co_await darkness.FadeIn();
    BingoService::EventBus->Send(OnGameplayLoad());
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);

    // The tip stays long enough to be read, however fast all else is.
    const double tipEnd = time.RealTime() + BingoService::Config->QueryAsJson("Timing_Gameplay_Tip", 3.0);
    auto& tip = BingoPopup::Show<PopupGameplayTip>(
        [this](PopupGameplayTip& popup) { popup.ShowTip(GetRoomTip(_config.RoomId)); });
    while (tip.IsTransitioning())
        co_await NextStep();
    DoStandard();
    if (!_config.StartSuccess) {
        tip.Close();
        BingoPopup::ShowError("Warning_Network_Server", "", "Btn_OK", "Warning_Title",
                              [] { BingoFlowTools::Start(BingoFlowHome()); });
        co_return;
    }
    co_await BingoService::SceneGameplay->Load();
    BingoSceneTools::ShowScene("");
    RoomBackgroundLoader& room = *BingoService::SceneGameplay->Gameplay->BackgroundLoader;
    room.SetBackground(background);
    room.Fade(BingoService::Art->ColourGameplayBackgroundFaded, true);
    while (time.RealTime() < tipEnd)
        co_await NextStep();
    tip.Close();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);

    co_await DoSetup();
    block.reset();
    co_await BingoFlowTools::ClearScreens();  // nothing may lie over the cards
    BingoService::EventBus->Send(OnGameplayBegin());
    BingoFlowTools::Start(BingoFlowGameplayDuration(_config));
    BingoService::EventBus->Send(OnInventoryUpdated());
}

// In place of the services: takes the price and deals a match of the room.
void BingoFlowGameplayStart::DoStandard() {
    const auto tuning = ReadMatchTuning(MatchTuningFolder(), _config.RoomId, _config.CardNumber);
    const auto cost = InventoryTools::GetMatchCostFromTxProgram(_config.RoomId, _config.CardNumber);
    if (!tuning || !cost)
        return;

    const auto drawSeed = [] { return GeneralRandom->Range(1, INT32_MAX); };  // a 0 would stand still
    _config.MatchMeta = std::make_shared<BnMatchMetaDto>(BnMatchMetaDto{.RoomId = _config.RoomId,
                                                                        .CardNumber = _config.CardNumber,
                                                                        .CardSeed1 = drawSeed(),
                                                                        .CardSeed2 = drawSeed(),
                                                                        .GameSeed1 = drawSeed(),
                                                                        .GameSeed2 = drawSeed()});
    _config.MatchTuning = std::make_shared<BnMatchTuningDto>(*tuning);
    _config.MatchTuning->BnBonusBingos.clear();  // nobody sells them yet

    if (const auto mistake = BingoGame::FindMistake(_config.MatchMeta.get(), _config.MatchTuning.get()))
        return LogError(fmt::format("The match of room {} can't be played: {}", _config.RoomId, *mistake));
    BingoService::Inventory->AddQuantity(cost->in_ItemDef_id, cost->outChangeQuantity);
    _config.StartSuccess = true;
}

Routine<> BingoFlowGameplayStart::DoSetup() {
    BingoGame& game = *BingoService::Game;
    BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
    BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_DATA_LOADED);
    game.InitGameplay(_config.MatchMeta, _config.MatchTuning);
    BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_HAS_SETUP);
    BingoService::EventBus->Send(OnGameplayInit{game});
    co_await NextStep();
    BingoService::Background->Hide();
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayStart_a", 0.5);

    auto& objectives = BingoPopup::Show<PopupGameplayObjectives>();
    BingoService::Background->Fade({}, BingoService::Art->ColourGameplayBackgroundFaded, true);
    co_await BingoFlowGameplayCountdown().Do();
    while (objectives.IsTransitioning())
        co_await NextStep();
    objectives.Close();
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayStart_d", 1.2);

    PowerPlayManager& passives = *BingoService::PowerPlayManager;
    passives.ApplyEffects({});  // nobody is rescued as long as there is no collection
    while (passives.HasBehaviours()) {
        co_await NextStep();
        passives.Tick();
        game.Tick();
    }
}

}  // namespace bingo
