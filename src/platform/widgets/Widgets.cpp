#include "platform/widgets/Widgets.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>

#include "foundation/text/StringTools.h"
#include "platform/scene/Layers.h"

namespace bingo {

FIELDS(Panel, Depth, ClipSize, ClipOffset)
FIELDS(UiRoot, BASE(Panel), DesignHeight, Order)
FIELDS(Widget, Size, Pivot, Depth, Tint, IsTouchable)
FIELDS(Area, BASE(Widget))
FIELDS(Sprite, BASE(Widget), Image, Shade, Border, KeepsProportions, FillAmount, FillFrom)
FIELDS(Texture, BASE(Widget), Image, Uv)
FIELDS(Label, BASE(Widget), Caption, FontSize, MinFontSize, Font, Alignment, Shadow, Outline, HasColourCodes)
FIELDS(AnimatedAlpha, Alpha)
FIELDS(AnimatedColour, Colour)
FIELDS(Mesh, BASE(Widget))

namespace {

constexpr Rect Whole{0, 0, 1, 1};

// Returns the largest size of the same proportions that fits.
Vector2 FitInto(Vector2 space, Vector2 size) {
    return size * std::min(space.X / size.X, space.Y / size.Y);
}

// Cuts a rectangle to a share of its length, starting from one side.
Rect Filled(const Rect& rect, Side from, float amount) {
    Rect filled = rect;
    const bool isUpright = from == Side::Bottom || from == Side::Top;
    (isUpright ? filled.Height : filled.Width) *= std::min(amount, 1.0f);
    if (from == Side::Right)
        filled.X += rect.Width - filled.Width;
    if (from == Side::Top)
        filled.Y += rect.Height - filled.Height;
    return filled;
}

}  // namespace

Rect Panel::Window() const {
    return {ClipOffset.X - ClipSize.X / 2, ClipOffset.Y - ClipSize.Y / 2, ClipSize.X, ClipSize.Y};
}

std::array<Vector2, 4> Panel::WindowCorners() const {
    const Rect window = Window();
    const Matrix place = Object().ToWorld();
    return {place.Apply(window.At({0, 0})), place.Apply(window.At({0, 1})), place.Apply(window.At({1, 1})),
            place.Apply(window.At({1, 0}))};
}

Vector2 UiRoot::Size() const {
    const Vector2 screen = Object().Owner().Screen->Size();
    return screen * (DesignHeight / screen.Y);
}

void UiRoot::OnFrame() {
    const float scale = Object().Owner().Screen->Size().Y / DesignHeight;
    Object().Scale = {scale, scale};
}

Rect Widget::Bounds() const {
    const Vector2 size = ShownSize();
    const Vector2 pivot = ShareAt(Pivot);
    return {-size.X * pivot.X, -size.Y * pivot.Y, size.X, size.Y};
}

Rect Widget::BoundsIn(const SceneObject& other) const {
    return (other.ToWorld().Inverse() * Object().ToWorld()).BoundsOf(Bounds());
}

bool Widget::Contains(Vector2 worldPoint) const {
    return Object().ToWorld().Covers(Bounds(), worldPoint);
}

void Area::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    canvas.Fill(place, Bounds(), tint);
}

const PicturePtr& Sprite::Find() const {
    const std::string& image = ShownImage();
    const bingo::Shade shade = ShownShade();
    if (!_picture || _image != image || _shade != shade) {
        _picture = Object().Owner().Screen->GetSprite(image, shade);
        _image = image;
        _shade = shade;
    }
    return _picture;
}

Vector2 Sprite::NaturalSize() const {
    return ShownImage().empty() ? Vector2{} : Find()->Size();
}

Vector2 Sprite::ShownSize() const {
    if (Size.X > 0 && Size.Y > 0)
        return Size;
    const Vector2 natural = NaturalSize();
    if (Size == Vector2{} || natural.X == 0 || natural.Y == 0)
        return natural;
    return natural * (Size.X > 0 ? Size.X / natural.X : Size.Y / natural.Y);
}

