#include "platform/drawing/SoftwareRenderer.h"

#include <algorithm>
#include <cmath>

#include "platform/drawing/PixelRows.h"

namespace bingo {
namespace {

std::uint32_t Premultiplied(Colour colour) {
    const auto scaled = [&](std::int32_t channel) {
        return std::uint32_t(channel * colour.Alpha + 127) / 255;
    };
    return std::uint32_t(colour.Alpha) << 24 | scaled(colour.Red) << 16 | scaled(colour.Green) << 8 |
           scaled(colour.Blue);
}

// Loads a row into the cache. The processor can't predict which row comes next, and would have to wait for
// memory.
void Prefetch(const std::uint32_t* row, int count) {
    constexpr int PixelsInLine = 16;  // a cache line has 64 bytes
    for (int i = 0; i < count + PixelsInLine - 1; i += PixelsInLine)
        __builtin_prefetch(row + std::min(i, count - 1));
}

bool IsWhole(float value) {
    return std::abs(value - std::round(value)) < 0.001f;
}

// Converts any number, even infinity or NaN, to one between from and to.
int ToInt(float value, int from, int to) {
    return value > float(from) ? int(std::min(value, float(to))) : from;
}

// Returns the first pixel whose centre is at the edge or beyond.
int FirstFrom(float edge, int from, int to) {
    const int before = ToInt(edge - 0.5f, from, to);  // cheaper than std::ceil
    return before + (before < to && float(before) < edge - 0.5f);
}

// Returns the pixels whose centres lie in the rectangle between two opposite corners.
SDL_Rect PixelsWithin(Vector2 a, Vector2 b, const SDL_Rect& clip) {
    const auto [left, right] =
        std::minmax({FirstFrom(a.X, clip.x, clip.x + clip.w), FirstFrom(b.X, clip.x, clip.x + clip.w)});
    const auto [top, bottom] =
        std::minmax({FirstFrom(a.Y, clip.y, clip.y + clip.h), FirstFrom(b.Y, clip.y, clip.y + clip.h)});
    return {left, top, right - left, bottom - top};
}

// Returns the bounds of all pixels within the clip that the triangles may touch.
SDL_Rect PixelsTouched(std::span<const SDL_Vertex> corners, const SDL_Rect& clip) {
    Vector2 from{INFINITY, INFINITY}, to{-INFINITY, -INFINITY};
    for (; corners.size() >= 3; corners = corners.subspan(3)) {
        const SDL_FPoint a = corners[0].position, b = corners[1].position, c = corners[2].position;
        const auto [top, bottom] = std::minmax({a.y, b.y, c.y});
        if (bottom < float(clip.y) || top > float(clip.y + clip.h))
            continue;
        from = {std::min({from.X, a.x, b.x, c.x}), std::min(from.Y, top)};
        to = {std::max({to.X, a.x, b.x, c.x}), std::max(to.Y, bottom)};
    }
    return from.Y <= to.Y ? PixelsWithin(from - Vector2{0.5f, 0.5f}, to + Vector2{0.5f, 0.5f}, clip)
                          : SDL_Rect();
}

// Calls draw(x, y, count) for each row of pixels whose centres lie within the outline, which must be convex.
// Where two outlines meet, each pixel belongs to only one of them.
template <std::size_t Corners>
void ForEachRow(const Vector2 (&outline)[Corners], const SDL_Rect& clip, const auto& draw) {
    struct Edge {
        Vector2 Upper;
        float LowerY, Slope;
    } edges[Corners];
    for (std::size_t i = 0; i < Corners; ++i) {
        const auto [upper, lower] =
            std::ranges::minmax({outline[i], outline[(i + 1) % Corners]}, {}, &Vector2::Y);
        edges[i] = {upper, lower.Y, (lower.X - upper.X) / (lower.Y - upper.Y)};
    }
    const auto [lowest, highest] = std::ranges::minmax(outline, {}, &Vector2::Y);
    const int end = FirstFrom(highest.Y, clip.y, clip.y + clip.h);
    for (int y = FirstFrom(lowest.Y, clip.y, clip.y + clip.h); y < end; ++y) {
        const float middle = float(y) + 0.5f;
        float left = float(clip.x + clip.w);
        float right = float(clip.x);
        for (const Edge& edge : edges) {
            if (middle < edge.Upper.Y || middle >= edge.LowerY)
                continue;
            const float x = edge.Upper.X + (middle - edge.Upper.Y) * edge.Slope;
            left = std::min(left, x);
            right = std::max(right, x);
        }
        const int first = FirstFrom(left, clip.x, clip.x + clip.w);
        const int count = FirstFrom(right, clip.x, clip.x + clip.w) - first;
        if (count > 0)
            draw(first, y, count);
    }
}

Vector2 MiddleOf(int x, int y) {
    return {float(x) + 0.5f, float(y) + 0.5f};
}

SheetLine ToSheetLine(int x, int y, int count, const Pixels& sheet, const Matrix& toSheet) {
    return {sheet, toSheet.Apply(MiddleOf(x, y)), {toSheet.Xx, toSheet.Xy}, count};
}

// A colour that changes across a triangle. Its channels are in the order of a pixel's bytes.
using Hue = float __attribute__((vector_size(16)));

Hue ToHue(SDL_Color colour) {
    const float alpha = float(colour.a) / 255;
    return Hue{float(colour.b) * alpha, float(colour.g) * alpha, float(colour.r) * alpha, float(colour.a)} /
           255;
}

std::uint32_t ToPixel(Hue hue) {
    std::uint32_t pixel = 0;
    for (int i = 0; i < 4; ++i)
        pixel |= std::uint32_t(ToInt(hue[i] * 255 + 0.5f, 0, 255)) << 8 * i;
    return pixel;
}

}  // namespace

void SoftwareRenderer::Resize(int width, int height) {
    _picture.Width = width;
    _picture.Height = height;
    _picture.Data.resize(std::size_t(width) * height);
    for (auto* const row : {&_row, &_upper, &_lower, &_tints})
        row->resize(std::size_t(width) + RowSlack);
}

void SoftwareRenderer::Begin(Colour ground) {
    std::ranges::fill(_picture.Data, Premultiplied(ground));
    SetClip({0, 0, _picture.Width, _picture.Height});
}

void SoftwareRenderer::SetClip(const SDL_Rect& area) {
    const SDL_Rect all{0, 0, _picture.Width, _picture.Height};
    if (!SDL_IntersectRect(&area, &all, &_clip))
        _clip = {};
}

void SoftwareRenderer::Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour colour) {
    const std::uint32_t tint = Premultiplied(colour);
    const bool isCopy = place.Xx == 1 && place.Yy == 1 && place.Xy == 0 && place.Yx == 0;
    if (sheet && isCopy && IsWhole(place.Origin.X) && IsWhole(place.Origin.Y) && IsWhole(area.x) &&
        IsWhole(area.y))
        return DrawCopy(sheet->Content(), area, place.Origin, tint);

    const Vector2 outline[] = {place.Apply({area.x, area.y}), place.Apply({area.x + area.w, area.y}),
                               place.Apply({area.x + area.w, area.y + area.h}),
                               place.Apply({area.x, area.y + area.h})};
    if (!sheet) {
        std::ranges::fill(_row, tint);
        ForEachRow(outline, _clip,
                   [&](int x, int y, int count) { BlendRow(_row.data(), _picture.At(x, y), count); });
        return;
    }
    const Matrix toSheet = place.Inverse();
    if (place.Xy == 0 && place.Yx == 0)
        return DrawStretched(sheet->Content(), PixelsWithin(outline[0], outline[2], _clip), toSheet, tint);
    ForEachRow(outline, _clip, [&](int x, int y, int count) {
        Prefetch(_picture.At(x, y), count);
        SampleRow(sheet->Content(), ToSheetLine(x, y, count, sheet->Content(), toSheet), _row.data());
        BlendRow(_row.data(), _picture.At(x, y), count, tint);
    });
}

