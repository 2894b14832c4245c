#include "tools/monkey/Hands.h"

#include "main/Look.h"
#include "platform/widgets/Controls.h"
#include "ui/BackQuitCheck.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

std::string GetTopName() {
    const UIScreen* const top = BingoService::Screen->GetTopScreen();
    return top ? top->ClassName() : "no screen";
}

bool HasAny(const std::string& name, const std::vector<std::string>& parts) {
    return std::ranges::any_of(parts, [&](const std::string& part) { return name.find(part) != name.npos; });
}

}  // namespace

void Hands::DoAnything() {
    Scene& stage = _cage.Stage();
    if (stage.Keys.IsTyping && _cage.Happens(0.7))
        return Type();
    if (_cage.Happens(0.3) && EnterBirthYear())
        return;

    const int act = _cage.Chance.Range(100);
    if (act < 4) {
        _cage.Note("back on " + GetTopName());
        return PressKey(BackKey);
    }
    if (act < 7) {
        const Vector2 place = AnyPlace();
        _cage.Note(fmt::format("tap {:.0f},{:.0f} on {}", place.X, place.Y, GetTopName()));
        return Tap(stage, place);
    }
    if (act < 13)
        return Drag(AnyPlace());
    if (act < 15) {
        _cage.Note("wheel");
        const Vector2 place = AnyPlace();
        stage.Touch.Move(place);
        return stage.Touch.Wheel(place, {0, float(_cage.Between(-9, 9))});
    }
    if (act < 19)
        return TapTwo();

    const SceneObject* const object = Choose(_cage.FindTappable(), false);
    if (!object)
        return;
    if (act < 23)
        return Drag(GetMiddle(*object));
    if (act < 28)
        return Hold(*object);
    const Vector2 place = GetMiddle(*object);
    TapOn(*object);
    if (act < 42) {
        if (_cage.Happens(0.7))  // otherwise both taps are in one frame
            _cage.Wait(_cage.Between(0, 0.3));
        _cage.Note("and again");
        Tap(stage, place);
    }
}

void Hands::HeadForMap() {
    if (BackQuitCheck::IsAsking())
        return PressKey(BackKey);
    if (PlayWell() || EnterBirthYear())
        return;
    if (_cage.Stage().Keys.IsTyping && _cage.Happens(0.5))
        return Type();
    if (const SceneObject* const object = Choose(_cage.FindTappable(), true))
        TapOn(*object);
}

bool Hands::PlayWell() {
    const SceneObject* const object =
        BingoService::Screen->ScreenCount() == 0 ? FindNextInMatch(true) : nullptr;
    // Now and then gives up, since the object may be covered.
    if (!object || !object->IsActive() || _cage.Happens(0.05))
        return false;
    Tap(_cage.Stage(), object->WorldPosition());
    return true;
}

// Prefers what leads to the map or, otherwise, what was seldom tapped on this screen, so that every corner is
// reached.
SceneObject* Hands::Choose(const std::vector<SceneObject*>& tappable, bool headsForMap) {
    std::map<std::string, std::vector<SceneObject*>> kinds;
    for (SceneObject* const object : tappable)
        kinds[GetKind(*object)].push_back(object);

    const std::string screen = GetTopName() + "/";
    const std::vector<SceneObject*>* chosen = nullptr;
    double total = 0;
    for (const auto& [kind, objects] : kinds) {
        double weight = headsForMap ? 1 : 1 / std::sqrt(1.0 + _tapCounts[screen + kind]);
        if (headsForMap && HasAny(kind, {"Close", "Cross", "Continue", "Resume", "StoryMap", "Guest"}))
            weight *= 20;
        if (!headsForMap && HasAny(kind, Likes))
            weight *= 15;
        else if (HasAny(kind, {"Store", "Sale", "Connect"}))  // reachable from many screens
            weight *= 0.15;
        if (HasAny(kind, {"Quit"}))
            weight *= headsForMap ? 0.001 : 0.1;
        if (total += weight; _cage.Happens(weight / total))
            chosen = &objects;
    }
    if (!chosen)
        return nullptr;
    SceneObject* const object = (*chosen)[_cage.Chance.Range(int(chosen->size()))];
    ++_tapCounts[screen + GetKind(*object)];
    return object;
}