void Sprite::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    if (ShownImage().empty() || FillAmount <= 0)
        return;
    const PicturePtr& picture = Find();
    Rect target = Bounds();
    if (KeepsProportions) {
        const Vector2 size = FitInto({target.Width, target.Height}, picture->Size());
        const Vector2 centre = target.Centre();
        target = {centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y};
    }

    if (Border > 0)
        canvas.DrawSliced(*picture, place, Filled(target, FillFrom, FillAmount), Border, tint);
    else
        canvas.Draw(*picture, place, Filled(target, FillFrom, FillAmount),
                    Filled(Whole, FillFrom, FillAmount), tint);
}

void Texture::OnCreated() {
    if (!Picture && !Image.empty())
        Picture = Object().Owner().Screen->GetSprite(Image);
}

Vector2 Texture::ShownSize() const {
    return Size == Vector2{} && Picture ? Picture->Size() * Vector2{Uv.Width, Uv.Height} : Size;
}

void Texture::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    constexpr float MaxRepeats = 100;  // each way
    const auto isValid = [](float side) { return side > 0 && side <= MaxRepeats; };
    if (!Picture || !isValid(Uv.Width) || !isValid(Uv.Height))
        return;

    const Rect bounds = Bounds();
    const Vector2 size{bounds.Width / Uv.Width, bounds.Height / Uv.Height};  // of one whole picture
    const Vector2 start{Uv.X - std::floor(Uv.X), Uv.Y - std::floor(Uv.Y)};
    for (float row = 0; row < start.Y + Uv.Height; ++row)
        for (float column = 0; column < start.X + Uv.Width; ++column) {
            const Vector2 from{std::max(start.X - column, 0.0f), std::max(start.Y - row, 0.0f)};
            const Vector2 to{std::min(start.X + Uv.Width - column, 1.0f),
                             std::min(start.Y + Uv.Height - row, 1.0f)};
            const Vector2 part = to - from;
            const Vector2 corner = Vector2{bounds.X, bounds.Y} + (Vector2{column, row} + from - start) * size;
            canvas.Draw(*Picture, place, {corner.X, corner.Y, part.X * size.X, part.Y * size.Y},
                        {from.X, from.Y, part.X, part.Y}, tint);
        }
}

void TextLayout::Set(Canvas& canvas, const std::string& text, TextStyle style, Vector2 space, float minSize) {
    // Text of one colour is laid out in white and tinted when drawn, so that a new colour costs nothing.
    const bool hasOneColour = style.Shadow.Alpha == 0 && style.Outline.Alpha == 0 &&
                              !(style.HasColourCodes && text.find('[') != text.npos);
    _tint = hasOneColour ? std::exchange(style.Ink, {}) : Colour();
    if (_text == text && _style == style && _space == space && _minSize == minSize)
        return;
    _text = text;
    _style = style;
    _space = space;
    _minSize = minSize;
    _picture = nullptr;
    if (text.empty())
        return;

    constexpr float MinShare = 0.4f;  // below that it is unreadable
    constexpr float Shrinking = 0.9f;
    const float smallest = std::max(style.Size * MinShare, minSize);
    const auto tryText = [&](const std::string& shown) {
        _picture = canvas.MakeText(shown, style);
        const Vector2 size = _picture->Size();
        return (space.X <= 0 || size.X <= space.X) && (space.Y <= 0 || size.Y <= space.Y);
    };
    style.WrapWidth = space.X;
    bool fits = tryText(text);
    for (; !fits && style.Size > smallest; fits = tryText(text))
        style.Size = std::max(style.Size * Shrinking, smallest);
    if (fits || minSize <= 0)
        return;
    const auto canShow = [&](int length) { return tryText(Shorten(text, length)); };
    const auto lengths = std::views::iota(1, int(text.size()));
    const auto longest = std::ranges::partition_point(lengths, canShow) - lengths.begin();
    tryText(Shorten(text, int(longest)));
}

