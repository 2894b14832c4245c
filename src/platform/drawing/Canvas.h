#pragma once
#include <memory>
#include <span>
#include <string>

#include "platform/drawing/Geometry.h"

namespace bingo {

// Something to draw that was read or made before and is kept between frames: a sprite, a downloaded picture,
// a laid out text. Whoever draws it holds it; when nobody does any more, its memory is free again.
class Picture {
  public:
    virtual ~Picture() = default;
    virtual Vector2 Size() const = 0;  // its natural one, in units of the scene
};
using PicturePtr = std::shared_ptr<Picture>;

// How a picture's own colours are taken. A silhouette is white, so that its tint is all that is seen.
ENUM(Shade, Colour, Grey, Silhouette)

ENUM(TextAlignment, Left, Centre, Right)

// How a text is written. It may hold colour codes: "[D52B50]red[-] and plain".
struct TextStyle {
    std::string Font = "ExtraBold";  // a weight of the game's typeface
    float Size = 24;
    float WrapWidth = 0;  // 0: a single line for each line of the text
    TextAlignment Alignment = TextAlignment::Centre;
    Colour Ink;
    Colour Shadow{0, 0, 0, 0};   // hard, a little lower
    Colour Outline{0, 0, 0, 0};  // all round
    bool HasColourCodes = true;
    bool operator==(const TextStyle&) const = default;
};

// A corner of a triangle.
struct Vertex {
    Vector2 Position;
    Vector2 Uv;  // 0 to 1 each way is all of the picture, and beyond that it repeats
    Colour Tint;
};

// What widgets draw on: a window, or a picture in memory. Units are those of the scene, y points up, and 0,0
// is the middle.
class Canvas {
  public:
    // What is seen of the scene is always that high, whatever its size in pixels.
    static constexpr float Height = 800;

    virtual ~Canvas() = default;
    virtual Vector2 Size() const = 0;

    // Gives the same picture for the same name, read when it is first drawn. Never null: an unknown name
    // shows as a plain shape that bears it.
    virtual PicturePtr GetSprite(const std::string& name, Shade shade = Shade::Colour) = 0;
    virtual PicturePtr MakeText(const std::string& text, const TextStyle& style) = 0;

    // The part of the picture (0 to 1 each way) fills the target, which lies in the space of the matrix.
    virtual void Draw(Picture& picture, const Matrix& place, const Rect& target, const Rect& part,
                      Colour tint) = 0;
    // Corners keep their size, the middle stretches. The border is how far a corner reaches, in units of the
    // picture.
    virtual void DrawSliced(Picture& picture, const Matrix& place, const Rect& target, float border,
                            Colour tint) = 0;
    virtual void Fill(const Matrix& place, const Rect& target, Colour colour) = 0;
    virtual void DrawMesh(Picture* picture, const Matrix& place, std::span<const Vertex> vertices,
                          std::span<const std::int32_t> triangles, Colour tint) = 0;

    // Until it is popped, nothing is drawn outside the target, nor outside those pushed before.
    virtual void PushClip(const Matrix& place, const Rect& target) = 0;
    virtual void PopClip() = 0;
};

// For runs that nobody watches: draws nothing. It is 1280 wide, and every picture and text measures 100 by
// 100.
Canvas& SilentCanvas();

}  // namespace bingo
