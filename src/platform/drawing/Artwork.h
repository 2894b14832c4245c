#pragma once
#include "platform/drawing/Sheets.h"
#include "platform/drawing/Studio.h"

namespace bingo {

// What all sprites of a screen share.
struct Desk {
    explicit Desk(int threads) : Studio(threads) {}
    bingo::Studio Studio;
    bingo::Packer Packer;
    std::int64_t Frame = 0;   // that is being drawn
    float PixelsPerUnit = 1;  // of an object in its natural scale
};

// A sprite, drawn anew for each size in which it rests on the screen. While it grows or shrinks, the version
// that comes nearest is stretched.
class Artwork final : public Picture {
  public:
    Artwork(Desk& desk, Studio::Svg svg, Vector2 size, bingo::Shade shade);
    Vector2 Size() const override { return _size; }

    void Prepare();                         // begins with its natural scale, before anyone needs it
    void ForgetBefore(std::int64_t frame);  // frees what was not seen since, but for one

    // What fills so many pixels. One that is turned never gets a version of its own.
    struct Fit {
        const bingo::Piece& Piece;
        bool IsExact;
    };
    Fit At(Vector2 pixels, bool isUpright);

  private:
    // First a wish, then ordered, then drawn on a sheet.
    struct Version {
        Vector2 Pixels;
        std::int64_t LastFrame;  // in which it was asked for
        std::shared_ptr<Studio::Drawing> Order = nullptr;
        bingo::Piece Piece = {};
        bool IsDrawn() const { return bool(Piece.Sheet); }
        bool IsWish() const { return !Order && !IsDrawn(); }
    };
    Version* Find(Vector2 pixels, bool mayAdd);
    Version& FindNearest(Vector2 pixels);
    void Order(Version& version);
    void Finish(Version& version);  // waits for its order

    Desk& _desk;
    Studio::Svg _svg;
    Vector2 _size;
    bingo::Shade _shade;
    std::vector<Version> _versions;
};

}  // namespace bingo
