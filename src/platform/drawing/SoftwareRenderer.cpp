#include "platform/drawing/SoftwareRenderer.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace bingo {
namespace {

// Two pixels, one number for each of their channels.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Channels = std::uint16_t __attribute__((vector_size(16)));

Channels Load(const std::uint32_t* pixels) {
    Bytes bytes;
    std::memcpy(&bytes, pixels, sizeof bytes);
    return __builtin_convertvector(bytes, Channels);
}

void Store(std::uint32_t* pixels, Channels channels) {
    const Bytes bytes = __builtin_convertvector(channels, Bytes);
    std::memcpy(pixels, &bytes, sizeof bytes);
}

// Divided by 255, the highest value.
Channels Scaled(Channels a, Channels b) {
    const Channels product = a * b + 128;
    return (product + (product >> 8)) >> 8;
}

Channels Over(Channels front, Channels back) {
    const Channels alpha = __builtin_shufflevector(front, front, 3, 3, 3, 3, 7, 7, 7, 7);
    return front + Scaled(back, 255 - alpha);
}

std::uint32_t Premultiplied(Colour colour) {
    const auto scaled = [&](std::int32_t channel) {
        return std::uint32_t(channel * colour.Alpha + 127) / 255;
    };
    return std::uint32_t(colour.Alpha) << 24 | scaled(colour.Red) << 16 | scaled(colour.Green) << 8 |
           scaled(colour.Blue);
}

template <bool IsTinted>
void BlendRow(const std::uint32_t* from, std::uint32_t* to, int count, Channels tint) {
    constexpr std::uint64_t Opaque = 0xFF000000'FF000000;
    const auto blend = [&](const std::uint32_t* front, std::uint32_t* back) {
        const Channels pixels = Load(front);
        Store(back, Over(IsTinted ? Scaled(pixels, tint) : pixels, Load(back)));
    };
    for (; count >= 2; count -= 2, from += 2, to += 2) {
        std::uint64_t both;
        std::memcpy(&both, from, sizeof both);
        if (both == 0)
            continue;
        if (!IsTinted && (both & Opaque) == Opaque)
            std::memcpy(to, from, sizeof both);
        else
            blend(from, to);
    }
    if (count == 1) {
        const std::uint32_t front[2] = {*from};
        std::uint32_t back[2] = {*to};
        blend(front, back);
        *to = back[0];
    }
}

void BlendRow(const std::uint32_t* from, std::uint32_t* to, int count, Colour tint) {
    if (tint == Colour())
        return BlendRow<false>(from, to, count, {});
    const std::uint32_t both[2] = {Premultiplied(tint), Premultiplied(tint)};
    BlendRow<true>(from, to, count, Load(both));
}

// Mixes the four pixels round a place, which is counted in shares of 65536.
Channels Sample(const Pixels& sheet, int x, int y) {
    const std::uint32_t* const upper = sheet.At(x >> 16, y >> 16);
    const std::uint16_t shareX = x >> 8 & 255;
    const std::uint16_t shareY = y >> 8 & 255;
    const Channels column =
        (Load(upper) * std::uint16_t(256 - shareY) + Load(upper + sheet.Width) * shareY) >> 8;
    const Channels right = __builtin_shufflevector(column, column, 4, 5, 6, 7, 4, 5, 6, 7);
    return (column * std::uint16_t(256 - shareX) + right * shareX) >> 8;
}

// The pixels under a straight way over the sheet, which rounding can't make leave it.
void SampleRow(const Pixels& sheet, Vector2 place, Vector2 step, std::uint32_t* to, int count) {
    const auto toShares = [](float place, int side) {
        const float inner = place > 0.5f ? std::min(place - 0.5f, float(side - 2)) : 0;
        return int(inner * 65536);
    };
    const int steps = std::max(count - 1, 1);
    const Vector2 end = place + step * float(steps);
    int x = toShares(place.X, sheet.Width);
    int y = toShares(place.Y, sheet.Height);
    const int stepX = (toShares(end.X, sheet.Width) - x) / steps;
    const int stepY = (toShares(end.Y, sheet.Height) - y) / steps;
    for (; count > 0; count -= 2, to += 2, x += 2 * stepX, y += 2 * stepY) {
        const Channels first = Sample(sheet, x, y);
        const Channels second = count > 1 ? Sample(sheet, x + stepX, y + stepY) : first;
        Store(to, __builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11));
    }
}

