#pragma once
#include "platform/drawing/Sheets.h"
#include "platform/drawing/Studio.h"

namespace bingo {

// What all sprites of a screen share.
struct Desk {
    explicit Desk(int threads) : Studio(threads) {}
    bingo::Studio Studio;
    bingo::Packer Packer;
    bingo::Packer Sketches;   // apart, since they stay
    std::int64_t Frame = 0;   // that is being drawn
    float PixelsPerUnit = 1;  // of an object in its natural scale

    // A second counts, so that what blinks is not drawn again and again.
    bool IsInUse(std::int64_t lastFrame) const { return lastFrame >= Frame - 60; }
};

// A sprite, drawn anew for each size in which it rests on the screen. While it grows or shrinks, the version
// that comes nearest is stretched. So is its sketch, for the few frames in which a sharp one is on its way.
class Artwork final : public Picture {
  public:
    Artwork(Desk& desk, Studio::Svg svg, Vector2 size, bingo::Shade shade);
    Vector2 Size() const override { return _size; }

    // Begins a small version that is never forgotten. Without it, a frame waits for the first one.
    void Sketch();

    // The versions that have memory of their own, not a place on a shared sheet.
    struct Load {
        float Pixels = 0;
        std::int64_t OldestFrame = INT64_MAX;  // in which one of them was last seen
    };
    void AddTo(Load& load) const;
    void ForgetUpTo(std::int64_t frame);  // those of them that were not seen after it
    void Leave(const Sheet& sheet);       // what is in use there moves to another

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
        bool IsSketch = false;
        bool Rests = false;  // it was asked for twice in a row
        bool IsDrawn() const { return bool(Piece.Sheet); }
        bool IsWish() const { return !Order && !IsDrawn(); }
        bool IsLoad() const { return !IsSketch && (Order || (IsDrawn() && !Packer::IsShared(Piece))); }
    };
    Version* Find(Vector2 pixels, bool mayAdd);
    Version& FindNearest(Vector2 pixels);
    Version& FindOrOrder(Version& resting);
    Vector2 PixelsDrawnFor(const Version& version) const;
    void Order(Version& version);
    void Finish(Version& version);  // waits for its order

    Desk& _desk;
    Studio::Svg _svg;
    Vector2 _size;
    bingo::Shade _shade;
    std::vector<Version> _versions;
};

}  // namespace bingo