// Enters the birth year, since random taps would hardly ever get past the question.
bool Hands::EnterBirthYear() {
    if (GetTopName() != "PopupAccountVerifyAge")
        return false;
    _cage.Note(fmt::format("enters the year {}", BirthYear));
    const auto tap = [&](const std::string& name) {
        if (const std::optional<Vector2> place = FindTapPlace(_cage.Stage(), name))
            Tap(_cage.Stage(), *place);
        _cage.Wait(0.1);
    };
    tap("ButtonClear");
    for (const char digit : std::to_string(BirthYear))
        tap(fmt::format("Digit_{}", digit));
    tap("ButtonEnter");
    return true;
}

void Hands::TapOn(const SceneObject& object) {
    _cage.Note(fmt::format("tap {}/{} on {}", object.Parent()->Name, object.Name, GetTopName()));
    Tap(_cage.Stage(), GetMiddle(object));
}

void Hands::TapTwo() {
    const std::vector<SceneObject*> tappable = _cage.FindTappable();
    if (tappable.empty())
        return;
    const SceneObject *const first = Choose(tappable, false), *const second = Choose(tappable, false);
    _cage.Note(fmt::format("two fingers: {} and {} on {}", first->Name, second->Name, GetTopName()));
    Touches& touch = _cage.Stage().Touch;
    const Vector2 places[] = {GetMiddle(*first), GetMiddle(*second)};
    touch.Press(places[0], 1);
    touch.Press(places[1], 2);
    _cage.Wait(0.1);
    touch.Release(1);
    if (_cage.Happens(0.5))
        _cage.Wait(_cage.Between(0, 1));
    touch.Release(2);
}

void Hands::Hold(const SceneObject& object) {
    _cage.Note(fmt::format("hold {} on {}", object.Name, GetTopName()));
    _cage.Stage().Touch.Press(GetMiddle(object));
    _cage.Wait(_cage.Between(0, 2));
    if (_cage.Happens(0.2)) {
        _cage.Note("and back meanwhile");
        PressKey(BackKey);
    }
    _cage.Stage().Touch.Release();
}

void Hands::Drag(Vector2 from) {
    const Vector2 to = AnyPlace();
    const int steps = _cage.Chance.Range(1, 15);
    _cage.Note(
        fmt::format("drag {:.0f},{:.0f} {:.0f},{:.0f} on {}", from.X, from.Y, to.X, to.Y, GetTopName()));
    Touches& touch = _cage.Stage().Touch;
    touch.Press(from);
    for (int step = 1; step <= steps; ++step) {
        _cage.Wait(0);
        touch.Move(from + (to - from) * (float(step) / float(steps)));
    }
    touch.Release();
}

void Hands::Type() {
    const TextInput* input = nullptr;
    for (const TextInput* const each : _cage.Stage().Root.FindAllBelow<TextInput>())
        input = each->IsSelected() ? each : input;
    std::string text =
        _cage.OneOf<std::string>({"", " ", "o", "0", "-1", "{0}{}%s%n", "[FF0000]red", "\"';--\\<&",
                                  "Zoë 🐸 あ", "\xff\xc3", std::string(300, 'W')});
    if (input && _cage.Happens(0.75)) {  // well-formed input, in place of the old text
        const std::string& name = input->Object().Name;
        text = input->IsMasked           ? "Banana-2027"
               : HasAny(name, {"Email"}) ? _cage.OneOf({"one@example.com", "two@example.com"})
               : HasAny(name, {"Code"})
                   ? _cage.OneOf({"HELLO-BINGO-NIGHT", "SWEET-TREAT-TIMES", "EARLY-BIRDS-FEAST"})
                   : _cage.OneOf({"Otto", "Du"});
        Keyboard& keys = _cage.Stage().Keys;
        keys.Press(Key::End);
        for (std::size_t left = input->GetValue().size(); left > 0; --left)
            keys.Press(Key::Backspace);
        keys.Release(Key::End);
        keys.Release(Key::Backspace);
    }
    const Key key =
        _cage.OneOf({Key::Enter, Key::Enter, Key::Tab, Key::Tab, Key::Left, Key::Home, Key::Delete});
    _cage.Note(fmt::format("type {:?} and key {} on {}", text.substr(0, 30), int(key), GetTopName()));
    _cage.Stage().Keys.Typed.Raise(text);
    PressKey(key);
}

void Hands::PressKey(Key key) {
    _cage.Stage().Keys.Press(key);
    if (_cage.Happens(0.7))
        _cage.Wait(0.1);
    _cage.Stage().Keys.Release(key);
}

Vector2 Hands::AnyPlace() {
    const Vector2 half = _cage.ShownOn->Size() * 0.5f;
    return {float(_cage.Between(-half.X, half.X)), float(_cage.Between(-half.Y, half.Y))};
}

}  // namespace bingo
