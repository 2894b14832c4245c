#include "tools/tour/Inspection.h"

#include <regex>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "gifting/screen/GiftRows.h"
#include "main/Look.h"
#include "platform/drawing/CanvasTest.h"
#include "platform/drawing/LaidText.h"
#include "platform/scene/Layers.h"
#include "platform/widgets/Scrolling.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

constexpr float SmallestText = 18;
constexpr float Slack = 1;

// A text where it is drawn, in units of the scene.
struct Written {
    int Layer = 0;
    std::string Text;
    Rect Area;
    float Size = 0;
};

// Notes how a widget draws its text, as the real screen lays it out.
class TextProbe : public CanvasTest {
  public:
    explicit TextProbe(Canvas& real) : _real(real) {}
    PicturePtr MakeText(const std::string& text, const TextStyle& style) override {
        return _real.MakeText(text, style);
    }
    void Draw(Picture& picture, const Matrix& place, const Rect& target, const Rect&, Colour) override {
        if (const auto* const text = dynamic_cast<const LaidText*>(&picture))
            Found = {.Area = place.BoundsOf(target),
                     .Size = text->Style().Size * std::hypot(place.Yx, place.Yy)};
    }
    std::optional<Written> Found;

  private:
    Canvas& _real;
};

Rect Grown(const Rect& rect, float x, float y) {
    return {rect.X - x, rect.Y - y, rect.Width + 2 * x, rect.Height + 2 * y};
}

bool Holds(const Rect& outer, const Rect& inner) {
    const Rect room = Grown(outer, Slack, Slack);
    return room.Contains(inner.At({0, 0})) && room.Contains(inner.At({1, 1}));
}

bool Meet(const Rect& one, const Rect& other) {
    return Grown(one, other.Width / 2, other.Height / 2).Contains(other.Centre());
}

Rect InkOf(const Written& text) {  // without the air above and below its lines
    return Grown(text.Area, -Slack, -0.25F * text.Size);
}

Rect AreaOf(const Layers::Layer& layer) {
    return layer.Place.BoundsOf(layer.Shown->Bounds());
}

Rect AreaOf(const Scene& scene) {
    const Vector2 size = scene.Screen->Size();
    return {-size.X / 2, -size.Y / 2, size.X, size.Y};
}

bool IsInspected(const Layers::Layer& layer) {
    const UIScreen* const top = BingoService::Screen->GetTopScreen();
    const SceneObject* object = &layer.Shown->Object();
    while (top && object && object != &top->Object())
        object = object->Parent();
    return object && layer.Alpha > 0 && AreaOf(layer).Width > 0;
}

// What lies in a list or on a map may be anywhere: the player drags it into sight.
bool CanBeDragged(const Layers::Layer& layer) {
    return layer.Window >= 0 || layer.Shown->Object().FindAbove<ScrollView>();
}

std::string NameOf(const Layers::Layer& layer) {
    const SceneObject& object = layer.Shown->Object();
    return object.Parent()->Name + "/" + object.Name;
}

// Or a gap in a text that nobody has filled.
bool IsRawKey(const std::string& text) {
    static const std::regex raw(R"([A-Za-z]_[A-Za-z0-9]|\[[a-z]\w*\]|\{\d*\})");
    const BingoLocalization& texts = *BingoService::Localization;
    const bool isWordOfItsText = texts.Get(text).find(text) != text.npos;  // as "Level" is of "Level 7"
    return std::regex_search(text, raw) || !isWordOfItsText;
}

// The layer of the picture that it is written on, or -1.
int FindPlate(const Layers& layers, const Written& text) {
    for (int i = text.Layer - 1; i >= 0; --i) {
        const Layers::Layer& layer = layers.At(i);
        if (dynamic_cast<const Sprite*>(layer.Shown) && IsInspected(layer) &&
            AreaOf(layer).Contains(text.Area.Centre()))
            return i;
    }
    return -1;
}

// A panel, a row or a well. A count may well stick out of its icon, and a list out of its frame.
bool MustHold(const Layers::Layer& plate, const Layers::Layer& text) {
    return static_cast<const Sprite*>(plate.Shown)->Border > 0 && plate.Window == text.Window;
}

