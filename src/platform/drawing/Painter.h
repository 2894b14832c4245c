#pragma once
#include <functional>

#include "platform/drawing/Artwork.h"
#include "platform/drawing/Scribe.h"

namespace bingo {

// The canvas of a screen. It finds the pixels of sprites and texts, and passes them to a renderer.
class Painter : public Canvas {
  public:
    // Returns the SVG of a sprite, or null if the name is unknown.
    using ArtFinder = std::function<Studio::Svg(const std::string& name)>;

    // With 0 threads, each sprite is rendered while the frame waits, so that every run looks the same.
    Painter(IRenderer& renderer, ArtFinder findArt, int threads = 0);

    void Sketch(const std::string& sprite);  // in advance, to show until it is sharp
    void Begin();                            // begins a frame
    void End();
    void FitView();  // adapts to the renderer's new size
    Vector2 ToScene(Vector2 pixel) const;

    Vector2 Size() const override;
    PicturePtr GetSprite(const std::string& name, Shade shade = Shade::Colour) override;
    PicturePtr MakeText(const std::string& text, const TextStyle& style) override;
    void Draw(Picture& picture, const Matrix& place, const Rect& target, const Rect& part,
              Colour tint) override;
    void DrawSliced(Picture& picture, const Matrix& place, const Rect& target, float border,
                    Colour tint) override;
    void Fill(const Matrix& place, const Rect& target, Colour colour) override;
    void DrawMesh(Picture* picture, const Matrix& place, std::span<const Vertex> vertices,
                  std::span<const std::int32_t> triangles, Colour tint) override;
    void PushClip(const Matrix& place, const Rect& target) override;
    void PopClip() override;

  private:
    void Tidy();
    SDL_Rect ToPixels(const Matrix& place, const Rect& area) const;
    // Checks whether an area may be visible. The margin, in pixels, leaves space for the shadows of texts.
    bool IsSeen(const Matrix& place, const Rect& area, int margin = 16) const;
    Spot Locate(const Matrix& place, const Rect& area) const;
    void DrawMissing(LaidText& name, const Matrix& place, const Rect& target, Colour tint);
    Artwork* FindArtwork(Picture& picture);  // null unless it is drawn from an SVG
    Artwork::Fit FindPiece(Picture& picture, const Spot& spot);

    IRenderer& _renderer;
    ArtFinder _findArt;
    DrawingState _state;
    Scribe _scribe;
    std::map<std::pair<std::string, Shade>, PicturePtr> _sprites;
    std::map<Studio::Svg, Artwork> _ofPictures;
    std::vector<Artwork*> _artworks;   // all in _sprites and _ofPictures
    Matrix _view;                      // from the scene to the screen
    std::vector<SDL_Rect> _clips;      // the first is the whole visible scene
    std::vector<SDL_Vertex> _corners;  // of a mesh; kept to reuse its memory
};

}  // namespace bingo
