#include "tools/tour/Inspection.h"

#include <regex>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "gifting/screen/GiftRows.h"
#include "main/Look.h"
#include "platform/drawing/CanvasTest.h"
#include "platform/drawing/LaidText.h"
#include "platform/scene/Layers.h"
#include "platform/sound/SoundPlayer.h"
#include "platform/widgets/Scrolling.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

constexpr float MinTextSize = 18;
constexpr float Slack = 1;

// A text as it is drawn, in units of the scene.
struct Written {
    int Layer = 0;
    std::string Text;
    Rect Area;
    float Size = 0;
};

// Records how a widget draws its text, in the layout of the real canvas.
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

Rect InkOf(const Written& text) {  // without the space above and below its lines
    return Grown(text.Area, -Slack, -0.25F * text.Size);
}

Rect AreaOf(const Layers::Layer& layer) {
    return layer.Place.BoundsOf(layer.Shown->Bounds());
}

Rect AreaOf(const Scene& scene) {
    const Vector2 size = scene.Screen->Size();
    return {-size.X / 2, -size.Y / 2, size.X, size.Y};
}

bool IsSeen(const Layers::Layer& layer) {
    return layer.Alpha > 0 && AreaOf(layer).Width > 0;
}

// Returns the rearmost layer of the top screen. The tour stops separately at the screens behind it.
int FindFirstLayer(const Layers& layers) {
    const UIScreen* const top = BingoService::Screen->GetTopScreen();
    for (int i = 0; top && i < layers.Count(); ++i)
        for (const SceneObject* object = &layers.At(i).Shown->Object(); object; object = object->Parent())
            if (object == &top->Object())
                return i;
    return 0;
}

const ScrollView* ListOf(const Layers::Layer& layer) {  // the map is one too
    return layer.Shown->Object().FindAbove<ScrollView>();
}

// Returns how the area is cut off, if scrolling can't help. Along the direction in which its list scrolls,
// the area may lie anywhere and have any length.
std::optional<std::string> FindCut(const Layers& layers, const Layers::Layer& layer, const Rect& area) {
    bool movesAcross = false, movesUp = false;
    for (const SceneObject* object = &layer.Shown->Object(); object; object = object->Parent())
        if (const auto* const list = object->Find<ScrollView>()) {
            movesAcross |= list->IsHorizontal;
            movesUp |= list->IsVertical;
        }
    const auto fitsInto = [&](const Rect& frame) {
        const Rect& across = movesAcross ? frame : area;
        const Rect& up = movesUp ? frame : area;
        return Holds(frame, {across.X, up.Y, across.Width, up.Height});
    };
    if (!fitsInto(AreaOf(layer.Shown->Object().Owner())))
        return "leaves the screen";
    if (layer.Window < 0)
        return std::nullopt;
    const Layers::Window& window = layers.WindowAt(layer.Window);
    return fitsInto(window.Place.BoundsOf(window.Area)) ? std::nullopt : std::optional("leaves its window");
}

std::string NameOf(const Layers::Layer& layer) {
    const SceneObject& object = layer.Shown->Object();
    return object.Parent()->Name + "/" + object.Name;
}

// Returns whether the text is a raw key, or has a placeholder that was left as it is or filled with nothing.
bool IsRawKey(const std::string& text) {
    static const std::regex raw(R"([A-Za-z]_[A-Za-z0-9]|\[[a-z]\w*\]|\{\d*\}|\S  \S)");
    const BingoLocalization& texts = *BingoService::Localization;
    const bool isWordOfItsText = texts.Get(text).find(text) != text.npos;  // as "Level" is of "Level [level]"
    return std::regex_search(text, raw) || !isWordOfItsText;
}

// Returns the layer of the picture behind the text, or -1.
int FindPlate(const Layers& layers, const Written& text) {
    for (int i = text.Layer - 1, first = FindFirstLayer(layers); i >= first; --i) {
        const Layers::Layer& layer = layers.At(i);
        if (dynamic_cast<const Sprite*>(layer.Shown) && IsSeen(layer) &&
            AreaOf(layer).Contains(text.Area.Centre()))
            return i;
    }
    return -1;
}

// Returns true for panels, rows and wells. A count may stick out of its icon, and a list out of its frame.
bool MustHold(const Layers::Layer& plate, const Layers::Layer& text) {
    return static_cast<const Sprite*>(plate.Shown)->Border > 0 && plate.Window == text.Window;
}

std::vector<Written> GetTexts(Scene& scene, const Layers& layers) {
    std::vector<Written> texts;
    for (int i = FindFirstLayer(layers); i < layers.Count(); ++i) {
        const Layers::Layer& layer = layers.At(i);
        const std::string text = GetText(*layer.Shown);
        if (text.empty() || !IsSeen(layer) || layer.Shown->Tint.Alpha == 0)
            continue;
        TextProbe probe(*scene.Screen);
        layer.Shown->Draw(probe, layer.Place, {});
        if (probe.Found)
            texts.push_back({i, text, probe.Found->Area, probe.Found->Size});
    }
    return texts;
}

