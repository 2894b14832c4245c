#include "main/TapScript.h"

#include <fmt/format.h>

#include <algorithm>
#include <iostream>

#include "app/BingoService.h"
#include "foundation/text/StringTools.h"
#include "main/Look.h"
#include "player/IBingoInventory.h"
#include "player/User.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::ranges::find(words, word) != words.end();
}

// Removes and returns the first word.
std::string TakeWord(std::string_view& text) {
    const std::string word(text.substr(0, text.find_first_of(" \t")));
    text = Trim(text.substr(word.size()));
    return word;
}

// Removes and returns a word, or a text with its quotes.
std::string TakeTarget(std::string_view& text) {
    const std::size_t end = text.starts_with('"') ? text.find('"', 1) : text.npos;
    if (end == text.npos)
        return TakeWord(text);
    const std::string quoted(text.substr(0, end + 1));
    text = Trim(text.substr(end + 1));
    return quoted;
}

bool IsUnderstood(std::string_view action, std::string_view rest) {
    if (rest.empty())
        return IsOneOf(action, {"release", "back", "play", "fire", "rest", "look", "tell", "end"});
    if (action == "drag")
        return std::ranges::count(rest, ' ') == 1;
    if (action == "win")
        return FromText<int>(TakeWord(rest)) && !rest.empty();
    if (action == "until")
        return !TakeTarget(rest).empty() && !rest.empty();
    if (action == "wait" && rest.starts_with('"'))
        return rest.size() > 2 && rest.ends_with('"');
    return IsOneOf(action, {"wait", "tap", "press", "type", "shot"});
}

// Returns a place to press. Throws if it can't be reached.
Vector2 GetTapPlace(const Scene& scene, const std::string& target) {
    std::optional<Vector2> place = FindTapPlace(scene, target);
    if (const auto point = FromText<Vector2>(target); !place && point && scene.Touch.Hit(*point))
        place = point;
    if (!place)
        throw std::runtime_error("a tap doesn't reach " + target);
    return *place;
}

// Returns a place to slide to. Throws if the target isn't shown.
Vector2 GetPlace(const Scene& scene, const std::string& target) {
    std::optional<Vector2> place = FindShownPlace(scene, target);
    if (!place)
        place = FromText<Vector2>(target);
    if (!place)
        throw std::runtime_error("there is no " + target);
    return *place;
}

void PressKey(Scene& scene, Key key) {
    scene.Keys.Press(key);
    scene.Keys.Release(key);
}

void Type(Scene& scene, std::string_view text) {
    if (!scene.Keys.IsTyping)
        throw std::runtime_error("no input is selected");
    const bool submits = text.ends_with("\\n");
    scene.Keys.Typed.Raise(std::string(text.substr(0, text.size() - (submits ? 2 : 0))));
    if (submits)
        PressKey(scene, Key::Enter);
}

}  // namespace

TapScript::TapScript(std::string file, std::string_view text) : _file(std::move(file)) {
    int number = 0;
    double lastSecond = 0;
    for (const std::string_view written : Split(text, '\n')) {
        ++number;
        std::string_view rest = Trim(written);
        if (rest.empty() || rest.starts_with('#'))
            continue;
        Line line{.Number = number, .Text = std::string(rest), .Action = TakeWord(rest)};
        line.Second = FromText<double>(line.Action);
        if (line.Second)
            line.Action = TakeWord(rest);
        line.Rest = rest;
        if (!IsUnderstood(line.Action, rest) || line.Second.value_or(lastSecond) < lastSecond)
            throw std::runtime_error(
                fmt::format("{}, line {}: \"{}\" is not a tap, or comes too late", _file, number, line.Text));
        lastSecond = line.Second.value_or(lastSecond);
        _lines.push_back(line);
    }
    _listenerBefore = SetLogListener([this](const LogMessage& message) { OnLog(message); });
}

TapScript::~TapScript() {
    SetLogListener(_listenerBefore);
}

std::vector<std::string> TapScript::ReadOptions(std::string_view text) {
    std::vector<std::string> options;
    if (text.starts_with("#!"))
        for (std::string_view line = Trim(text.substr(2, text.find('\n') - 2)); !line.empty();)
            options.push_back(TakeWord(line));
    return options;
}

// Runs one line per step, so that the game has reacted to the one before.
void TapScript::Step(Scene& scene) {
    if (_hasError)
        Fail("the log says: " + _error, scene);
    if (HasFailed())
        return;
    try {
        if (!IsOver() && _lines[_next].Second.value_or(0) <= scene.Time.FixedTime()) {
            const bool isDone = Do(_lines[_next], scene);
            _next += isDone;
            _steps = isDone ? 0 : _steps + 1;
        }
        if (_isPlaying)
            PlayOn(scene);
        if (_printsScreens)
            PrintNewScreens(scene);
    } catch (const std::exception& error) {
        Fail(error.what(), scene);
    }
}

void TapScript::Finish(const Scene& scene) {
    if (_hasError)
        Fail("the log says: " + _error, scene);
    if (!IsOver() && _lines[_next].Action != "end")
        Fail("the game has ended", scene);
}

