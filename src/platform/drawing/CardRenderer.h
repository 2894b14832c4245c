#pragma once
#include "platform/drawing/Renderer.h"

namespace bingo {

// A renderer that draws in a window with the graphics card.
class CardRenderer : public IRenderer {
  public:
    // Returns null without a graphics card that can blend premultiplied colours and hold our largest
    // pictures. A card emulated by the processor counts only if SDL_RENDER_DRIVER is set.
    static std::unique_ptr<CardRenderer> MakeFor(SDL_Window* window);

    // What the driver reports about the card.
    struct Facts {
        std::string Name, Vendor, Version;
        int MaxTextureSide;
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
    std::vector<SDL_Vertex> _corners;       // waiting to be drawn in one call
    std::shared_ptr<SDL_Texture> _texture;  // used by all _corners; null for plain colours
    Vector2 _share;                         // one pixel, as a share of the texture's width and height
};

}  // namespace bingo