void HalveRows(const std::uint32_t* upper, const std::uint32_t* lower, std::uint32_t* to, int count) {
    for (; count > 0; --count, upper += 2, lower += 2, ++to) {
        const Channels both = Load(upper) + Load(lower);
        const Channels mixed = (both + __builtin_shufflevector(both, both, 4, 5, 6, 7, 0, 1, 2, 3) + 2) >> 2;
        const Bytes bytes = __builtin_convertvector(mixed, Bytes);
        std::memcpy(to, &bytes, sizeof *to);
    }
}

bool IsWhole(float value) {
    return std::abs(value - std::round(value)) < 0.001f;
}

// Any number at all becomes one between these two.
int ToInt(float value, int from, int to) {
    return value > float(from) ? int(std::min(value, float(to))) : from;
}

// Calls draw(x, y, count) for each row of pixels whose middles lie within the outline, which has no dents.
// Where two outlines meet, each pixel belongs to one of them.
template <class DrawRow>
void ForEachRow(std::span<const Vector2> outline, const SDL_Rect& clip, const DrawRow& draw) {
    const auto [lowest, highest] = std::ranges::minmax(outline, {}, &Vector2::Y);
    const auto firstFrom = [](float edge, int from, int to) {
        return ToInt(std::ceil(edge - 0.5f), from, to);
    };
    const int end = firstFrom(highest.Y, clip.y, clip.y + clip.h);
    for (int y = firstFrom(lowest.Y, clip.y, clip.y + clip.h); y < end; ++y) {
        const float middle = float(y) + 0.5f;
        float left = float(clip.x + clip.w);
        float right = float(clip.x);
        for (std::size_t i = 0; i < outline.size(); ++i) {
            const auto [upper, lower] =
                std::ranges::minmax({outline[i], outline[(i + 1) % outline.size()]}, {}, &Vector2::Y);
            if (middle < upper.Y || middle >= lower.Y)
                continue;
            const float x = upper.X + (middle - upper.Y) * (lower.X - upper.X) / (lower.Y - upper.Y);
            left = std::min(left, x);
            right = std::max(right, x);
        }
        const int first = firstFrom(left, clip.x, clip.x + clip.w);
        const int count = firstFrom(right, clip.x, clip.x + clip.w) - first;
        if (count > 0)
            draw(first, y, count);
    }
}

Vector2 MiddleOf(int x, int y) {
    return {float(x) + 0.5f, float(y) + 0.5f};
}

// A colour that changes across a triangle, by channels as they lie in a pixel.
using Shade = float __attribute__((vector_size(16)));

Shade ToShade(SDL_Color colour) {
    const float alpha = float(colour.a) / 255;
    return Shade{float(colour.b) * alpha, float(colour.g) * alpha, float(colour.r) * alpha, float(colour.a)} /
           255;
}

void ShadeRow(std::uint32_t* row, int count, Shade shade, Shade step) {
    for (; count > 0; --count, ++row, shade += step) {
        std::uint32_t shaded = 0;
        for (int i = 0; i < 4; ++i)
            shaded |= std::uint32_t(ToInt(float(*row >> 8 * i & 255) * shade[i], 0, 255)) << 8 * i;
        *row = shaded;
    }
}

}  // namespace

void SoftwareRenderer::Resize(int width, int height) {
    _picture.Width = width;
    _picture.Height = height;
    _picture.Data.resize(std::size_t(width) * height);
    _row.resize(std::size_t(width) + 1);  // the last of an odd count is read with the one beside it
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

void SoftwareRenderer::Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour tint) {
    const bool isCopy = place.Xx == 1 && place.Yy == 1 && place.Xy == 0 && place.Yx == 0;
    if (sheet && isCopy && IsWhole(place.Origin.X) && IsWhole(place.Origin.Y) && IsWhole(area.x) &&
        IsWhole(area.y))
        return DrawCopy(sheet->Content(), area, place.Origin, tint);

    const Vector2 outline[] = {place.Apply({area.x, area.y}), place.Apply({area.x + area.w, area.y}),
                               place.Apply({area.x + area.w, area.y + area.h}),
                               place.Apply({area.x, area.y + area.h})};
    if (!sheet) {
        std::ranges::fill(_row, Premultiplied(tint));
        ForEachRow(outline, _clip, [&](int x, int y, int count) {
            BlendRow(_row.data(), _picture.At(x, y), count, Colour());
        });
        return;
    }
    const Matrix toSheet = place.Inverse();
    ForEachRow(outline, _clip, [&](int x, int y, int count) {
        for (int i = 0; i < count; i += 16)
            __builtin_prefetch(_picture.At(x + i, y), 1);
        SampleRow(sheet->Content(), toSheet.Apply(MiddleOf(x, y)), {toSheet.Xx, toSheet.Xy}, _row.data(),
                  count);
        BlendRow(_row.data(), _picture.At(x, y), count, tint);
    });
}

