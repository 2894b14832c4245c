#include "main/TapScript.h"

#include <fmt/format.h>

#include <sstream>

#include "app/BingoService.h"
#include "foundation/Files.h"
#include "foundation/StringTools.h"
#include "match/BingoGame.h"

namespace bingo {

TapScript::TapScript(const std::string& file, std::string_view text) {
    int number = 0;
    for (const std::string_view line : Split(text, '\n')) {
        ++number;
        if (Trim(line).empty() || Trim(line).front() == '#')
            continue;
        std::istringstream words{std::string(line)};
        Tap tap;
        words >> tap.Second >> tap.Action >> tap.Target;
        const bool isKnown =
            tap.Action == "play" || tap.Action == "rest" || (tap.Action == "tap" && !tap.Target.empty());
        if (!isKnown || (!_taps.empty() && tap.Second < _taps.back().Second))
            throw std::runtime_error(
                fmt::format("{}, line {}: \"{}\" is no tap, or comes too late", file, number, line));
        _taps.push_back(tap);
    }
}

TapScript TapScript::Take(ScreenOptions& options) {
    const std::optional<std::string> file = options.TakeOther("--taps");
    if (!file)
        return {"", ""};
    const std::optional<std::string> text = ReadFile(*file);
    if (!text)
        throw std::runtime_error("There is no file " + *file);
    return {*file, *text};
}

void TapScript::Step(Scene& scene) {
    for (; _next < _taps.size() && _taps[_next].Second <= scene.Time.FixedTime(); ++_next) {
        const Tap& tap = _taps[_next];
        if (tap.Action != "tap")
            _isPlaying = tap.Action == "play";
        else if (const auto place = FromText<Vector2>(tap.Target))
            bingo::Tap(scene, *place);
        else if (const SceneObject* const object = scene.Find(tap.Target))
            bingo::Tap(*object);
        else
            LogWarning("taps: there is no " + tap.Target);
    }
    if (_isPlaying)
        PlayOn(scene);
}

// With a single hand.
void TapScript::PlayOn(const Scene& scene) {
    constexpr double TapSeconds = 0.5;
    const double now = scene.Time.FixedTime();
    const std::optional<MatchPlace> place = now >= _busyUntil ? FindNext() : std::nullopt;
    if (!place)
        return;
    _busyUntil = now + TapSeconds;
    const SceneObject* const object = BingoService::Game->View->ObjectAt(*place);
    if (object && object->IsActive())
        bingo::Tap(object->Owner(), object->WorldPosition());
}

std::optional<MatchPlace> TapScript::FindNext() {
    BingoGame& game = *BingoService::Game;
    for (const BingoCard& card : game.Cards)
        if (card.HasUncalledBingo())
            return MatchPlace{MatchPlace::BingoButton, card.Id};
    for (const BingoBall& ball : game.Balls)
        if (ball.CanTap && game.View->ObjectAt(ball))
            return ball;
    constexpr int Done = BingoSquareState::CombinedDaubed | BingoSquareState::CombinedBlocker;
    for (const BingoCard& card : game.Cards)
        for (const BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::HasCalledBall) && !square.HasStatesAny(Done))
                return square;
    return std::nullopt;
}

}  // namespace bingo