std::vector<Written> GetTexts(Scene& scene, const Layers& layers) {
    std::vector<Written> texts;
    for (int i = 0; i < layers.Count(); ++i) {
        const Layers::Layer& layer = layers.At(i);
        const std::string text = GetText(*layer.Shown);
        if (text.empty() || !IsInspected(layer) || layer.Shown->Tint.Alpha == 0)
            continue;
        TextProbe probe(*scene.Screen);
        layer.Shown->Draw(probe, layer.Place, {});
        if (probe.Found &&
            (!CanBeDragged(layer) || layers.IsThrough(layer.Window, probe.Found->Area.Centre())))
            texts.push_back({i, text, probe.Found->Area, probe.Found->Size});
    }
    return texts;
}

}  // namespace

std::vector<std::string> FindFaultsOfTexts(Scene& scene) {
    Layers layers;
    layers.Gather(scene.Root);
    const std::vector<Written> texts = GetTexts(scene, layers);
    std::vector<std::string> faults;
    for (const Written& text : texts) {
        const Layers::Layer& layer = layers.At(text.Layer);
        const auto note = [&](const std::string& fault) {
            faults.push_back(fmt::format("{} {:?} {}", NameOf(layer), text.Text, fault));
        };
        if (IsRawKey(text.Text))
            note("is a raw key");
        if (text.Size < SmallestText - 0.05F)
            note(fmt::format("is as small as {:.1f}", text.Size));
        if (!Holds(AreaOf(layer), InkOf(text)))
            note("leaves its place");
        const int plate = FindPlate(layers, text);
        if (plate >= 0 && MustHold(layers.At(plate), layer) && !Holds(AreaOf(layers.At(plate)), InkOf(text)))
            note("leaves " + NameOf(layers.At(plate)));
        const bool isPutAway = BingoService::Screen->ScreenCount() == 0 && !Meet(AreaOf(scene), text.Area);
        if (!CanBeDragged(layer) && !isPutAway && !Holds(AreaOf(scene), InkOf(text)))
            note("leaves the screen");
        for (const Written& other : texts)
            if (other.Layer < text.Layer && other.Layer > plate &&
                CanBeDragged(layer) == CanBeDragged(layers.At(other.Layer)) &&
                Meet(InkOf(text), InkOf(other)))
                note(fmt::format("runs into {:?}", other.Text));
    }
    return faults;
}

std::vector<std::string> FindFaultsOfButtons(Scene& scene, bool mayBeCovered) {
    Layers layers;
    layers.Gather(scene.Root);
    const std::vector<SceneObject*> tappable = FindAllTappable(scene);
    std::vector<std::string> faults;
    for (int i = 0; i < layers.Count(); ++i) {
        const Layers::Layer& layer = layers.At(i);
        const auto* const button = dynamic_cast<const Button*>(layer.Shown);
        if (!button || !button->IsTouchable || !button->IsClickable || !IsInspected(layer) ||
            CanBeDragged(layer))
            continue;
        if (!button->Image.empty() && !Holds(AreaOf(scene), AreaOf(layer)))
            faults.push_back(NameOf(layer) + " leaves the screen");
        else if (!mayBeCovered && std::ranges::count(tappable, &button->Object()) == 0)
            faults.push_back(NameOf(layer) + " can't be reached");
    }
    return faults;
}

std::set<std::string> GetShownScreens(const Scene& scene) {
    std::set<std::string> names;
    for (const UIScreen* const screen : scene.Root.FindAllBelow<UIScreen>())
        if (screen->Object().IsActive())
            names.insert(screen->ClassName());
    return names;
}

std::set<std::string> GetAllScreens() {
    // These are only there to be derived from.
    const std::set<std::string> bases{
        "UIScreen",         "Popup",     "AnsweringPopup",   "RagTagScreen",
        "AdWatchPrompt",    "EmailForm", "PopupBeforeMatch", "PopupEventInvitation",
        "PopupEventNotice", "PopupOffer"};
    std::set<std::string> names;
    for (const auto& [name, type] : ReflectionCache::FindDerivedTypes<Component>()) {
        const std::unique_ptr<Component> made = type.Make();
        const bool isRow =
            dynamic_cast<const GiftRow*>(made.get());  // of a screen, though it derives from one
        if (dynamic_cast<const UIScreen*>(made.get()) && !isRow && !bases.contains(name))
            names.insert(name);
    }
    return names;
}

}  // namespace bingo