void SoftwareRenderer::DrawCopy(const Pixels& sheet, const SDL_FRect& area, Vector2 shift, Colour tint) {
    const int shiftX = int(std::lround(shift.X));
    const int shiftY = int(std::lround(shift.Y));
    const SDL_Rect there{int(std::lround(area.x)) + shiftX, int(std::lround(area.y)) + shiftY,
                         int(std::lround(area.w)), int(std::lround(area.h))};
    SDL_Rect seen;
    if (!SDL_IntersectRect(&there, &_clip, &seen))
        return;
    for (int y = seen.y; y < seen.y + seen.h; ++y)
        BlendRow(sheet.At(seen.x - shiftX, y - shiftY), _picture.At(seen.x, y), seen.w, tint);
}

// Triangles have hard edges. So they are drawn twice as large on a picture of their own, which is then
// halved.
void SoftwareRenderer::DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) {
    Rect bounds{corners[0].position.x, corners[0].position.y, 0, 0};
    for (const SDL_Vertex& corner : corners)
        bounds = bounds.United({corner.position.x, corner.position.y, 0, 0});
    const int left = ToInt(std::floor(bounds.X), _clip.x, _clip.x + _clip.w);
    const int top = ToInt(std::floor(bounds.Y), _clip.y, _clip.y + _clip.h);
    const int width = ToInt(std::ceil(bounds.X + bounds.Width), left, _clip.x + _clip.w) - left;
    const int height = ToInt(std::ceil(bounds.Y + bounds.Height), top, _clip.y + _clip.h) - top;
    if (width == 0 || height == 0)
        return;
    if (!_double)
        _double = std::make_unique<SoftwareRenderer>(0, 0);
    _double->Resize(2 * width, 2 * height);
    _double->Begin({0, 0, 0, 0});
    _double->DrawTriangles(sheet, corners, {float(left), float(top)});
    for (int y = 0; y < height; ++y) {
        HalveRows(_double->_picture.At(0, 2 * y), _double->_picture.At(0, 2 * y + 1), _row.data(), width);
        BlendRow(_row.data(), _picture.At(left, top + y), width, Colour());
    }
}

void SoftwareRenderer::DrawTriangles(Sheet* sheet, std::span<const SDL_Vertex> corners, Vector2 origin) {
    for (; corners.size() >= 3; corners = corners.subspan(3)) {
        const auto at = [&](int i) {
            return (Vector2{corners[i].position.x, corners[i].position.y} - origin) * 2;
        };
        const auto on = [&](int i) { return Vector2{corners[i].tex_coord.x, corners[i].tex_coord.y}; };
        const Vector2 outline[] = {at(0), at(1), at(2)};

        // Both lead from the shares of the way to the second and to the third corner.
        const auto span = [](Vector2 from, Vector2 second, Vector2 third) {
            return Matrix{second.X - from.X, second.Y - from.Y, third.X - from.X, third.Y - from.Y, from};
        };
        const Matrix toShares = span(at(0), at(1), at(2)).Inverse();
        const Matrix toSheet = span(on(0), on(1), on(2)) * toShares;
        const Shade first = ToShade(corners[0].color);
        const Shade toSecond = ToShade(corners[1].color) - first;
        const Shade toThird = ToShade(corners[2].color) - first;

        ForEachRow(outline, _clip, [&](int x, int y, int count) {
            if (sheet)
                SampleRow(sheet->Content(), toSheet.Apply(MiddleOf(x, y)), {toSheet.Xx, toSheet.Xy},
                          _row.data(), count);
            else
                std::fill_n(_row.begin(), count, 0xFFFFFFFF);
            const Vector2 shares = toShares.Apply(MiddleOf(x, y));
            ShadeRow(_row.data(), count, first + toSecond * shares.X + toThird * shares.Y,
                     toSecond * toShares.Xx + toThird * toShares.Xy);
            BlendRow(_row.data(), _picture.At(x, y), count, Colour());
        });
    }
}

}  // namespace bingo
