#include "platform/Painter.h"

#include <cmath>
#include <stdexcept>

#include "platform/Controls.h"
#include "platform/Layers.h"

namespace bingo {

Painter::Painter(SDL_Renderer* renderer, float designHeight, std::string artFolder, std::string fontFile)
    : _renderer(renderer),
      _designHeight(designHeight),
      _artFolder(std::move(artFolder)),
      _fontFile(std::move(fontFile)) {}

Painter::~Painter() {
    for (auto& [key, picture] : _pictures)
        SDL_DestroyTexture(picture.Texture);
    for (auto& [size, font] : _fonts)
        TTF_CloseFont(font);
}

const Painter::Picture& Painter::GetImage(const std::string& name, int width, int height) {
    Picture& picture = _pictures[name + " " + std::to_string(width) + "x" + std::to_string(height)];
    if (picture.Texture)
        return picture;

    const std::string path = _artFolder + "/" + name + ".svg";
    SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
    if (!file)
        throw std::runtime_error(SDL_GetError());
    SDL_Surface* surface = IMG_LoadSizedSVG_RW(file, width, height);
    SDL_RWclose(file);
    picture = ToPicture(surface);
    return picture;
}

const Painter::Picture& Painter::GetText(const std::string& text, int size) {
    Picture& picture = _pictures["\"" + text + "\" " + std::to_string(size)];
    if (!picture.Texture)
        picture = ToPicture(TTF_RenderUTF8_Blended(GetFont(size), text.c_str(), {255, 255, 255, 255}));
    return picture;
}

TTF_Font* Painter::GetFont(int size) {
    TTF_Font*& font = _fonts[size];
    if (!font)
        font = TTF_OpenFont(_fontFile.c_str(), size);
    if (!font)
        throw std::runtime_error(TTF_GetError());
    return font;
}

Painter::Picture Painter::ToPicture(SDL_Surface* surface) {
    if (!surface)
        throw std::runtime_error(SDL_GetError());
    const Picture picture{SDL_CreateTextureFromSurface(_renderer, surface), surface->w, surface->h};
    SDL_FreeSurface(surface);
    return picture;
}

void Painter::Put(const Picture& picture, Vector2 centre, Colour tint) {
    SDL_SetTextureColorMod(picture.Texture, Uint8(tint.Red), Uint8(tint.Green), Uint8(tint.Blue));
    SDL_SetTextureAlphaMod(picture.Texture, Uint8(tint.Alpha));
    const int left = int(std::lround(centre.X - picture.Width / 2.0f));
    const int top = int(std::lround(centre.Y - picture.Height / 2.0f));
    const SDL_Rect target{left, top, picture.Width, picture.Height};
    SDL_RenderCopy(_renderer, picture.Texture, nullptr, &target);
}

Painter::View Painter::GetView() const {
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(_renderer, &width, &height);
    return {{width / 2.0f, height / 2.0f}, height / _designHeight};
}

Vector2 Painter::ToScene(int x, int y) const {
    const View view = GetView();
    return {(x - view.Middle.X) / view.Scale, (view.Middle.Y - y) / view.Scale};
}

void Painter::Draw(SceneObject& root) {
    const View view = GetView();
    Layers layers;
    layers.Gather(root);
    for (int i = 0; i < layers.Count(); ++i) {
        const Widget* widget = layers.At(i).Shown;
        const Matrix& place = layers.At(i).Place;
        const Vector2 position = place.Origin * view.Scale;
        const Vector2 centre{view.Middle.X + position.X, view.Middle.Y - position.Y};
        const float scale = place.Yy * view.Scale;
        const Vector2 size = widget->Size * scale;

        const auto* sprite = dynamic_cast<const Sprite*>(widget);
        if (sprite && !sprite->Image.empty())
            Put(GetImage(sprite->Image, int(std::lround(size.X)), int(std::lround(size.Y))), centre,
                widget->Tint);
        const auto* button = dynamic_cast<const Button*>(widget);
        if (button && !button->Caption.empty())
            Put(GetText(button->Caption, int(28 * scale)), centre, {});
        const auto* label = dynamic_cast<const Label*>(widget);
        if (label && !label->Caption.empty())
            Put(GetText(label->Caption, int(label->FontSize * scale)), centre, widget->Tint);
    }
}

}  // namespace bingo
