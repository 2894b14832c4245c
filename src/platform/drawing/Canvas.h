#pragma once
#include <memory>
#include <span>
#include <string>

#include "platform/drawing/Geometry.h"

namespace bingo {

// Something to draw that is kept between frames: a sprite, a downloaded picture or a laid out text. Hold it
// for as long as you draw it: it is deleted with its last owner.
class Picture {
  public:
    virtual ~Picture() = default;
    virtual Vector2 Size() const = 0;  // natural size, in units of the scene
};
using PicturePtr = std::shared_ptr<Picture>;

// How a picture's own colours are used. A silhouette is white, so that only its tint shows.
ENUM(Shade, Colour, Grey, Silhouette)

ENUM(TextAlignment, Left, Centre, Right)

// The look of a text. The text may hold colour codes: "[D52B50]red[-] and plain".
struct TextStyle {
    std::string Font = "ExtraBold";  // a weight of the game's typeface
    float Size = 24;
    float WrapWidth = 0;  // 0: breaks only at line breaks
    TextAlignment Alignment = TextAlignment::Centre;
    Colour Ink;
    Colour Shadow{0, 0, 0, 0};   // with hard edges, a little lower
    Colour Outline{0, 0, 0, 0};  // around each letter
    bool HasColourCodes = true;
    bool operator==(const TextStyle&) const = default;
};

// A corner of a triangle.
struct Vertex {
    Vector2 Position;
    Vector2 Uv;  // 0 to 1 covers the picture on each axis; beyond that it repeats
    Colour Tint;
};

// The surface that widgets draw on: a window, or a picture in memory. Positions are in units of the scene,
// with 0,0 in the middle and y pointing up.
class Canvas {
  public:
    // The visible part of the scene is always this high, whatever its size in pixels.
    static constexpr float Height = 800;

    virtual ~Canvas() = default;
    virtual Vector2 Size() const = 0;

    // Returns the same picture for the same name and shade. Never null: an unknown name gives a plain shape
    // with the name on it.
    virtual PicturePtr GetSprite(const std::string& name, Shade shade = Shade::Colour) = 0;
    virtual PicturePtr MakeText(const std::string& text, const TextStyle& style) = 0;

    // Draws part of a picture (0 to 1 on each axis) into the target. `place` maps the target to the scene.
    virtual void Draw(Picture& picture, const Matrix& place, const Rect& target, const Rect& part,
                      Colour tint) = 0;
    // Stretches the picture to the target, but keeps the size of its corners. border is the side of a corner,
    // in units of the picture.
    virtual void DrawSliced(Picture& picture, const Matrix& place, const Rect& target, float border,
                            Colour tint) = 0;
    virtual void Fill(const Matrix& place, const Rect& target, Colour colour) = 0;
    virtual void DrawMesh(Picture* picture, const Matrix& place, std::span<const Vertex> vertices,
                          std::span<const std::int32_t> triangles, Colour tint) = 0;

    // Limits drawing to the target, or to its bounds if rotated, until PopClip. Areas pushed before still
    // apply.
    virtual void PushClip(const Matrix& place, const Rect& target) = 0;
    virtual void PopClip() = 0;
};

// Returns a canvas that draws nothing, for scenes without a screen. It is 1280 wide, and every picture and
// text measures 100 by 100.
Canvas& SilentCanvas();

}  // namespace bingo
