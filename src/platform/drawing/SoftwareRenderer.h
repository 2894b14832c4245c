#pragma once
#include "platform/drawing/Renderer.h"

namespace bingo {

// A renderer that draws into memory, for runs without a display or a usable graphics card. It smooths the
// edges of stretched and rotated pictures, and blends premultiplied colours, which SDL's can't.
class SoftwareRenderer : public IRenderer {
  public:
    SoftwareRenderer(int width, int height) { Resize(width, height); }
    void Resize(int width, int height);
    const Pixels& Picture() const { return _picture; }

    Vector2 Size() const override { return {float(_picture.Width), float(_picture.Height)}; }
    void Begin(Colour ground) override;
    void SetClip(const SDL_Rect& area) override;
    void Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour tint) override;
    void DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) override;
    void End() override {}

  private:
    void DrawCopy(const Pixels& sheet, const SDL_FRect& area, Vector2 shift, std::uint32_t tint);
    void DrawStretched(const Pixels& sheet, const SDL_Rect& seen, const Matrix& toSheet, std::uint32_t tint);
    void DrawTriangles(Sheet* sheet, std::span<const SDL_Vertex> corners, Vector2 origin);

    Pixels _picture;
    SDL_Rect _clip{};
    std::vector<std::uint32_t> _row;            // about to be blended
    std::vector<std::uint32_t> _upper, _lower;  // two rows of a sheet, stretched
    std::vector<std::uint32_t> _tints;          // of a row in a triangle
    std::unique_ptr<SoftwareRenderer> _double;  // draws meshes at twice the size, in bands
};

}  // namespace bingo
