#pragma once
#include <span>

#include "platform/drawing/Geometry.h"
#include "platform/drawing/Sheets.h"

namespace bingo {

// A renderer, which draws in the order of the calls. Positions are in pixels from the upper left, y down.
class IRenderer {
  public:
    virtual ~IRenderer() = default;
    virtual Vector2 Size() const = 0;

    virtual void Begin(Colour ground) = 0;
    virtual void SetClip(const SDL_Rect& area) = 0;

    // Draws an area of the sheet, or a plain area if the sheet is null. `place` maps the area to the screen.
    virtual void Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour tint) = 0;

    // Draws a triangle for every three corners. tex_coord is a position on the sheet, in pixels.
    virtual void DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) = 0;

    virtual void End() = 0;  // shows what was drawn
};

// A rectangle on the screen, possibly rotated or mirrored. Positions in it are in pixels from its upper left,
// y down.
struct Spot {
    Vector2 Pixels;   // width and height
    Matrix ToScreen;  // moves, rotates and mirrors, but doesn't scale
    bool IsUpright;
};

// Draws a part of a piece into a part of a spot. If both are of the same size and the spot is upright, pixels
// are copied one to one: the spot's corner must then be at a whole pixel.
void DrawPiece(IRenderer& renderer, const Piece& piece, const SDL_FRect& part, const Spot& spot,
               const SDL_FRect& target, Colour tint);

}  // namespace bingo
