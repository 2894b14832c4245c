#include "platform/drawing/PixelRows.h"

#include <algorithm>
#include <cstring>

// Steps must be inlined into their loop, or they couldn't use its wide registers. So no call ever passes a
// vector, and the warning about that doesn't apply.
#define STEP [[gnu::always_inline]] inline
#pragma clang diagnostic ignored "-Wpsabi"

namespace bingo {
namespace {

// On x86-64, each loop is compiled twice, and runs with wide registers if the processor has them.
#ifdef __x86_64__
template <auto Loop>
[[gnu::target("avx2"), gnu::flatten]] void RunWide(auto... arguments) {
    Loop(arguments...);
}
#endif

template <auto Loop>
void Run(auto... arguments) {
#ifdef __x86_64__
    if (__builtin_cpu_supports("avx2"))
        return RunWide<Loop>(arguments...);
#endif
    Loop(arguments...);
}

// Eight pixels or numbers, and two other views of the same 32 bytes.
using Eight = std::uint32_t __attribute__((vector_size(32)));
using Pairs = std::uint64_t __attribute__((vector_size(32)));
using Words = std::uint16_t __attribute__((vector_size(32)));

STEP Eight Load(const std::uint32_t* pixels) {
    Eight eight;
    std::memcpy(&eight, pixels, sizeof eight);
    return eight;
}

STEP void Store(std::uint32_t* pixels, Eight eight) {
    std::memcpy(pixels, &eight, sizeof eight);
}

// Returns two of the four channels, each with 16 bits, so that products fit.
STEP Words BlueAndRed(Eight pixels) {
    return Words(pixels) & 255;
}

STEP Words GreenAndAlpha(Eight pixels) {
    return Words(pixels) >> 8;
}

STEP Eight Joined(Words blueAndRed, Words greenAndAlpha) {
    return Eight(blueAndRed | greenAndAlpha << 8);
}

// Copies each pixel's number to both of its 16-bit words.
STEP Words Doubled(Eight numbers) {
    return Words(numbers | numbers << 16);
}

// Multiplies channels, with 255 standing for 1.
STEP Words Scaled(Words a, Words b) {
    using Wide = std::uint32_t __attribute__((vector_size(64)));
    return __builtin_convertvector(__builtin_convertvector(a * b + 128, Wide) * 257 >> 16, Words);
}

STEP Eight Tinted(Eight pixels, Eight tint) {
    return Joined(Scaled(BlueAndRed(pixels), BlueAndRed(tint)),
                  Scaled(GreenAndAlpha(pixels), GreenAndAlpha(tint)));
}

STEP Eight Over(Eight front, Eight back) {
    const Words rest = Doubled(~front >> 24);
    return front + Joined(Scaled(BlueAndRed(back), rest), Scaled(GreenAndAlpha(back), rest));
}

template <bool IsTinted>
STEP void Blend(const std::uint32_t* from, std::uint32_t* to, int count, std::uint32_t colour) {
    const Eight tint = Eight{} + colour;
    if (count < 8) {
        for (int i = 0; i < count; ++i)
            to[i] = Over(IsTinted ? Tinted(Eight{from[i]}, tint) : Eight{from[i]}, Eight{to[i]})[0];
        return;
    }
    // The last eight pixels may overlap the eight before, so read them first and write them last.
    const Eight lastFront = Load(from + count - 8);
    const Eight last = Over(IsTinted ? Tinted(lastFront, tint) : lastFront, Load(to + count - 8));
    for (int i = 0; i < count - 8; i += 8) {
        if (__builtin_reduce_or(Load(from + i)) == 0)
            continue;
        const Eight front = IsTinted ? Tinted(Load(from + i), tint) : Load(from + i);
        const bool isOpaque = __builtin_reduce_or(~front & 0xFF000000) == 0;
        Store(to + i, isOpaque ? front : Over(front, Load(to + i)));
    }
    Store(to + count - 8, last);
}

STEP void Tint(std::uint32_t* row, const std::uint32_t* tints, int count) {
    for (int i = 0; i < count; i += 8)
        Store(row + i, Tinted(Load(row + i), Load(tints + i)));
}

// Mixes two values. shares is the weight of the second, out of 256.
STEP Words Mixed(Words first, Words second, Words shares) {
    return ((first << 8) + (second - first) * shares) >> 8;
}

STEP Eight Mixed(Eight first, Eight second, Words shares) {
    return Joined(Mixed(BlueAndRed(first), BlueAndRed(second), shares),
                  Mixed(GreenAndAlpha(first), GreenAndAlpha(second), shares));
}

// Returns the indices of eight points of a line, none beyond its last.
STEP Eight Places(const SheetLine& line, int first) {
    return __builtin_elementwise_min(Eight{0, 1, 2, 3, 4, 5, 6, 7} + unsigned(first),
                                     Eight{} + unsigned(line.Count - 1));
}

// Returns the fraction of each coordinate, in 256ths of a pixel.
STEP Words Shares(Eight places) {
    return Doubled(places >> 8 & 255);
}

STEP std::uint64_t LoadPair(const std::uint32_t* pixels) {
    std::uint64_t pair;
    std::memcpy(&pair, pixels, sizeof pair);
    return pair;
}

// Mixes each pixel at the given indices with its right neighbour.
STEP Eight MixedAcross(const std::uint32_t* pixels, Eight at, Words shares) {
    const Eight a = Eight(Pairs{LoadPair(pixels + at[0]), LoadPair(pixels + at[1]), LoadPair(pixels + at[4]),
                                LoadPair(pixels + at[5])});
    const Eight b = Eight(Pairs{LoadPair(pixels + at[2]), LoadPair(pixels + at[3]), LoadPair(pixels + at[6]),
                                LoadPair(pixels + at[7])});
    return Mixed(__builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14),
                 __builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15), shares);
}

