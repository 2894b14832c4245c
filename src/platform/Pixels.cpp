#include "platform/Pixels.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace bingo {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

std::optional<Pixels> ToPixels(SDL_Surface* loaded) {
    if (!loaded)
        return std::nullopt;
    const Surface original(loaded, SDL_FreeSurface);
    const Surface surface(SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_ARGB8888, 0), SDL_FreeSurface);
    if (!surface)
        return std::nullopt;
    Pixels pixels(surface->w, surface->h);
    SDL_PremultiplyAlpha(surface->w, surface->h, SDL_PIXELFORMAT_ARGB8888, surface->pixels, surface->pitch,
                         SDL_PIXELFORMAT_ARGB8888, pixels.Data.data(), pixels.Width * 4);
    return pixels;
}

}  // namespace

void Copy(const Pixels& from, Pixels& to, int x, int y) {
    for (int row = 0; row < from.Height; ++row)
        std::copy_n(from.At(0, row), from.Width, to.At(x, y + row));
}

std::optional<Pixels> ReadPicture(std::string_view file) {
    SDL_RWops* const stream = SDL_RWFromConstMem(file.data(), int(file.size()));
    if (!stream)
        return std::nullopt;  // it is empty
    SDL_Surface* surface = nullptr;
    if (IMG_isPNG(stream))
        surface = IMG_LoadPNG_RW(stream);
    else if (IMG_isJPG(stream))
        surface = IMG_LoadJPG_RW(stream);
    SDL_RWclose(stream);
    return ToPixels(surface);
}

std::optional<Pixels> DrawSvg(std::string_view file, int width, int height) {
    SDL_RWops* const stream = SDL_RWFromConstMem(file.data(), int(file.size()));
    if (!stream)
        return std::nullopt;
    SDL_Surface* const surface = IMG_LoadSizedSVG_RW(stream, width, height);
    SDL_RWclose(stream);
    return ToPixels(surface);
}

void WritePng(const std::filesystem::path& file, const Pixels& picture) {
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(picture.Data.data()), picture.Width,
                                           picture.Height, 32, picture.Width * 4, SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0)
        throw std::runtime_error(file.string() + " can't be written: " + SDL_GetError());
}

}  // namespace bingo
