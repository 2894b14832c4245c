#include "tools/gallery/GalleryPages.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

#include "platform/drawing/Image.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/scene/Template.h"
#include "platform/scene/Tweens.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Particles.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

const std::vector<std::string> Gallery::Pages{
    "Sprites", "Textures", "Texts",     "Buttons", "Values",  "Lists",   "Layout", "Tweens",
    "Easing",  "Clips",    "Particles", "Meshes",  "Tubes",   "Depth",   "Touch",  "Art",
    "Tabs",    "Paging",   "Animators", "Popups",  "Outside", "Rewards",
};

Gallery& Gallery::Open(Scene& scene, const Pack& builtIn) {
    Template::SetLibrary(
        [&builtIn](const std::string& name) { return builtIn.Load<Template>("Templates/" + name); });
    Gallery& gallery =
        *builtIn.Load<Template>("Templates/Gallery/Frame")->Instantiate(scene.Root).Find<Gallery>();
    gallery._builtIn = &builtIn;
    gallery.Show(Pages.front());
    return gallery;
}

void Gallery::Show(const std::string& page) {
    _page = std::size_t(std::ranges::find(Pages, page) - Pages.begin());
    for (auto& child : Stage->Children())
        child->Destroy();
    if (const auto shown = _builtIn->Load<Template>("Templates/Gallery/" + page))
        shown->Instantiate(*Stage);
    Title->Caption = page;
}

void Gallery::Turn(int pages) {
    Show(Pages[(_page + Pages.size() + std::size_t(pages)) % Pages.size()]);
}

// The operations of a page's buttons.
class GalleryPage : public Component {
  public:
    void Count() { Counted->Caption = fmt::format("heard {} times", ++_count); }

    void Follow() {
        const float value = Slider->GetValue();
        Value->Caption = fmt::format("{:.0f} %", value * 100);
        for (ProgressBar* bar : Object().FindAllBelow<ProgressBar>())
            bar->SetValue(value);
    }

    void Replay() {
        for (ClipPlayer* player : Object().FindAllBelow<ClipPlayer>())
            player->Play();
        for (Particles* particles : Object().FindAllBelow<Particles>())
            particles->Play();
    }

    void OpenPopup() {
        Popup->SetActive(true);
        for (Tween* tween : Popup->FindAllBelow<Tween>()) {
            tween->Reset();
            tween->PlayForward();
        }
    }
    void ClosePopup() { Popup->SetActive(false); }

    void SpringHome() { Spring::Begin(*Friends, _home, 8); }
    void OnCreated() override { _home = Friends ? Friends->Position : Vector2(); }

    Ref<Label> Counted;
    Ref<Label> Value;
    Ref<bingo::Slider> Slider;
    Ref<SceneObject> Popup;
    Ref<SceneObject> Friends;

  private:
    int _count = 0;
    Vector2 _home;  // of Friends
};

// Repeats the first child of its object.
class Copies : public Component {
  public:
    std::int32_t Count = 1;
    void OnCreated() override {
        for (std::int32_t i = 1; i < Count; ++i)
            Object().Children()[0]->CloneInto(Object());
    }
};

// Moves its object with the finger.
class Draggable : public Component {
  public:
    void OnPress(bool isDown) override {
        StartTween<TweenScale>(Object(), 0.15f, isDown ? Vector2{1.2f, 1.2f} : Vector2{1, 1},
                               Easing::Overshoot);
    }
    void OnDrag(Vector2 distance) override { Object().Position += distance; }
};

// Paints its texture, one tile per step.
class Mosaic : public Component {
  public:
    Gradient Colours;

    void OnCreated() override { Object().Find<Texture>()->Picture = _picture; }
    void OnFixedStep() override {
        const Colour colour = Colours.At(float(_laid % 53) / 52);
        Pixels tile(Side - 2, Side - 2);
        std::ranges::fill(tile.Data, 0xFF000000 | colour.Red << 16 | colour.Green << 8 | colour.Blue);
        _picture->Write(_laid % Tiles * Side, _laid / Tiles % Tiles * Side, tile);
        ++_laid;
    }

  private:
    static constexpr int Tiles = 5;  // per row and column
    static constexpr int Side = 32;
    const std::shared_ptr<Image> _picture = std::make_shared<Image>(Tiles * Side, Tiles* Side);
    int _laid = 0;
};

// A wheel of twelve slices, dark at the hub.
class Wheel : public Component {
  public:
    float Radius = 100;
    void OnCreated() override {
        constexpr int Slices = 12;
        constexpr int Points = 6;  // of the rim, per slice
        const Colour colours[] = {Colour::Rgb(0xFFA51F), Colour::Rgb(0x9A5FE6), Colour::Rgb(0x27AE55)};
        Mesh& mesh = *Object().Find<Mesh>();
        for (int i = 0; i < Slices * Points; ++i) {
            const Colour colour = colours[i / Points % 3];
            const auto rim = [&](int point) {
                const float angle = 2 * std::numbers::pi_v<float> * float(point) / (Slices * Points);
                return Vertex{{Radius * std::cos(angle), Radius * std::sin(angle)}, {}, colour};
            };
            const auto first = std::int32_t(mesh.Vertices.size());
            mesh.Vertices.insert(mesh.Vertices.end(),
                                 {{{}, {}, Mix(colour, Colour::Rgb(0x160D3C), 0.6f)}, rim(i), rim(i + 1)});
            mesh.Triangles.insert(mesh.Triangles.end(), {first, first + 1, first + 2});
        }
    }
};

// A picture that waves like a flag.
class Flag : public Component {
  public:
    std::string Picture;

    void OnCreated() override {
        Mesh& mesh = *Object().Find<Mesh>();
        mesh.Picture = Object().Owner().Screen->GetSprite(Picture);
        for (int i = 0; i <= Columns; ++i)
            mesh.Vertices.insert(mesh.Vertices.end(),
                                 {{{}, {float(i) / Columns, 0}}, {{}, {float(i) / Columns, 1}}});
        for (std::int32_t i = 0; i < 2 * Columns; i += 2)
            mesh.Triangles.insert(mesh.Triangles.end(), {i, i + 1, i + 2, i + 1, i + 2, i + 3});
    }

    void OnFrame() override {
        Mesh& mesh = *Object().Find<Mesh>();
        const Vector2 size = mesh.Picture->Size();
        const auto seconds = float(Object().Owner().Time.FixedTime());
        for (Vertex& vertex : mesh.Vertices) {
            const float wave = std::sin(vertex.Uv.X * 9 - seconds * 4) * 24 * vertex.Uv.X;
            vertex.Position = {(vertex.Uv.X - 0.5f) * size.X, (vertex.Uv.Y - 0.5f) * size.Y + wave};
        }
    }

  private:
    static constexpr int Columns = 24;
};

FIELDS(Gallery, Stage, Title, CALL(ShowNext), CALL(ShowPrevious))
FIELDS(GalleryPage, Counted, Value, Slider, Popup, Friends, CALL(SpringHome), CALL(Count), CALL(Follow),
       CALL(Replay), CALL(OpenPopup), CALL(ClosePopup))
FIELDS(Copies, Count)
FIELDS(Draggable)
FIELDS(Mosaic, Colours)
FIELDS(Wheel, Radius)
FIELDS(Flag, Picture)

}  // namespace bingo
