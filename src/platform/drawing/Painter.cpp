#include "platform/drawing/Painter.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/drawing/Image.h"

namespace bingo {
namespace {

constexpr Colour Ground = Colour::Rgb(0x18215E);
constexpr float NarrowestView = 4.0f / 3;  // width by height; narrower windows show ground above and below
constexpr float Ahead = 200;               // in units: sprites this close to the screen are prepared

// How much is kept between frames on a screen 800 pixels high, besides sketches. Grows with the resolution.
constexpr float MaxLoad = 4e6f;  // in pixels
constexpr float MaxSheets = 10;

// A placeholder for a missing sprite, which shows its name.
class Unknown final : public Picture {
  public:
    static constexpr float Side = 100;
    explicit Unknown(const std::string& name)
        : Name(std::make_shared<LaidText>(
              name, TextStyle{.Size = 18, .WrapWidth = Side, .Ink = Colour::Rgb(0x3B1E5E)})) {}
    Vector2 Size() const override { return {Side, Side}; }
    const std::shared_ptr<LaidText> Name;
};

Vector2 Rounded(Vector2 point) {
    return {std::round(point.X), std::round(point.Y)};
}

// What is left of a triangle after cutting it along the four sides of a picture.
struct Polygon {
    std::array<Vertex, 16> Corners;
    std::size_t Count = 0;

