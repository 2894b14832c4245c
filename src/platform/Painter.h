#pragma once
#include <SDL.h>
#include <SDL_image.h>
#include <SDL_ttf.h>

#include <map>
#include <string>

#include "platform/Widgets.h"

namespace bingo {

// Draws the widgets of a scene through any SDL renderer: that of a window, or of a surface without a display.
class Painter {
  public:
    // The design height is that of the picture in units of the scene, whatever its size in pixels.
    Painter(SDL_Renderer* renderer, float designHeight, std::string artFolder, std::string fontFile);
    ~Painter();
    void Draw(SceneObject& root);
    Vector2 ToScene(int x, int y) const;  // where a pixel lies

  private:
    // A texture and its size in pixels.
    struct Picture {
        SDL_Texture* Texture = nullptr;
        int Width = 0;
        int Height = 0;
    };
    const Picture& GetImage(const std::string& name, int width, int height);
    const Picture& GetText(const std::string& text, int size);
    TTF_Font* GetFont(int size);
    Picture ToPicture(SDL_Surface* surface);  // and frees it
    void Put(const Picture& picture, Vector2 centre, Colour tint);

    // The middle of the picture, and the pixels for a unit of the scene.
    struct View {
        Vector2 Middle;
        float Scale;
    };
    View GetView() const;

    SDL_Renderer* _renderer;
    float _designHeight;
    std::string _artFolder;
    std::string _fontFile;
    std::map<int, TTF_Font*> _fonts;
    std::map<std::string, Picture> _pictures;  // kept, since making one costs far more than drawing it
};

}  // namespace bingo
