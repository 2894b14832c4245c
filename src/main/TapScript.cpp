#include "main/TapScript.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>

#include "app/BingoService.h"
#include "foundation/Files.h"
#include "foundation/StringTools.h"
#include "match/BingoGame.h"
#include "platform/Widgets.h"

namespace bingo {
namespace {

bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::ranges::find(words, word) != words.end();
}

const SceneObject* FindShown(const SceneObject& parent, std::string_view path) {
    const std::size_t slash = path.find('/');
    for (const auto& child : parent.Children()) {
        if (!child->IsSelfActive())
            continue;
        const bool isNamed = child->Name == path.substr(0, slash);
        if (isNamed && slash == path.npos)
            return child.get();
        if (const SceneObject* const found = FindShown(*child, isNamed ? path.substr(slash + 1) : path))
            return found;
    }
    return nullptr;
}

std::optional<Vector2> FindPlace(const Scene& scene, const std::string& target) {
    const SceneObject* const object = FindShown(scene.Root, target);
    if (!object)
        return FromText<Vector2>(target);
    const Widget* const widget = object->Find<Widget>();
    return object->ToWorld().Apply(widget ? widget->Bounds().Centre() : Vector2());
}

}  // namespace

TapScript::TapScript(const std::string& file, std::string_view text) {
    int number = 0;
    for (const std::string_view line : Split(text, '\n')) {
        ++number;
        if (Trim(line).empty() || Trim(line).front() == '#')
            continue;
        std::istringstream words{std::string(line)};
        Tap tap;
        words >> tap.Second >> tap.Action >> tap.Target;
        const bool isKnown = tap.Target.empty() ? IsOneOf(tap.Action, {"release", "play", "fire", "rest"})
                                                : IsOneOf(tap.Action, {"tap", "press"});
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
    for (; _next < _taps.size() && _taps[_next].Second <= scene.Time.FixedTime(); ++_next)
        Do(_taps[_next], scene);
    if (_isPlaying)
        PlayOn(scene);
}

void TapScript::Do(const Tap& tap, Scene& scene) {
    if (tap.Action == "release") {
        _isPressing = false;
        return scene.Touch.Release();
    }
    if (tap.Target.empty()) {
        _isPlaying = tap.Action != "rest";
        _isFiring = tap.Action == "fire";
        return;
    }
    const std::optional<Vector2> place = FindPlace(scene, tap.Target);
    if (!place)
        LogWarning("taps: there is no " + tap.Target);
    else if (tap.Action == "tap")
        bingo::Tap(scene, *place);
    else if (std::exchange(_isPressing, true))
        scene.Touch.Move(*place);
    else
        scene.Touch.Press(*place);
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

std::optional<MatchPlace> TapScript::FindNext() const {
    BingoGame& game = *BingoService::Game;
    for (const BingoCard& card : game.Cards)
        for (const BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::HasSelection))
                return square;
    for (const BingoCard& card : game.Cards)
        if (card.HasUncalledBingo())
            return MatchPlace{MatchPlace::BingoButton, card.Id};
    for (const BingoBall& ball : game.Balls)
        if (ball.CanTap && game.View->ObjectAt(ball))
            return ball;
    const std::vector<PowerPlayMeterIcon>& icons = game.PowerPlayMeter.Icons();
    for (int index = 0; _isFiring && index < std::ssize(icons); ++index)
        if (icons[index].State == PowerPlayState::ENABLED)
            return MatchPlace{MatchPlace::MeterIcon, 0, index};
    constexpr int Done = BingoSquareState::CombinedCounted | BingoSquareState::CombinedBlocker;
    for (const BingoCard& card : game.Cards)
        for (const BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::HasCalledBall) && !square.HasStatesAny(Done))
                return square;
    return std::nullopt;
}

}  // namespace bingo
