#pragma once
#include <functional>

#include "platform/drawing/Artwork.h"
#include "platform/drawing/Scribe.h"

namespace bingo {

// The canvas of a screen: finds the pixels of sprites and texts, and has a renderer put them in their places.
class Painter : public Canvas {
  public:
    // Gives the SVG of a sprite. None when there is no such name.
    using ArtFinder = std::function<Studio::Svg(const std::string& name)>;

    // Without threads to draw sprites it waits for each, so that every run shows the same.
    Painter(IRenderer& renderer, ArtFinder findArt, int threads = 0);

    void Sketch(const std::string& sprite);  // so that no frame will have to wait for it
    void Begin();                            // a frame
    void End();
    void FitView();  // to a new size of the renderer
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
    bool IsSeen(const Matrix& place, const Rect& area, int margin = 16) const;  // texts have shadows
    Spot Locate(const Matrix& place, const Rect& area) const;
    void DrawMissing(LaidText& name, const Matrix& place, const Rect& target, Colour tint);
    Artwork* FindArtwork(Picture& picture);  // none for a text or an image
    Artwork::Fit FindPiece(Picture& picture, const Spot& spot);

    IRenderer& _renderer;
    ArtFinder _findArt;
    Desk _desk;
    Scribe _scribe;
    std::map<std::pair<std::string, Shade>, PicturePtr> _sprites;
    std::map<Studio::Svg, Artwork> _ofPictures;
    std::vector<Artwork*> _artworks;   // among both
    Matrix _view;                      // from the scene to the screen
    std::vector<SDL_Rect> _clips;      // the first one is all that may be seen
    std::vector<SDL_Vertex> _corners;  // of a mesh, kept for the sake of its memory
};

}  // namespace bingo
