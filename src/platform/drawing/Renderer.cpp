#include "platform/drawing/Renderer.h"

namespace bingo {

void DrawPiece(IRenderer& renderer, const Piece& piece, const SDL_FRect& part, const Spot& spot,
               const SDL_FRect& target, Colour tint) {
    const float stretchX = target.w / part.w;
    const float stretchY = target.h / part.h;
    const Matrix toSpot{
        stretchX,
        0,
        0,
        stretchY,
        {target.x - (float(piece.X) + part.x) * stretchX, target.y - (float(piece.Y) + part.y) * stretchY}};
    SDL_FRect area{float(piece.X) + part.x, float(piece.Y) + part.y, part.w, part.h};
    if (stretchX != 1 || stretchY != 1 || !spot.IsUpright) {
        // The outer edges of a piece fade over one pixel, half of which lies outside.
        const float left = part.x <= 0 ? 0.5f : 0;
        const float top = part.y <= 0 ? 0.5f : 0;
        const float right = part.x + part.w >= float(piece.Width) ? 0.5f : 0;
        const float bottom = part.y + part.h >= float(piece.Height) ? 0.5f : 0;
        area = {area.x - left, area.y - top, area.w + left + right, area.h + top + bottom};
    }
    renderer.Draw(piece.Sheet.get(), area, spot.ToScreen * toSpot, tint);
}

}  // namespace bingo
