#include "platform/drawing/Artwork.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace bingo {
namespace {

constexpr std::size_t MaxVersions = 8;
constexpr float MinShare = 0.8f;  // of the wanted width and height; a smaller version looks blurred
constexpr float Growth = 1.5f;    // from one version to the next larger
constexpr float MaxSide = Sheet::MaxSide;
constexpr float SketchSide = 64;         // in units: a sketch is shrunk to the area of a square of this side
constexpr float MinSketchScale = 0.25f;  // but not below this share of the sprite's width and height

bool IsSame(Vector2 a, Vector2 b, float tolerance = 0.05f) {
    return std::abs(a.X - b.X) <= tolerance && std::abs(a.Y - b.Y) <= tolerance;
}

bool IsEnough(Vector2 pixels, Vector2 wanted) {
    return pixels.X >= wanted.X * MinShare && pixels.Y >= wanted.Y * MinShare;
}

}  // namespace

Artwork::Artwork(DrawingState& state, Studio::Svg svg, Vector2 size, bingo::Shade shade)
    : _state(state), _svg(std::move(svg)), _size(size), _shade(shade) {
    _versions.reserve(MaxVersions);
}

void Artwork::Sketch() {
    if (!_versions.empty())
        return;
    const float scale = std::clamp(SketchSide / std::sqrt(_size.X * _size.Y), MinSketchScale, 1.0f);
    Order(_versions.emplace_back(Version{
        .Pixels = _size * (scale * _state.PixelsPerUnit), .LastFrame = _state.Frame, .IsSketch = true}));
}

void Artwork::AddTo(Load& load) const {
    for (const Version& version : _versions)
        if (version.IsLoad()) {
            load.Pixels += version.Pixels.X * version.Pixels.Y;
            load.OldestFrame = std::min(load.OldestFrame, version.LastFrame);
        }
}

void Artwork::ForgetUpTo(std::int64_t frame) {
    std::erase_if(_versions,
                  [&](const Version& version) { return version.IsLoad() && version.LastFrame <= frame; });
}

void Artwork::MoveOff(const Sheet& sheet) {
    const auto isThere = [&](const Version& version) { return version.Piece.Sheet.get() == &sheet; };
    for (Version& version : _versions)
        if (isThere(version) && _state.IsInUse(version.LastFrame))
            version.Piece = _state.Packer.Add(version.Piece);
    std::erase_if(_versions, isThere);
}

Artwork::Fit Artwork::At(Vector2 pixels, bool isUpright) {
    if (std::ranges::all_of(_versions, &Version::IsWish)) {
        _versions.clear();
        Order(_versions.emplace_back(_size * _state.PixelsPerUnit, _state.Frame));
    }
    Version* same = Find(pixels, isUpright);
    if (same) {
        same->Rests |= same->LastFrame == _state.Frame - 1;
        same->LastFrame = _state.Frame;
        if (same->Rests && same->IsWish())
            same = &FindOrOrder(*same);
    }
    for (Version& version : _versions)
        if (version.Order && version.Order->IsDone())
            Finish(version);

    const Version& shown = same && same->IsDrawn() ? *same : FindNearest(pixels);
    const Vector2 size{float(shown.Piece.Width), float(shown.Piece.Height)};
    return {shown.Piece, &shown == same && IsSame(size, pixels, 1)};
}

// Finds the version of the given size, or adds it if mayAdd is set and there is room for it.
Artwork::Version* Artwork::Find(Vector2 pixels, bool mayAdd) {
    for (Version& version : _versions)
        if (IsSame(version.Pixels, pixels))
            return &version;
    if (!mayAdd)
        return nullptr;
    if (_versions.size() < MaxVersions)
        return &_versions.emplace_back(pixels, _state.Frame);

    // Replace wishes first, so that there is always something to show.
    Version& oldest = *std::ranges::min_element(_versions, {}, [&](const Version& version) {
        const bool restsNow = version.Rests && version.LastFrame >= _state.Frame - 1;
        return std::tuple(version.IsSketch, !version.IsWish() || restsNow, version.LastFrame);
    });
    if (oldest.LastFrame >= _state.Frame - 1)
        return nullptr;  // it is still in use
    oldest = {pixels, _state.Frame};
    return &oldest;
}

// Returns the smallest drawn version that is large enough. If none is, returns the largest and orders a
// larger one.
Artwork::Version& Artwork::FindNearest(Vector2 pixels) {
    Version& nearest = *std::ranges::max_element(_versions, {}, [&](const Version& version) {
        const bool isEnough = IsEnough(version.Pixels, pixels);
        return std::tuple(version.IsDrawn(), !version.IsWish(), isEnough,
                          isEnough ? -version.Pixels.X : version.Pixels.X);
    });
    nearest.LastFrame = _state.Frame;  // so that it isn't replaced
    if (!nearest.IsDrawn())
        Finish(nearest);
    if (!IsEnough(nearest.Pixels, pixels)) {
        Vector2 larger = _size * _state.PixelsPerUnit;
        while (!IsEnough(larger, pixels) && std::max(larger.X, larger.Y) < MaxSide)
            larger = larger * Growth;
        if (Version* const next = Find(larger, true)) {
            next->LastFrame = _state.Frame;
            Order(*next);
        }
    }
    return nearest;
}

// A pulsing sprite rests for a moment at each end, but not always at quite the same size. Sizes that round to
// the same pixels share a version.
Artwork::Version& Artwork::FindOrOrder(Version& resting) {
    for (Version& version : _versions)
        if (!version.IsWish() && PixelsDrawnFor(version) == PixelsDrawnFor(resting)) {
            version.LastFrame = _state.Frame;
            return version;
        }
    Order(resting);
    return resting;
}

Vector2 Artwork::PixelsDrawnFor(const Version& version) const {
    const float wanted = std::max(version.Pixels.X / _size.X, version.Pixels.Y / _size.Y);
    const float scale = std::min(wanted, MaxSide / std::max(_size.X, _size.Y));
    const auto side = [scale](float length) { return std::max(1.0f, std::round(length * scale)); };
    return {side(_size.X), side(_size.Y)};
}

void Artwork::Order(Version& version) {
    if (!version.IsWish())
        return;
    const Vector2 pixels = PixelsDrawnFor(version);
    version.Order = _state.Studio.Order(_svg, int(pixels.X), int(pixels.Y), _shade);
}

void Artwork::Finish(Version& version) {
    version.Piece = (version.IsSketch ? _state.Sketches : _state.Packer).Add(version.Order->Take());
    version.Order = nullptr;
}

}  // namespace bingo