// Stretches rows of the sheet, and reuses them while the next rows of the screen need them.
void SoftwareRenderer::DrawStretched(const Pixels& sheet, const SDL_Rect& seen, const Matrix& toSheet,
                                     std::uint32_t tint) {
    if (SDL_RectEmpty(&seen))
        return;
    int stretched = -2;  // the row that _upper holds; _lower has the next
    for (int y = seen.y; y < seen.y + seen.h; ++y) {
        Prefetch(_picture.At(seen.x, y), seen.w);
        const SheetLine line = ToSheetLine(seen.x, y, seen.w, sheet, toSheet);
        if (const int row = line.Y >> 16; row != stretched) {
            if (row == stretched + 1)
                std::swap(_upper, _lower);
            else
                StretchRow(sheet.At(0, row), line, _upper.data());
            StretchRow(sheet.At(0, row + 1), line, _lower.data());
            stretched = row;
        }
        MixRows(_upper.data(), _lower.data(), line.Y >> 8 & 255, _row.data(), seen.w);
        BlendRow(_row.data(), _picture.At(seen.x, y), seen.w, tint);
    }
}

void SoftwareRenderer::DrawCopy(const Pixels& sheet, const SDL_FRect& area, Vector2 shift,
                                std::uint32_t tint) {
    const int shiftX = int(std::lround(shift.X));
    const int shiftY = int(std::lround(shift.Y));
    const SDL_Rect there{int(std::lround(area.x)) + shiftX, int(std::lround(area.y)) + shiftY,
                         int(std::lround(area.w)), int(std::lround(area.h))};
    SDL_Rect seen;
    if (!SDL_IntersectRect(&there, &_clip, &seen))
        return;
    constexpr int RowsAhead = 4;
    constexpr int MaxAhead = 128;  // pixels of a row; the processor loads the rest ahead by itself
    const int end = seen.y + seen.h;
    for (int y = seen.y; y < end; ++y) {
        if (const int next = y + RowsAhead; next < end) {
            Prefetch(sheet.At(seen.x - shiftX, next - shiftY), std::min(seen.w, MaxAhead));
            Prefetch(_picture.At(seen.x, next), std::min(seen.w, MaxAhead));
        }
        BlendRow(sheet.At(seen.x - shiftX, y - shiftY), _picture.At(seen.x, y), seen.w, tint);
    }
}

