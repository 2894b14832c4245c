#include "main/MatchTrial.h"

#include "match/display/MatchStage.h"
#include "online/MatchTuning.h"
#include "online/request/BnStart.h"
#include "online/request/BnStaticData.h"

namespace bingo {
namespace {

// As a new player gets it from the game's own server.
void LoadStaticData(MatchStage& match) {
    const auto start = ReadFile(ProgramFolder() + "answers/BnStartResponse.json");
    if (!start)
        return;
    const auto data = FromJson<BnStartResponse>(*start).staticDataResponse->StaticData;
    match.Static->Update(data);
    match.Behaviours->Init(data->bnBehaviour, data->bnBehaviourTree, "Behaviour/{0}");
}

}  // namespace

std::optional<MatchTrial> MatchTrial::Take(ScreenOptions& options) {
    const std::optional<std::string> match = options.TakeOther("--match");
    if (!match)
        return std::nullopt;
    MatchTrial trial;
    if (std::sscanf(match->c_str(), "%d,%d,%d", &trial._roomId, &trial._cards, &trial._seed) != 3)
        throw std::runtime_error("--match is \"" + *match + "\", expected ROOM,CARDS,SEED");
    return trial;
}

void MatchTrial::Run(const ScreenOptions& options, TapScript& taps) const {
    const auto tuning = ReadMatchTuning(MatchTuningFolder(), _roomId, _cards);
    if (!tuning)
        throw std::runtime_error("There is no such match.");

    Device device = Device::OfThisMachine();
    Window window("Bingo", options, device);
    Clock clock(window.Pace());
    Scene scene(clock);
    scene.Screen = &window.Screen();
    MatchStage match(scene);
    LoadStaticData(match);
    match.Begin({.RoomId = _roomId,
                 .CardNumber = _cards,
                 .CardSeed1 = _seed,
                 .CardSeed2 = _seed + 1000,
                 .GameSeed1 = _seed + 2000,
                 .GameSeed2 = _seed + 3000},
                *tuning);
    window.Run(scene, [&] { taps.Step(scene); });
}

}  // namespace bingo