STEP void Sample(const Pixels* sheet, const SheetLine* given, std::uint32_t* to) {
    const std::uint32_t *const upper = sheet->At(0, 0), *const lower = sheet->At(0, 1);
    const unsigned width = sheet->Width;
    const SheetLine line = *given;
    for (int i = 0; i < line.Count; i += 8) {
        const Eight x = Places(line, i) * unsigned(line.StepX) + unsigned(line.X);
        const Eight y = Places(line, i) * unsigned(line.StepY) + unsigned(line.Y);
        const Eight at = (y >> 16) * width + (x >> 16);
        Store(to + i, Mixed(MixedAcross(upper, at, Shares(x)), MixedAcross(lower, at, Shares(x)), Shares(y)));
    }
}

STEP void Stretch(const std::uint32_t* row, const SheetLine* given, std::uint32_t* to) {
    const SheetLine line = *given;
    for (int i = 0; i < line.Count; i += 8) {
        const Eight x = Places(line, i) * unsigned(line.StepX) + unsigned(line.X);
        Store(to + i, MixedAcross(row, x >> 16, Shares(x)));
    }
}

STEP void MixTwo(const std::uint32_t* upper, const std::uint32_t* lower, int shares, std::uint32_t* to,
                 int count) {
    for (int i = 0; i < count; i += 8)
        Store(to + i, Mixed(Load(upper + i), Load(lower + i), Words{} + std::uint16_t(shares)));
}

STEP void Halve(const std::uint32_t* upper, const std::uint32_t* lower, std::uint32_t* to, int count) {
    for (; count > 0; --count, upper += 2, lower += 2, ++to) {
        const auto mean = [&](int shift) {  // of two channels at once
            const auto two = [shift](std::uint32_t pixel) { return pixel >> shift & 0xFF00FF; };
            const std::uint32_t sum = two(upper[0]) + two(upper[1]) + two(lower[0]) + two(lower[1]);
            return ((sum + 0x20002) >> 2 & 0xFF00FF) << shift;
        };
        *to = mean(0) | mean(8);
    }
}

}  // namespace

void BlendRow(const std::uint32_t* front, std::uint32_t* back, int count, std::uint32_t tint) {
    tint == NoTint ? Run<Blend<false>>(front, back, count, tint) : Run<Blend<true>>(front, back, count, tint);
}

void TintRow(std::uint32_t* row, const std::uint32_t* tints, int count) {
    Run<Tint>(row, tints, count);
}

SheetLine::SheetLine(const Pixels& sheet, Vector2 start, Vector2 step, int count) : Count(count) {
    const auto toShares = [](float place, int side) {
        const float inner = place > 0.5f ? std::min(place - 0.5f, float(side - 2)) : 0;
        return int(inner * 65536);
    };
    const int steps = std::max(count - 1, 1);
    const Vector2 end = start + step * float(steps);
    X = toShares(start.X, sheet.Width);
    Y = toShares(start.Y, sheet.Height);
    StepX = (toShares(end.X, sheet.Width) - X) / steps;
    StepY = (toShares(end.Y, sheet.Height) - Y) / steps;
}

void SampleRow(const Pixels& sheet, const SheetLine& line, std::uint32_t* to) {
    Run<Sample>(&sheet, &line, to);
}

void StretchRow(const std::uint32_t* row, const SheetLine& line, std::uint32_t* to) {
    Run<Stretch>(row, &line, to);
}

void MixRows(const std::uint32_t* upper, const std::uint32_t* lower, int shares, std::uint32_t* to,
             int count) {
    Run<MixTwo>(upper, lower, shares, to, count);
}

void HalveRows(const std::uint32_t* upper, const std::uint32_t* lower, std::uint32_t* to, int count) {
    Run<Halve>(upper, lower, to, count);
}

}  // namespace bingo