    // Returns the part where Uv on the given axis is at least (side 1) or at most (side -1) the limit.
    Polygon Cut(float Vector2::* axis, float limit, float side) const {
        Polygon kept;
        for (std::size_t i = 0; i < Count && kept.Count + 2 <= Corners.size(); ++i) {
            const Vertex& from = Corners[i];
            const Vertex& to = Corners[(i + 1) % Count];
            const float fromInside = (from.Uv.*axis - limit) * side;
            const float toInside = (to.Uv.*axis - limit) * side;
            if (fromInside >= 0)
                kept.Corners[kept.Count++] = from;
            if (fromInside * toInside < 0) {
                const float share = fromInside / (fromInside - toInside);
                kept.Corners[kept.Count++] = {Mix(from.Position, to.Position, share),
                                              Mix(from.Uv, to.Uv, share), Mix(from.Tint, to.Tint, share)};
            }
        }
        return kept;
    }
};

// Cuts a triangle wherever its picture repeats. The renderer can't repeat a picture that shares its sheet
// with others.
void CutAtRepeats(const std::array<Vertex, 3>& triangle, const auto& add) {
    constexpr float MaxRepeats = 256;  // on each axis
    const auto& [a, b, c] = triangle;
    const Vector2 first{std::floor(std::min({a.Uv.X, b.Uv.X, c.Uv.X})),
                        std::floor(std::min({a.Uv.Y, b.Uv.Y, c.Uv.Y}))};
    const Vector2 reach =
        Vector2{std::max({a.Uv.X, b.Uv.X, c.Uv.X}), std::max({a.Uv.Y, b.Uv.Y, c.Uv.Y})} - first;
    for (float y = 0; y == 0 || y < std::min(reach.Y, MaxRepeats); ++y)
        for (float x = 0; x == 0 || x < std::min(reach.X, MaxRepeats); ++x) {
            Polygon part{{a, b, c}, 3};
            for (std::size_t i = 0; i < part.Count; ++i)
                part.Corners[i].Uv = part.Corners[i].Uv - first - Vector2{x, y};
            for (const auto axis : {&Vector2::X, &Vector2::Y})
                part = part.Cut(axis, 0, 1).Cut(axis, 1, -1);
            for (std::size_t i = 2; i < part.Count; ++i)
                for (const std::size_t corner : {std::size_t(0), i - 1, i})
                    add(part.Corners[corner]);
        }
}

}  // namespace

Painter::Painter(IRenderer& renderer, ArtFinder findArt, int threads)
    : _renderer(renderer), _findArt(std::move(findArt)), _state(threads), _scribe(renderer, _state) {
    FitView();
}

// Fits the scene's height to the screen, unless that would cut off the sides.
void Painter::FitView() {
    const Vector2 screen = _renderer.Size();
    const float pixelsPerUnit = std::min(screen.Y, screen.X / NarrowestView) / Height;
    _state.PixelsPerUnit = pixelsPerUnit;
    _view = {pixelsPerUnit, 0, 0, -pixelsPerUnit, screen * 0.5f};
}

Vector2 Painter::Size() const {
    return {_renderer.Size().X / _view.Xx, Height};
}

Vector2 Painter::ToScene(Vector2 pixel) const {
    return _view.Inverse().Apply(pixel);
}

void Painter::Sketch(const std::string& sprite) {
    if (auto* const artwork = dynamic_cast<Artwork*>(GetSprite(sprite).get()))
        artwork->Sketch();
}

// Drops what hasn't been drawn lately, if too much is kept.
void Painter::Tidy() {
    const float fineness = std::max(_state.PixelsPerUnit * _state.PixelsPerUnit, 1.0f);
    if (const auto surplus = _state.Packer.TakeSurplus(std::size_t(MaxSheets * fineness))) {
        _scribe.MoveOff(*surplus);
        for (Artwork* const artwork : _artworks)
            artwork->MoveOff(*surplus);
    }
    Artwork::Load load;
    for (const Artwork* const artwork : _artworks)
        artwork->AddTo(load);
    if (load.Pixels > MaxLoad * fineness && !_state.IsInUse(load.OldestFrame))
        for (Artwork* const artwork : _artworks)
            artwork->ForgetUpTo(load.OldestFrame);
}

void Painter::Begin() {
    FitView();
    ++_state.Frame;
    Tidy();
    _renderer.Begin(Ground);
    _clips.assign(1, ToPixels({}, {-Size().X / 2, -Height / 2, Size().X, Height}));
    _renderer.SetClip(_clips.back());
}

void Painter::End() {
    _renderer.End();
}

PicturePtr Painter::GetSprite(const std::string& name, Shade shade) {
    PicturePtr& sprite = _sprites[{name, shade}];
    if (sprite)
        return sprite;
    const Studio::Svg svg = _findArt(name);
    const Vector2 size = svg ? SvgPicture(svg).Size() : Vector2();
    if (size != Vector2()) {
        const auto artwork = std::make_shared<Artwork>(_state, svg, size, shade);
        _artworks.push_back(artwork.get());
        if (_state.Studio.HasThreads())
            artwork->Sketch();  // for shades as well, which nobody sketches in advance
        sprite = artwork;
    } else {
        LogWarning("There is no sprite \"" + name + '"');
        sprite = std::make_shared<Unknown>(name);
    }
    return sprite;
}

PicturePtr Painter::MakeText(const std::string& text, const TextStyle& style) {
    return std::allocate_shared<LaidText>(TextAllocator<LaidText>(), text, style);
}

SDL_Rect Painter::ToPixels(const Matrix& place, const Rect& area) const {
    const auto toPixel = [](float place) {
        constexpr float Far = 1e6f;
        return int(std::lround(std::clamp(place, -Far, Far)));
    };
    const Rect bounds = (_view * place).BoundsOf(area);
    const int left = toPixel(bounds.X);
    const int top = toPixel(bounds.Y);
    return {left, top, toPixel(bounds.X + bounds.Width) - left, toPixel(bounds.Y + bounds.Height) - top};
}

bool Painter::IsSeen(const Matrix& place, const Rect& area, int margin) const {
    const SDL_Rect pixels = ToPixels(place, area);
    const SDL_Rect widened{pixels.x - margin, pixels.y - margin, pixels.w + 2 * margin,
                           pixels.h + 2 * margin};
    return SDL_HasIntersection(&widened, &_clips.back());
}

Spot Painter::Locate(const Matrix& place, const Rect& area) const {
    const Matrix toScreen = _view * place;
    const float right = std::hypot(toScreen.Xx, toScreen.Xy);
    const float up = std::hypot(toScreen.Yx, toScreen.Yy);
    const Matrix turned{toScreen.Xx / right, toScreen.Xy / right, -toScreen.Yx / up, -toScreen.Yy / up,
                        toScreen.Apply({area.X, area.Y + area.Height})};
    return {{area.Width * right, area.Height * up}, turned, turned.Xx == 1 && turned.Yy == 1};
}

Artwork* Painter::FindArtwork(Picture& picture) {
    const auto* const svg = dynamic_cast<const SvgPicture*>(&picture);
    if (!svg)
        return dynamic_cast<Artwork*>(&picture);
    const auto [entry, isNew] =
        _ofPictures.try_emplace(svg->Svg, _state, svg->Svg, svg->Size(), Shade::Colour);
    if (isNew)
        _artworks.emplace_back(&entry->second)->Sketch();
    return &entry->second;
}

Artwork::Fit Painter::FindPiece(Picture& picture, const Spot& spot) {
    if (const auto* const image = dynamic_cast<const Image*>(&picture))
        return {image->Piece(), spot.Pixels == image->Size()};
    return FindArtwork(picture)->At(spot.Pixels, spot.IsUpright);
}

void Painter::Draw(Picture& picture, const Matrix& place, const Rect& target, const Rect& part, Colour tint) {
    // Locate the whole picture, even if only a part of it is drawn.
    const float width = target.Width / part.Width;
    const float height = target.Height / part.Height;
    Spot spot = Locate(place, {target.X - part.X * width, target.Y - part.Y * height, width, height});
    constexpr float Smallest = 0.5f;  // in pixels: anything less is invisible
    if (!(spot.Pixels.X > Smallest && spot.Pixels.Y > Smallest))
        return;
    if (!IsSeen(place, target)) {
        if (IsSeen(place, target, int(Ahead * _state.PixelsPerUnit)))
            if (Artwork* const artwork = FindArtwork(picture))
                artwork->At(spot.Pixels, spot.IsUpright);
        return;
    }

    if (auto* const text = dynamic_cast<LaidText*>(&picture))
        return _scribe.Write(*text, spot, tint);
    if (const auto* const unknown = dynamic_cast<const Unknown*>(&picture))
        return DrawMissing(*unknown->Name, place, target, tint);

    const auto [piece, isExact] = FindPiece(picture, spot);
    const Vector2 size{float(piece.Width), float(piece.Height)};
    SDL_FRect shown{part.X * size.X, (1 - part.Y - part.Height) * size.Y, part.Width * size.X,
                    part.Height * size.Y};
    if (isExact) {
        const Vector2 corner = spot.ToScreen.Origin + (spot.Pixels - size) * 0.5f;
        spot.ToScreen.Origin = Rounded(corner);
        spot.Pixels = size;
        shown = {std::round(shown.x), std::round(shown.y), std::round(shown.w), std::round(shown.h)};
    }
    const Vector2 stretch{spot.Pixels.X / size.X, spot.Pixels.Y / size.Y};
    DrawPiece(_renderer, piece, shown, spot,
              {shown.x * stretch.X, shown.y * stretch.Y, shown.w * stretch.X, shown.h * stretch.Y}, tint);
}

void Painter::DrawMissing(LaidText& name, const Matrix& place, const Rect& target, Colour tint) {
    Fill(place, target, Colour::Rgb(0xD0BDFB) * tint);
    const Vector2 size = name.Size() * (target.Width / Unknown::Side);
    const Vector2 centre = target.Centre();
    Draw(name, place, {centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y}, {}, tint);
}

void Painter::DrawSliced(Picture& picture, const Matrix& place, const Rect& target, float border,
                         Colour tint) {
    Spot spot = Locate(place, target);
    if (!(spot.Pixels.X >= 1 && spot.Pixels.Y >= 1) || !IsSeen(place, target))
        return;
    if (const auto* const unknown = dynamic_cast<const Unknown*>(&picture))
        return DrawMissing(*unknown->Name, place, target, tint);
    const Vector2 natural = picture.Size();
    const auto [piece, isExact] = FindPiece(picture, Locate(place, {0, 0, natural.X, natural.Y}));
    const float pixelsPerUnit = spot.Pixels.X / target.Width;
    const float corner = std::round(border * float(piece.Width) / natural.X);
    float shownCorner = border * pixelsPerUnit;
    if (spot.IsUpright) {
        const Vector2 end = Rounded(spot.ToScreen.Origin + spot.Pixels);
        spot.ToScreen.Origin = Rounded(spot.ToScreen.Origin);
        spot.Pixels = end - spot.ToScreen.Origin;
        shownCorner = isExact ? corner : std::round(shownCorner);
    }
    shownCorner = std::min({shownCorner, spot.Pixels.X / 2, spot.Pixels.Y / 2});

    const auto cuts = [](float corner, float side) { return std::array{0.0f, corner, side - corner, side}; };
    const std::array columns = cuts(corner, float(piece.Width));
    const std::array rows = cuts(corner, float(piece.Height));
    const std::array shownColumns = cuts(shownCorner, spot.Pixels.X);
    const std::array shownRows = cuts(shownCorner, spot.Pixels.Y);
    const auto cell = [](const std::array<float, 4>& columns, const std::array<float, 4>& rows, int x,
                         int y) {
        return SDL_FRect{columns[x], rows[y], columns[x + 1] - columns[x], rows[y + 1] - rows[y]};
    };
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            if (const SDL_FRect shown = cell(shownColumns, shownRows, x, y); shown.w > 0 && shown.h > 0)
                DrawPiece(_renderer, piece, cell(columns, rows, x, y), spot, shown, tint);
}

void Painter::Fill(const Matrix& place, const Rect& target, Colour colour) {
    if (IsSeen(place, target))
        _renderer.Draw(nullptr, {target.X, target.Y, target.Width, target.Height}, _view * place, colour);
}

void Painter::DrawMesh(Picture* picture, const Matrix& place, std::span<const Vertex> vertices,
                       std::span<const std::int32_t> triangles, Colour tint) {
    if (triangles.empty() || place.Xx * place.Yy == place.Xy * place.Yx)
        return;  // it covers no area
    const Piece* piece = nullptr;
    if (picture && !dynamic_cast<const Unknown*>(picture)) {
        const Vector2 natural = picture->Size();
        piece = &FindPiece(*picture, Locate(place, {0, 0, natural.X, natural.Y})).Piece;
    }
    // Ends at the middle of the outer pixels: beyond it they fade, and a seam would show between repeats.
    const auto within = [](float share, int side) {
        return 0.5f + std::clamp(share, 0.0f, 1.0f) * float(side - 1);
    };
    const Matrix toScreen = _view * place;
    _corners.clear();
    const auto add = [&](const Vertex& vertex) {
        const Vector2 there = toScreen.Apply(vertex.Position);
        const Colour colour = vertex.Tint * tint;
        SDL_Vertex& corner = _corners.emplace_back();
        corner.position = {there.X, there.Y};
        corner.color = {Uint8(colour.Red), Uint8(colour.Green), Uint8(colour.Blue), Uint8(colour.Alpha)};
        if (piece)
            corner.tex_coord = {float(piece->X) + within(vertex.Uv.X, piece->Width),
                                float(piece->Y) + within(1 - vertex.Uv.Y, piece->Height)};
    };
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const std::array triangle{vertices[triangles[i]], vertices[triangles[i + 1]],
                                  vertices[triangles[i + 2]]};
        if (piece)
            CutAtRepeats(triangle, add);
        else
            std::ranges::for_each(triangle, add);
    }
    _renderer.DrawMesh(piece ? piece->Sheet.get() : nullptr, _corners);
}

void Painter::PushClip(const Matrix& place, const Rect& target) {
    const SDL_Rect window = ToPixels(place, target);
    SDL_Rect seen{};
    if (!SDL_IntersectRect(&window, &_clips.back(), &seen))
        seen = {};
    _clips.push_back(seen);
    _renderer.SetClip(seen);
}

void Painter::PopClip() {
    _clips.pop_back();
    _renderer.SetClip(_clips.back());
}

}  // namespace bingo
