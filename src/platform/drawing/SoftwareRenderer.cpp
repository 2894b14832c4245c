#include "platform/drawing/SoftwareRenderer.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace bingo {
namespace {

// Four pixels, and the same bytes read in other ways.
using Four = std::uint32_t __attribute__((vector_size(16)));
using Pairs = std::uint64_t __attribute__((vector_size(16)));
using Words = std::uint16_t __attribute__((vector_size(16)));

Four Load(const std::uint32_t* pixels) {
    Four four;
    std::memcpy(&four, pixels, sizeof four);
    return four;
}

void Store(std::uint32_t* pixels, Four four) {
    std::memcpy(pixels, &four, sizeof four);
}

// Every other channel, with room for a product.
Words BlueAndRed(Four pixels) {
    return Words(pixels) & 255;
}

Words GreenAndAlpha(Four pixels) {
    return Words(pixels) >> 8;
}

Four Joined(Words blueAndRed, Words greenAndAlpha) {
    return Four(blueAndRed | greenAndAlpha << 8);
}

// A number for each pixel, for both of its words.
Words Doubled(Four numbers) {
    return Words(numbers | numbers << 16);
}

// Divided by 255, the highest value.
Words Scaled(Words a, Words b) {
    const Words product = a * b + 128;
    return (product + (product >> 8)) >> 8;
}

Four Tinted(Four pixels, Four tint) {
    return Joined(Scaled(BlueAndRed(pixels), BlueAndRed(tint)),
                  Scaled(GreenAndAlpha(pixels), GreenAndAlpha(tint)));
}

Four Over(Four front, Four back) {
    const Words rest = Doubled(~front >> 24);
    return front + Joined(Scaled(BlueAndRed(back), rest), Scaled(GreenAndAlpha(back), rest));
}

std::uint32_t Premultiplied(Colour colour) {
    const auto scaled = [&](std::int32_t channel) {
        return std::uint32_t(channel * colour.Alpha + 127) / 255;
    };
    return std::uint32_t(colour.Alpha) << 24 | scaled(colour.Red) << 16 | scaled(colour.Green) << 8 |
           scaled(colour.Blue);
}

template <bool IsTinted>
void BlendRow(const std::uint32_t* from, std::uint32_t* to, int count, Four tint) {
    constexpr std::uint64_t Opaque = 0xFF000000'FF000000;
    for (; count >= 4; count -= 4, from += 4, to += 4) {
        const Four front = Load(from);
        const Pairs pairs = Pairs(front);
        if (!IsTinted && (pairs[0] & pairs[1] & Opaque) == Opaque)
            Store(to, front);
        else if ((pairs[0] | pairs[1]) != 0)
            Store(to, Over(IsTinted ? Tinted(front, tint) : front, Load(to)));
    }
    if (count == 0)
        return;
    // The last one to three: the first, the one in the middle and the last may be the same.
    const int middle = count / 2, last = count - 1;
    const Four front{from[0], from[middle], from[last]};
    const Four blended = Over(IsTinted ? Tinted(front, tint) : front, Four{to[0], to[middle], to[last]});
    to[0] = blended[0];
    to[middle] = blended[1];
    to[last] = blended[2];
}

void BlendRow(const std::uint32_t* from, std::uint32_t* to, int count, Colour tint) {
    if (tint == Colour())
        BlendRow<false>(from, to, count, {});
    else
        BlendRow<true>(from, to, count, Four{} + Premultiplied(tint));
}

// Rows lie too far apart for the processor to guess which one is next, and most of a frame would be waiting.
void Prefetch(const std::uint32_t* row, int count) {
    constexpr int PixelsInLine = 16;  // of the cache
    for (int i = 0; i < count + PixelsInLine - 1; i += PixelsInLine)
        __builtin_prefetch(row + std::min(i, count - 1));
}

// Of 256 shares, so many are the second's.
Words Mixed(Words first, Words second, Words shares) {
    return ((first << 8) + (second - first) * shares) >> 8;
}

// Mixes the four pixels round each of four places, which are counted in shares of 65536. None lies beyond the
// last.
[[gnu::always_inline]] inline Four Sample(const Pixels& sheet, int x, int y, int stepX, int stepY, int last) {
    std::uint64_t upper[4], lower[4];
    for (int i = 0; i < 4; ++i) {
        const int steps = std::min(i, last);
        const std::uint32_t* const corner = sheet.At((x + steps * stepX) >> 16, (y + steps * stepY) >> 16);
        std::memcpy(&upper[i], corner, sizeof upper[i]);
        std::memcpy(&lower[i], corner + sheet.Width, sizeof lower[i]);
    }
    const auto sides = [](const std::uint64_t* pairs) {
        const Four a = Four(Pairs{pairs[0], pairs[1]}), b = Four(Pairs{pairs[2], pairs[3]});
        return std::pair<Four, Four>(__builtin_shufflevector(a, b, 0, 2, 4, 6),
                                     __builtin_shufflevector(a, b, 1, 3, 5, 7));
    };
    const std::pair<Four, Four> above = sides(upper), below = sides(lower);
    const auto shares = [](int place, int step) {
        constexpr Words Steps{0, 0, 1, 1, 2, 2, 3, 3};
        return (std::uint16_t(place) + Steps * std::uint16_t(step)) >> 8;
    };
    const Words across = shares(x, stepX), down = shares(y, stepY);
    const auto mixed = [&](Words (*channels)(Four)) {
        return Mixed(Mixed(channels(above.first), channels(below.first), down),
                     Mixed(channels(above.second), channels(below.second), down), across);
    };
    return Joined(mixed(BlueAndRed), mixed(GreenAndAlpha));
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
    for (; count > 4; count -= 4, to += 4, x += 4 * stepX, y += 4 * stepY)
        Store(to, Sample(sheet, x, y, stepX, stepY, 3));
    Store(to, Sample(sheet, x, y, stepX, stepY, count - 1));
}

void HalveRows(const std::uint32_t* upper, const std::uint32_t* lower, std::uint32_t* to, int count) {
    for (; count > 0; --count, upper += 2, lower += 2, ++to) {
        const auto mean = [&](int shift) {  // of two channels at once
            const auto two = [shift](std::uint32_t pixel) { return pixel >> shift & 0xFF00FF; };
            const std::uint32_t sum = two(upper[0]) + two(upper[1]) + two(lower[0]) + two(lower[1]);
            return ((sum + 0x20002) >> 2 & 0xFF00FF) << shift;
        };
        *to = mean(0) | mean(8);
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

std::uint32_t ToPixel(Shade shade) {
    std::uint32_t pixel = 0;
    for (int i = 0; i < 4; ++i)
        pixel |= std::uint32_t(ToInt(shade[i] * 255 + 0.5f, 0, 255)) << 8 * i;
    return pixel;
}

// In fours, like the sampling before it. Most triangles have one colour.
void ShadeRow(std::uint32_t* row, int count, Shade shade, Shade step) {
    const std::uint32_t first = ToPixel(shade);
    const bool isEven = first == ToPixel(shade + step * float(count));
    const auto at = [&](int i) { return ToPixel(shade + step * float(i)); };
    for (int i = 0; i < count; i += 4) {
        const Four tints = isEven ? Four{} + first : Four{at(i), at(i + 1), at(i + 2), at(i + 3)};
        Store(row + i, Tinted(Load(row + i), tints));
    }
}

}  // namespace

void SoftwareRenderer::Resize(int width, int height) {
    _picture.Width = width;
    _picture.Height = height;
    _picture.Data.resize(std::size_t(width) * height);
    _row.resize(std::size_t(width) + 3);  // it is sampled in fours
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
        Prefetch(_picture.At(x, y), count);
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
    constexpr int RowsAhead = 4;
    constexpr int MostAhead = 128;  // of a row: a long one is noticed
    const int end = seen.y + seen.h;
    for (int y = seen.y; y < end; ++y) {
        if (const int next = y + RowsAhead; next < end) {
            Prefetch(sheet.At(seen.x - shiftX, next - shiftY), std::min(seen.w, MostAhead));
            Prefetch(_picture.At(seen.x, next), std::min(seen.w, MostAhead));
        }
        BlendRow(sheet.At(seen.x - shiftX, y - shiftY), _picture.At(seen.x, y), seen.w, tint);
    }
}

// Triangles have hard edges. So they are drawn twice as large on a picture of their own, which is then
// halved: band by band, so that it stays in the cache.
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
    constexpr int BandHeight = 32;
    _double->Resize(2 * width, 2 * BandHeight);
    for (int band = top; band < top + height; band += BandHeight) {
        _double->Begin({0, 0, 0, 0});
        _double->DrawTriangles(sheet, corners, {float(left), float(band)});
        for (int y = 0; y < std::min(BandHeight, top + height - band); ++y) {
            HalveRows(_double->_picture.At(0, 2 * y), _double->_picture.At(0, 2 * y + 1), _row.data(), width);
            BlendRow(_row.data(), _picture.At(left, band + y), width, Colour());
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
