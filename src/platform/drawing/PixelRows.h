#pragma once
#include "platform/drawing/Geometry.h"
#include "platform/drawing/Pixels.h"

namespace bingo {

// The inner loops of the software renderer, which take most of its time. Most process eight pixels at once,
// so all but BlendRow and HalveRows may touch up to RowSlack pixels beyond the end of a row.
constexpr int RowSlack = 7;

constexpr std::uint32_t NoTint = 0xFFFFFFFF;  // a tint is a pixel, so it is premultiplied by its alpha

void BlendRow(const std::uint32_t* front, std::uint32_t* back, int count, std::uint32_t tint = NoTint);
void TintRow(std::uint32_t* row, const std::uint32_t* tints, int count);  // each pixel by its own tint

// A straight line of Count points on a sheet. Positions and steps are fixed-point: 65536 is one pixel.
struct SheetLine {
    // Keeps all points on the sheet, even after rounding.
    SheetLine(const Pixels& sheet, Vector2 start, Vector2 step, int count);
    int X, Y, StepX, StepY, Count;
};

// Samples the sheet at each point of the line, by mixing the four nearest pixels.
void SampleRow(const Pixels& sheet, const SheetLine& line, std::uint32_t* to);

// The two halves of SampleRow for a horizontal line: StretchRow samples one row of the sheet, and MixRows
// mixes two such results. shares is the weight of the lower one, out of 256.
void StretchRow(const std::uint32_t* row, const SheetLine& line, std::uint32_t* to);
void MixRows(const std::uint32_t* upper, const std::uint32_t* lower, int shares, std::uint32_t* to,
             int count);

// Writes count pixels, each the mean of a square of four.
void HalveRows(const std::uint32_t* upper, const std::uint32_t* lower, std::uint32_t* to, int count);

}  // namespace bingo
