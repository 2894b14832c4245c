#pragma once
#include "platform/drawing/Geometry.h"
#include "platform/drawing/Pixels.h"

namespace bingo {

// What the software renderer does to rows of pixels: nearly all of a frame's time. It takes eight at once, so
// all but BlendRow may go on for so many beyond the end of a row that they change.
constexpr int RowSlack = 7;

constexpr std::uint32_t NoTint = 0xFFFFFFFF;  // a tint is a pixel, multiplied by its alpha like all

void BlendRow(const std::uint32_t* front, std::uint32_t* back, int count, std::uint32_t tint = NoTint);
void TintRow(std::uint32_t* row, const std::uint32_t* tints, int count);  // each pixel by its own

// A straight way over a sheet, in shares of 65536 of its pixels.
struct Way {
    Way(const Pixels& sheet, Vector2 start, Vector2 step, int count);  // which rounding can't make leave it
    int X, Y, StepX, StepY, Count;
};

// Mixes the four pixels round each place of the way.
void SampleRow(const Pixels& sheet, const Way& way, std::uint32_t* to);

// The same in two halves, for a level way: along one row of the sheet, and then between two such rows. Of 256
// shares, so many are the lower one's.
void StretchRow(const std::uint32_t* row, const Way& way, std::uint32_t* to);
void MixRows(const std::uint32_t* upper, const std::uint32_t* lower, int shares, std::uint32_t* to,
             int count);

void HalveRows(const std::uint32_t* upper, const std::uint32_t* lower, std::uint32_t* to, int count);

}  // namespace bingo