// Smooths the edges of triangles: draws them at twice the size on a separate picture, then halves it. This is
// done in bands, which fit into the cache.
void SoftwareRenderer::DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) {
    if (!_double)
        _double = std::make_unique<SoftwareRenderer>(0, 0);
    constexpr int BandHeight = 32;
    const SDL_Rect all = PixelsTouched(corners, _clip);
    for (int top = all.y; top < all.y + all.h; top += BandHeight) {
        const SDL_Rect band =
            PixelsTouched(corners, {all.x, top, all.w, std::min(BandHeight, all.y + all.h - top)});
        if (SDL_RectEmpty(&band))
            continue;
        _double->Resize(2 * band.w, 2 * band.h);
        _double->Begin({0, 0, 0, 0});
        _double->DrawTriangles(sheet, corners, {float(band.x), float(band.y)});
        for (int y = 0; y < band.h; ++y) {
            HalveRows(_double->_picture.At(0, 2 * y), _double->_picture.At(0, 2 * y + 1), _row.data(),
                      band.w);
            BlendRow(_row.data(), _picture.At(band.x, band.y + y), band.w);
        }
    }
}

void SoftwareRenderer::DrawTriangles(Sheet* sheet, std::span<const SDL_Vertex> corners, Vector2 origin) {
    for (; corners.size() >= 3; corners = corners.subspan(3)) {
        const auto at = [&](int i) {
            return (Vector2{corners[i].position.x, corners[i].position.y} - origin) * 2;
        };
        const auto on = [&](int i) { return Vector2{corners[i].tex_coord.x, corners[i].tex_coord.y}; };
        const Vector2 outline[] = {at(0), at(1), at(2)};
        const auto [highest, lowest] = std::ranges::minmax(outline, {}, &Vector2::Y);
        if (lowest.Y < 0 || highest.Y > float(_picture.Height))
            continue;

        // Returns the matrix that takes (s, t) to from + s * (second - from) + t * (third - from).
        const auto span = [](Vector2 from, Vector2 second, Vector2 third) {
            return Matrix{second.X - from.X, second.Y - from.Y, third.X - from.X, third.Y - from.Y, from};
        };
        const Matrix toShares = span(at(0), at(1), at(2)).Inverse();
        const Matrix toSheet = span(on(0), on(1), on(2)) * toShares;
        const Hue first = ToHue(corners[0].color);
        const Hue toSecond = ToHue(corners[1].color) - first;
        const Hue toThird = ToHue(corners[2].color) - first;
        const std::uint32_t evenTint = ToPixel(first);
        const bool isEven = evenTint == ToPixel(first + toSecond) && evenTint == ToPixel(first + toThird);

        ForEachRow(outline, _clip, [&](int x, int y, int count) {
            if (sheet)
                SampleRow(sheet->Content(), ToSheetLine(x, y, count, sheet->Content(), toSheet), _row.data());
            else
                std::fill_n(_row.begin(), count, 0xFFFFFFFF);
            if (isEven)
                return BlendRow(_row.data(), _picture.At(x, y), count, evenTint);
            const Vector2 shares = toShares.Apply(MiddleOf(x, y));
            const Hue start = first + toSecond * shares.X + toThird * shares.Y;
            const Hue step = toSecond * toShares.Xx + toThird * toShares.Xy;
            for (int i = 0; i < count; ++i)
                _tints[i] = ToPixel(start + step * float(i));
            TintRow(_row.data(), _tints.data(), count);
            BlendRow(_row.data(), _picture.At(x, y), count);
        });
    }
}

}  // namespace bingo
