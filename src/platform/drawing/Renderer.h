#pragma once
#include <span>

#include "platform/drawing/Geometry.h"
#include "platform/drawing/Sheets.h"

namespace bingo {

// Draws in order, in pixels from the upper left, with y pointing down.
class IRenderer {
  public:
    virtual ~IRenderer() = default;
    virtual Vector2 Size() const = 0;

    virtual void Begin(Colour ground) = 0;
    virtual void SetClip(const SDL_Rect& area) = 0;

    // An area of the sheet, to which the matrix gives its place on the screen. Without a sheet the tint alone
    // is drawn.
    virtual void Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour tint) = 0;

    // Triangles, three corners each, whose tex_coord is a place on the sheet.
    virtual void DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) = 0;

    virtual void End() = 0;  // shows what was drawn
};

// A rectangle on the screen with pixels of its own, counted from its upper left with y down.
struct Spot {
    Vector2 Pixels;   // its width and height
    Matrix ToScreen;  // turns, but does not stretch
    bool IsUpright;
};

// Draws a part of a piece on a part of a spot. Pixel by pixel when both are of one size and the spot is
// upright: then its corner must be a whole one.
void DrawPiece(IRenderer& renderer, const Piece& piece, const SDL_FRect& part, const Spot& spot,
               const SDL_FRect& target, Colour tint);

}  // namespace bingo