void TextLayout::Draw(Canvas& canvas, const Matrix& place, const Rect& area, float alpha) const {
    if (!_picture)
        return;
    const Vector2 size = _picture->Size();
    const float share = float(_style.Alignment) / 2;  // left, centre, right
    const Vector2 corner{area.X + (area.Width - size.X) * share, area.Y + (area.Height - size.Y) / 2};
    canvas.Draw(*_picture, place, {corner.X, corner.Y, size.X, size.Y}, Whole, _tint.Faded(alpha));
}

const TextLayout& Label::Layout() const {
    Colour ink = Tint;
    ink.Alpha = 255;  // the alpha is applied when drawing
    _layout.Set(*Object().Owner().Screen, Caption,
                {.Font = Font,
                 .Size = FontSize,
                 .Alignment = Alignment,
                 .Ink = ink,
                 .Shadow = Shadow,
                 .Outline = Outline,
                 .HasColourCodes = HasColourCodes},
                Size, MinFontSize);
    return _layout;
}

Vector2 Label::TextSize() const {
    return Layout().Size();
}

Vector2 Label::ShownSize() const {
    if (Size.X > 0 && Size.Y > 0)
        return Size;
    const Vector2 text = TextSize();
    return {Size.X > 0 ? Size.X : text.X, Size.Y > 0 ? Size.Y : text.Y};
}

void Label::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    Layout().Draw(canvas, place, Bounds(), float(tint.Alpha) / 255);
}

void AnimatedAlpha::OnLateFrame() {
    if (Widget* widget = Object().Find<Widget>())
        widget->Tint.Alpha = bingo::Colour().Faded(Alpha).Alpha;
}

void AnimatedColour::OnLateFrame() {
    if (Widget* widget = Object().Find<Widget>())
        widget->Tint = Colour;
}

void Mesh::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    for (const std::int32_t index : Triangles)
        if (std::size_t(index) >= Vertices.size())
            throw std::out_of_range(Object().Name + " has no vertex " + std::to_string(index));
    if (!Triangles.empty())
        canvas.DrawMesh(Picture.get(), place, Vertices, Triangles, tint);
}

void AddBounds(const SceneObject& object, const Matrix& place, std::optional<Rect>& bounds) {
    if (!object.IsSelfActive())
        return;
    const auto add = [&](const Rect& rect) {
        const Rect there = place.BoundsOf(rect);
        if (there.Width > 0 || there.Height > 0)
            bounds = bounds ? bounds->United(there) : there;
    };
    if (const Panel* panel = object.Find<Panel>(); panel && panel->HasWindow())
        return add(panel->Window());  // nothing beyond it is visible
    for (auto& component : object.Components())
        if (const Widget* widget = component->AsWidget(); widget && widget->IsEnabled())
            add(widget->Bounds());
    for (auto& child : object.Children())
        AddBounds(*child, place * child->ToParent(), bounds);
}

namespace {

void PushWindows(const Layers& layers, int window, Canvas& canvas) {
    if (window < 0)
        return;
    PushWindows(layers, layers.WindowAt(window).Outer, canvas);
    canvas.PushClip(layers.WindowAt(window).Place, layers.WindowAt(window).Area);
}

void PopWindows(const Layers& layers, int window, Canvas& canvas) {
    for (; window >= 0; window = layers.WindowAt(window).Outer)
        canvas.PopClip();
}

}  // namespace

void Draw(Scene& scene) {
    static Layers layers;
    layers.Gather(scene.Root);
    Canvas& canvas = *scene.Screen;
    int window = -1;
    for (int i = 0; i < layers.Count(); ++i) {
        const Layers::Layer& layer = layers.At(i);
        if (layer.Window != window) {
            PopWindows(layers, window, canvas);
            PushWindows(layers, layer.Window, canvas);
            window = layer.Window;
        }
        const Colour tint = layer.Shown->Tint.Faded(layer.Alpha);
        if (tint.Alpha > 0)
            Guard([&] { layer.Shown->Draw(canvas, layer.Place, tint); });
    }
    PopWindows(layers, window, canvas);
}

}  // namespace bingo