void AddFaultsOfTexts(Scene& scene, const Layers& layers, std::vector<std::string>& faults) {
    const std::vector<Written> texts = GetTexts(scene, layers);
    for (const Written& text : texts) {
        const Layers::Layer& layer = layers.At(text.Layer);
        const auto note = [&](const std::string& fault) {
            faults.push_back(fmt::format("{} {:?} {}", NameOf(layer), text.Text, fault));
        };
        if (IsRawKey(text.Text))
            note("is a raw key");
        if (text.Size < MinTextSize - 0.05F)
            note(fmt::format("is as small as {:.1f}", text.Size));
        if (!Holds(AreaOf(layer), InkOf(text)))
            note("leaves its place");
        const int plate = FindPlate(layers, text);
        if (plate >= 0 && MustHold(layers.At(plate), layer) && !Holds(AreaOf(layers.At(plate)), InkOf(text)))
            note("leaves " + NameOf(layers.At(plate)));
        const bool isPutAway = BingoService::Screen->ScreenCount() == 0 && !Meet(AreaOf(scene), text.Area);
        if (const auto cut = FindCut(layers, layer, InkOf(text)); cut && !isPutAway)
            note(*cut);
        for (const Written& other : texts)
            if (other.Layer < text.Layer && other.Layer > plate &&
                ListOf(layer) == ListOf(layers.At(other.Layer)) && Meet(InkOf(text), InkOf(other)))
                note(fmt::format("runs into {:?}", other.Text));
    }
}

void AddFaultsOfButtons(Scene& scene, const Layers& layers, bool mayBeCovered,
                        std::vector<std::string>& faults) {
    const std::vector<SceneObject*> tappable = FindAllTappable(scene);
    for (int i = FindFirstLayer(layers); i < layers.Count(); ++i) {
        const Layers::Layer& layer = layers.At(i);
        const auto* const button = dynamic_cast<const Button*>(layer.Shown);
        if (!button || !button->IsTouchable || !button->IsClickable || !IsSeen(layer))
            continue;
        // A button may first have to be scrolled into its list, or out from under the map's HUD.
        const Vector2 middle = AreaOf(layer).Centre();
        const bool isInSight =
            layer.Window >= 0 && AreaOf(scene).Contains(middle) && layers.IsThrough(layer.Window, middle);
        const bool mustBeReached = !mayBeCovered && (!ListOf(layer) || isInSight);
        if (const auto cut = FindCut(layers, layer, AreaOf(layer)); cut && !button->Image.empty())
            faults.push_back(NameOf(layer) + " " + *cut);
        else if (mustBeReached && std::ranges::count(tappable, &button->Object()) == 0)
            faults.push_back(NameOf(layer) + " can't be reached");
    }
}

}  // namespace

Inspection::Inspection(LocalGameTest& game) : _game(game) {
    _before = SetLogListener([this](const LogMessage& message) {
        if (message.Type != LogType::Log)
            _complaints.push_back("the log says: " + message.Text);
    });
}

std::vector<std::string> Inspection::FindFaults(bool mayBeCovered) {
    Scene& scene = _game.Game->Stage();
    for (const Sprite* const sprite : scene.Root.FindAllBelow<Sprite>())
        if (sprite->Object().IsActive())
            sprite->NaturalSize();  // loads the picture, to log if it is missing
    Layers layers;
    layers.Gather(scene.Root);
    std::vector<std::string> faults = TakeComplaints();
    AddFaultsOfTexts(scene, layers, faults);
    AddFaultsOfButtons(scene, layers, mayBeCovered, faults);
    return faults;
}

std::vector<std::string> Inspection::TakeComplaints() {
    for (const std::string& sound : std::exchange(_game.Game->Sounds().UnknownIds, {}))
        _complaints.push_back(fmt::format("there is no sound {:?}", sound));
    return std::exchange(_complaints, {});
}

std::set<std::string> GetShownScreens(const Scene& scene) {
    std::set<std::string> names;
    for (const UIScreen* const screen : scene.Root.FindAllBelow<UIScreen>())
        if (screen->Object().IsActive())
            names.insert(screen->ClassName());
    return names;
}

std::set<std::string> GetAllScreens() {
    // These are only base classes.
    const std::set<std::string> bases{
        "UIScreen",         "Popup",     "AnsweringPopup",   "RagTagScreen",
        "AdWatchPrompt",    "EmailForm", "PopupBeforeMatch", "PopupEventInvitation",
        "PopupEventNotice", "PopupOffer"};
    std::set<std::string> names;
    for (const auto& [name, type] : ReflectionCache::FindDerivedTypes<Component>()) {
        const std::unique_ptr<Component> made = type.Make();
        // A part of a screen, though it derives from UIScreen.
        const bool isRow = dynamic_cast<const GiftRow*>(made.get());
        if (dynamic_cast<const UIScreen*>(made.get()) && !isRow && !bases.contains(name))
            names.insert(name);
    }
    return names;
}

}  // namespace bingo
