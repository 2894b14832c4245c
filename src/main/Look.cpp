#include "main/Look.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/BingoService.h"
#include "match/BingoGame.h"
#include "match/display/BingoCardNumberGrid.h"
#include "platform/scene/Layers.h"
#include "platform/widgets/Controls.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

void FindShown(const SceneObject& parent, std::string_view path, std::vector<const SceneObject*>& found) {
    const std::size_t slash = path.find('/');
    for (const auto& child : parent.Children()) {
        if (!child->IsSelfActive())
            continue;
        const bool isNamed = child->Name == path.substr(0, slash);
        if (isNamed && slash == path.npos)
            found.push_back(child.get());
        else
            FindShown(*child, isNamed ? path.substr(slash + 1) : path, found);
    }
}

std::vector<const SceneObject*> FindShown(const Scene& scene, std::string_view path) {
    std::vector<const SceneObject*> found;
    FindShown(scene.Root, path, found);
    return found;
}

bool IsOnScreen(const Scene& scene, Vector2 place) {
    const Vector2 size = scene.Screen->Size();
    return std::abs(place.X) <= size.X / 2 && std::abs(place.Y) <= size.Y / 2;
}

bool LiesIn(const SceneObject* object, const SceneObject& other) {
    return object && (object == &other || LiesIn(object->Parent(), other));
}

// Returns whether a tap reaches the object, a button inside it or, for a mere picture, the button around it.
// The grid of a card takes the touches for its squares.
bool IsReached(const SceneObject& object, const Layers& layers) {
    const Scene& scene = object.Owner();
    const Vector2 middle = GetMiddle(object);
    const SceneObject* const hit = IsOnScreen(scene, middle) ? layers.Hit(middle) : nullptr;
    if (!hit || !hit->Find<Widget>()->ReactsToTouches())
        return false;
    const Widget* const own = object.Find<Widget>();
    const SceneObject& taker = hit->Find<BingoCardNumberGrid>() ? *hit->Parent() : *hit;
    return LiesIn(hit, object) || (!(own && own->IsTouchable) && LiesIn(&object, taker));
}

std::optional<MatchPlace> FindNextPlace(bool isFiring) {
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
    for (int index = 0; isFiring && index < std::ssize(icons); ++index)
        if (icons[index].State == PowerPlayState::ENABLED)
            return MatchPlace{MatchPlace::MeterIcon, 0, index};
    constexpr int Done = BingoSquareState::CombinedCounted | BingoSquareState::Blocked;
    for (const BingoCard& card : game.Cards)
        for (const BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::HasCalledBall) && !square.HasStatesAny(Done))
                return square;
    return std::nullopt;
}

}  // namespace

Vector2 GetMiddle(const SceneObject& object) {
    const Widget* const widget = object.Find<Widget>();
    return object.ToWorld().Apply(widget ? widget->Bounds().Centre() : Vector2());
}

const SceneObject* FindNextInMatch(bool isFiring) {
    const std::optional<MatchPlace> place = FindNextPlace(isFiring);
    return place ? BingoService::Game->View->ObjectAt(*place) : nullptr;
}

std::optional<Vector2> FindTapPlace(const Scene& scene, std::string_view path) {
    Layers layers;
    layers.Gather(scene.Root);
    for (const SceneObject* const object : FindShown(scene, path))
        if (IsReached(*object, layers))
            return GetMiddle(*object);
    return std::nullopt;
}

std::optional<Vector2> FindShownPlace(const Scene& scene, std::string_view path) {
    const std::vector<const SceneObject*> found = FindShown(scene, path);
    return found.empty() ? std::nullopt : std::optional(GetMiddle(*found.front()));
}

std::vector<SceneObject*> FindAllTappable(const Scene& scene) {
    Layers layers;
    layers.Gather(scene.Root);
    std::vector<SceneObject*> found;
    for (int i = 0; i < layers.Count(); ++i)
        if (const Widget& widget = *layers.At(i).Shown;
            widget.IsTouchable && IsReached(widget.Object(), layers))
            found.push_back(&widget.Object());
    return found;
}

std::string GetText(const Widget& widget) {
    if (const auto* const label = dynamic_cast<const Label*>(&widget))
        return label->Caption;
    if (const auto* const button = dynamic_cast<const Button*>(&widget))
        return button->Caption;
    const auto* const input = dynamic_cast<const TextInput*>(&widget);
    if (!input)
        return "";
    return input->GetValue().empty() ? input->Hint : input->IsMasked ? "•••" : input->GetValue();
}

std::vector<std::string> GetShownTexts(const Scene& scene) {
    Layers layers;
    layers.Gather(scene.Root);
    std::vector<std::string> texts;
    for (int i = 0; i < layers.Count(); ++i) {
        const Layers::Layer& layer = layers.At(i);
        std::string text = GetText(*layer.Shown);
        if (text.empty() || layer.Alpha <= 0)
            continue;
        const Vector2 middle = layer.Place.Apply(layer.Shown->Bounds().Centre());
        if (IsOnScreen(scene, middle) && layers.IsThrough(layer.Window, middle))
            texts.push_back(std::move(text));
    }
    return texts;
}

bool IsTextShown(const Scene& scene, std::string_view text) {
    return std::ranges::any_of(GetShownTexts(scene),
                               [&](const std::string& shown) { return shown.find(text) != shown.npos; });
}

std::string Look(const Scene& scene) {
    std::string look = fmt::format("at second {:.1f}\n  screens:", scene.Time.FixedTime());
    for (const Ref<UIScreen>& screen : BingoService::Screen->Stack())
        look += fmt::format(" {}", screen ? screen->ClassName() : "(destroyed)");
    look += "\n  can be tapped:";
    for (const SceneObject* const object : FindAllTappable(scene))
        look += " " + object->Name;
    look += "\n  texts:";
    for (const std::string& text : GetShownTexts(scene))
        look += fmt::format(" {:?}", text);
    return look + "\n";
}

}  // namespace bingo
