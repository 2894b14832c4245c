#pragma once
#include "platform/drawing/Renderer.h"

namespace bingo {

// Draws in a window with the graphics card.
class CardRenderer : public IRenderer {
  public:
    // None when there is no card, or one that can't blend as we do or hold our largest pictures. One that the
    // processor only imitates is taken where SDL_RENDER_DRIVER asks for it.
    static std::unique_ptr<CardRenderer> MakeFor(SDL_Window* window);

    // What its driver tells of it.
    struct Facts {
        std::string Name, Vendor, Version;
        int LargestTexture;
    };
    Facts Describe() const;

    Vector2 Size() const override;
    void Begin(Colour ground) override;
    void SetClip(const SDL_Rect& area) override;
    void Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour tint) override;
    void DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) override;
    void End() override;

  private:
    explicit CardRenderer(std::shared_ptr<SDL_Renderer> renderer) : _renderer(std::move(renderer)) {}
    void Use(Sheet* sheet);
    void Upload(Sheet& sheet);
    void Add(SDL_Vertex corner);
    void Flush();

    std::shared_ptr<SDL_Renderer> _renderer;
    std::vector<SDL_Vertex> _corners;       // that wait to be drawn together
    std::shared_ptr<SDL_Texture> _texture;  // which they are on
    Vector2 _share;                         // of the texture that a pixel takes
};

}  // namespace bingo