bool TapScript::Do(const Line& line, Scene& scene) {
    const std::string& action = line.Action;
    if (action == "wait")
        return Wait(line.Rest, scene);
    if (action == "drag")
        return Drag(line.Rest, scene);
    if (action == "win")
        return Win(line.Rest, scene);
    if (action == "until")
        return Until(line.Rest, scene);

    if (action == "tap") {
        Tap(scene, GetTapPlace(scene, line.Rest));
    } else if (action == "press") {
        std::exchange(_isPressing, true) ? scene.Touch.Move(GetPlace(scene, line.Rest))
                                         : scene.Touch.Press(GetTapPlace(scene, line.Rest));
    } else if (action == "release") {
        _isPressing = false;
        scene.Touch.Release();
    } else if (action == "type") {
        Type(scene, line.Rest);
    } else if (action == "back") {
        PressKey(scene, BackKey);
    } else if (action == "look") {
        std::cout << Look(scene) << std::flush;
    } else if (action == "tell") {
        _printsScreens = true;
    } else if (action == "shot") {
        if (TakeShot)
            TakeShot(line.Rest);
    } else if (action == "end") {
        scene.Quit();
    } else {
        _isPlaying = action != "rest";
        _isFiring = action == "fire";
    }
    return true;
}

bool TapScript::Wait(const std::string& what, const Scene& scene) {
    if (_steps == 0)
        _waitingSince = scene.Time.FixedTime();
    const double waited = scene.Time.FixedTime() - _waitingSince;
    if (const auto seconds = FromText<double>(what))
        return waited >= *seconds;
    if (what.starts_with('"') ? IsTextShown(scene, what.substr(1, what.size() - 2))
                              : FindTapPlace(scene, what).has_value())
        return true;
    if (waited > TimeoutSeconds)
        throw std::runtime_error("it never came");
    return false;
}

// Holds the finger still before lifting it, so that a dragged list doesn't scroll on.
bool TapScript::Drag(const std::string& way, Scene& scene) {
    constexpr int MovingSteps = 10, RestingSteps = 8;
    if (_steps == 0) {
        std::string_view to = way;
        _dragFrom = GetTapPlace(scene, TakeWord(to));
        _dragTo = GetPlace(scene, std::string(to));
        scene.Touch.Press(_dragFrom);
    } else if (_steps <= MovingSteps) {
        scene.Touch.Move(_dragFrom + (_dragTo - _dragFrom) * (float(_steps) / MovingSteps));
    }
    if (_steps < MovingSteps + RestingSteps)
        return false;
    scene.Touch.Release();
    return true;
}

bool TapScript::Win(std::string_view roomAndWay, Scene& scene) {
    constexpr int MaxWaits = 5;  // for one room, which may take several matches
    const std::int64_t lastRoom = *FromText<int>(TakeWord(roomAndWay));
    const std::int64_t progress = BingoService::User->GetProgress();
    if (std::exchange(_progress, progress) != progress || _steps == 0) {
        _waitingSince = scene.Time.FixedTime();
        std::cout << fmt::format("rooms won: {}, diamonds: {}\n", progress,
                                 BingoService::Inventory->GetQuantity(BnItemDefId::SOFT_CURRENCY))
                  << std::flush;
    }
    if (progress >= lastRoom)
        return true;
    if (scene.Time.FixedTime() - _waitingSince > MaxWaits * TimeoutSeconds)
        throw std::runtime_error(fmt::format("room {} is never won", progress + 1));
    TapFirstOf(fmt::format("{} Level{}", roomAndWay, progress + 1), scene);
    return false;
}

bool TapScript::Until(std::string_view targetAndWay, Scene& scene) {
    if (Wait(TakeTarget(targetAndWay), scene))
        return true;
    TapFirstOf(targetAndWay, scene);
    return false;
}

// Taps the first object in reach, once a second.
void TapScript::TapFirstOf(std::string_view paths, Scene& scene) {
    while (_steps % Clock::StepsPerSecond == 0 && !paths.empty())
        if (const std::optional<Vector2> place = FindTapPlace(scene, TakeWord(paths)))
            return Tap(scene, *place);
}

// Plays with one hand: a tap every half second.
void TapScript::PlayOn(const Scene& scene) {
    constexpr double TapSeconds = 0.5;
    const double now = scene.Time.FixedTime();
    const SceneObject* const object = now >= _busyUntil ? FindNextInMatch(_isFiring) : nullptr;
    if (!object)
        return;
    _busyUntil = now + TapSeconds;
    if (object->IsActive())
        bingo::Tap(object->Owner(), object->WorldPosition());
}

void TapScript::PrintNewScreens(const Scene& scene) {
    std::vector<const UIScreen*> screens;
    for (const Ref<UIScreen>& screen : BingoService::Screen->Stack()) {
        screens.push_back(screen.Get());
        if (screen && std::ranges::find(_screens, screen.Get()) == _screens.end())
            std::cout << fmt::format("  {:.0f} s: {}\n", scene.Time.FixedTime(), screen->ClassName())
                      << std::flush;
    }
    _screens = std::move(screens);
}

void TapScript::OnLog(const LogMessage& message) {
    if (message.Type != LogType::Log && message.Type != LogType::Warning && !_hasError) {
        _error = message.Text;
        _hasError = true;
    }
    _listenerBefore(message);
}

void TapScript::Fail(const std::string& reason, const Scene& scene) {
    if (HasFailed())
        return;
    const std::string where =
        IsOver() ? "after its end" : fmt::format("line {}, {}", _lines[_next].Number, _lines[_next].Text);
    _failure = fmt::format("{}, {}: {}\n{}", _file, where, reason, Look(scene));
}

}  // namespace bingo
