#pragma once
#include "platform/drawing/Sheets.h"
#include "platform/drawing/Studio.h"

namespace bingo {

// State shared by the sprites and texts of a screen.
struct DrawingState {
    explicit DrawingState(int threads) : Studio(threads) {}
    bingo::Studio Studio;
    bingo::Packer Packer;
    bingo::Packer Sketches;   // never dropped, so on sheets of their own
    std::int64_t Frame = 0;   // number of the current frame
    float PixelsPerUnit = 1;  // at an object's natural scale

    // True if drawn in the last 60 frames, so that blinking sprites aren't rendered again and again.
    bool IsInUse(std::int64_t lastFrame) const { return lastFrame >= Frame - 60; }
};

// A sprite, with a version for each size at which it rests on the screen. While it grows or shrinks, the
// nearest version is stretched. Until the first sharp version is ready, its sketch is, if it has one.
class Artwork final : public Picture {
  public:
    Artwork(DrawingState& state, Studio::Svg svg, Vector2 size, bingo::Shade shade);
    Vector2 Size() const override { return _size; }

    // Starts rendering a small version, which is never dropped. Without one, a frame that shows the sprite
    // may have to wait for a full version.
    void Sketch();

    // The memory used by versions that have a sheet of their own, besides the sketch.
    struct Load {
        float Pixels = 0;
        std::int64_t OldestFrame = INT64_MAX;  // in which the longest unseen version was last drawn
    };
    void AddTo(Load& load) const;
    // Drops the versions counted in a Load that haven't been drawn since the given frame.
    void ForgetUpTo(std::int64_t frame);
    void MoveOff(const Sheet& sheet);  // moves versions in use to another sheet, drops the rest

    // A version to draw, and whether it fits pixel by pixel.
    struct Fit {
        const bingo::Piece& Piece;
        bool IsExact;
    };
    // Picks the version to draw at the given size in pixels. No version is added for the exact size of a
    // rotated or mirrored sprite.
    Fit At(Vector2 pixels, bool isUpright);

  private:
    // A size of the sprite: at first only a wish, then ordered from the Studio, then drawn on a sheet.
    struct Version {
        Vector2 Pixels;
        std::int64_t LastFrame;  // in which it was last asked for or shown
        std::shared_ptr<Studio::Drawing> Order = nullptr;
        bingo::Piece Piece = {};
        bool IsSketch = false;
        bool Rests = false;  // asked for in two frames in a row
        bool IsDrawn() const { return bool(Piece.Sheet); }
        bool IsWish() const { return !Order && !IsDrawn(); }
        bool IsLoad() const { return !IsSketch && (Order || (IsDrawn() && !Packer::IsShared(Piece))); }
    };
    Version* Find(Vector2 pixels, bool mayAdd);
    Version& FindNearest(Vector2 pixels);
    Version& FindOrOrder(Version& resting);
    Vector2 PixelsDrawnFor(const Version& version) const;
    void Order(Version& version);
    void Finish(Version& version);  // waits for its order if need be

    DrawingState& _state;
    Studio::Svg _svg;
    Vector2 _size;
    bingo::Shade _shade;
    std::vector<Version> _versions;
};

}  // namespace bingo
