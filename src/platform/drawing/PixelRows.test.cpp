#include "platform/drawing/PixelRows.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace bingo {

// Compares each loop with a plain one that handles a channel at a time, at many lengths. Rows are no longer
// than they must be, so that the sanitizer finds any access beyond them.
class PixelRowsTest : public testing::Test {
  protected:
    using Row = std::vector<std::uint32_t>;
    static constexpr int MaxCount = 42;

    // Returns a random row with transparent and opaque stretches, for which BlendRow takes short cuts.
    Row AnyRow(int count) {
        Row row(count);
        for (int i = 0, kind = 0; i < count; ++i) {
            kind = Random() % 12 ? kind : Random() % 3;
            const std::uint32_t alpha = kind == 0 ? Random() % 256 : kind == 1 ? 255 : 0;
            row[i] = alpha << 24;
            for (const int shift : {0, 8, 16})
                row[i] |= Random() % (alpha + 1) << shift;
        }
        return row;
    }

    static std::uint32_t ByChannel(const auto& rule, auto... pixels) {
        std::uint32_t result = 0;
        for (const int shift : {0, 8, 16, 24})
            result |= std::uint32_t(rule(int(pixels >> shift & 255)...)) << shift;
        return result;
    }
    static int Scaled(int a, int b) { return (a * b + 127) / 255; }
    static std::uint32_t Mixed(std::uint32_t first, std::uint32_t second, int shares) {
        return ByChannel([&](int a, int b) { return (a * (256 - shares) + b * shares) / 256; }, first,
                         second);
    }

    std::mt19937 Random{7};
};

TEST_F(PixelRowsTest, BlendsAndTints) {
    for (int round = 0; round < 50 * MaxCount; ++round) {
        const int count = round % MaxCount;
        const Row front = AnyRow(count), back = AnyRow(count), tints = AnyRow(count + RowSlack);
        const std::uint32_t tint = Random() % 2 ? NoTint : tints[0];
        Row blended = back, tinted(count + RowSlack);
        std::ranges::copy(front, tinted.begin());
        BlendRow(front.data(), blended.data(), count, tint);
        TintRow(tinted.data(), tints.data(), count);
        for (int i = 0; i < count; ++i) {
            const std::uint32_t over = ByChannel(Scaled, front[i], tint);
            const auto blend = [&](int a, int b) { return a + Scaled(b, 255 - (over >> 24)); };
            ASSERT_EQ(blended[i], ByChannel(blend, over, back[i])) << i << " of " << count;
            ASSERT_EQ(tinted[i], ByChannel(Scaled, front[i], tints[i])) << i << " of " << count;
        }
    }
}

TEST_F(PixelRowsTest, SamplesStayWithinTheSheet) {
    Pixels sheet(13, 7);
    std::ranges::copy(AnyRow(13 * 7), sheet.Data.begin());
    const auto any = [&](float most) { return std::uniform_real_distribution(-most, most)(Random); };
    for (int round = 0; round < 50 * MaxCount; ++round) {
        const SheetLine line(sheet, {6 + any(9), 3 + any(6)}, {any(0.5f), any(0.3f)}, round % MaxCount + 1);
        Row sampled(line.Count + RowSlack), upper = sampled, lower = sampled, level = sampled;
        SampleRow(sheet, line, sampled.data());
        StretchRow(sheet.At(0, line.Y >> 16), line, upper.data());
        StretchRow(sheet.At(0, (line.Y >> 16) + 1), line, lower.data());
        MixRows(upper.data(), lower.data(), line.Y >> 8 & 255, level.data(), line.Count);
        const auto at = [&](int x, int y) {
            const auto across = [&](int row) {
                return Mixed(*sheet.At(x >> 16, row), *sheet.At((x >> 16) + 1, row), x >> 8 & 255);
            };
            return Mixed(across(y >> 16), across((y >> 16) + 1), y >> 8 & 255);
        };
        for (int i = 0; i < line.Count; ++i) {
            ASSERT_EQ(sampled[i], at(line.X + i * line.StepX, line.Y + i * line.StepY))
                << i << " of " << line.Count;
            ASSERT_EQ(level[i], at(line.X + i * line.StepX, line.Y)) << i << " of " << line.Count;
        }
    }
}

TEST_F(PixelRowsTest, HalvingAveragesFourPixels) {
    const auto mean = [](auto... channels) { return ((channels + ...) + 2) / 4; };
    for (int count = 0; count < MaxCount; ++count) {
        const Row upper = AnyRow(2 * count), lower = AnyRow(2 * count);
        Row half(count);
        HalveRows(upper.data(), lower.data(), half.data(), count);
        for (int i = 0; i < count; ++i)
            ASSERT_EQ(half[i],
                      ByChannel(mean, upper[2 * i], upper[2 * i + 1], lower[2 * i], lower[2 * i + 1]));
    }
}

}  // namespace bingo
