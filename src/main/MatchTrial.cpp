#include "main/MatchTrial.h"

#include "app/AppStateController.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "flows/BingoFlowGameplayDuration.h"
#include "flows/BingoFlowTools.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "match/display/BingoSceneGameplay.h"
#include "online/MatchTuning.h"
#include "ui/PopupBackground.h"
#include "ui/ScreenManager.h"

namespace bingo {

std::optional<MatchTrial> MatchTrial::Take(ScreenOptions& options) {
    const std::optional<std::string> match = options.TakeOther("--match");
    if (!match)
        return std::nullopt;
    int roomId = 0, cards = 0, seed = 0, length = 0;
    if (std::sscanf(match->c_str(), "%9d,%9d,%9d%n", &roomId, &cards, &seed, &length) != 3 ||
        length != std::ssize(*match) || seed < 0)
        throw std::runtime_error("--match is \"" + *match + "\", expected ROOM,CARDS,SEED");
    const auto tuning = ReadMatchTuning(MatchTuningFolder(), roomId, cards);
    if (!tuning)
        throw std::runtime_error("--match is \"" + *match +
                                 "\", but no such room is tuned for so many cards");

    MatchTrial trial;
    MatchConfig& config = trial._config;
    config.RoomId = roomId;
    config.CardNumber = cards;
    config.MatchMeta = std::make_shared<BnMatchMetaDto>(BnMatchMetaDto{.RoomId = roomId,
                                                                       .CardNumber = cards,
                                                                       .CardSeed1 = seed,
                                                                       .CardSeed2 = seed + 1000,
                                                                       .GameSeed1 = seed + 2000,
                                                                       .GameSeed2 = seed + 3000});
    config.MatchTuning = std::make_shared<BnMatchTuningDto>(*tuning);
    config.MatchTuning->BnBonusBingos.clear();  // nobody sells them yet
    return trial;
}

Routine<> MatchTrial::Do() {
    while (!BingoService::Screen->GetScreen<PopupPreGameplay>())
        co_await NextStep();
    BingoService::Screen->PopScreen();
    co_await BingoService::SceneGameplay->Load();

    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, _config.RoomId);
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_CARD_NUMBER, _config.CardNumber);
    AppStateController::EnterAppState("GamePlay");
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_GAMEPLAY);
    const RoomBackgroundLoader& room = *BingoService::SceneGameplay->Gameplay->BackgroundLoader;
    BingoService::Background->Fade(room.ImageBackground->Picture, Colour(), false);  // behind the result
    BingoService::Background->Hide();
    BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
    BingoService::Game->InitGameplay(_config.MatchMeta, _config.MatchTuning);
    BingoService::EventBus->Send(OnGameplayInit{*BingoService::Game});
    BingoService::EventBus->Send(OnGameplayBegin());
    BingoFlowTools::Start(BingoFlowGameplayDuration(_config));
}

}  // namespace bingo
