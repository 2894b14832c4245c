#include "platform/drawing/Pixels.h"

#include <SDL_image.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <system_error>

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

// Returns width and height from the header of a PNG or JPEG, or 0 for both if it has none.
std::pair<std::int64_t, std::int64_t> Measure(std::string_view file) {
    const auto number = [file](std::size_t at, std::size_t length) {
        std::int64_t value = 0;
        for (const unsigned char byte : file.substr(std::min(at, file.size()), length))
            value = value << 8 | byte;
        return value;
    };
    if (file.starts_with("\x89PNG") && file.size() >= 24 && file.substr(12, 4) == "IHDR")
        return {number(16, 4), number(20, 4)};
    if (!file.starts_with("\xFF\xD8"))
        return {};

    // A JPEG is a list of segments, each with a marker and a length. The frame's segment has the size.
    for (std::size_t at = 2; number(at, 1) == 0xFF; at += 2 + std::size_t(number(at + 2, 2))) {
        const std::int64_t marker = number(at + 1, 1);
        if (marker >= 0xC0 && marker <= 0xC2)
            return {number(at + 7, 2), number(at + 5, 2)};
        const bool isTable = marker == 0xC4 || marker == 0xDB || marker == 0xDD;
        if (!isTable && (marker < 0xE0 || marker == 0xFF))
            break;
    }
    return {};
}

}  // namespace

void Copy(const Pixels& from, Pixels& to, int x, int y) {
    for (int row = 0; row < from.Height; ++row)
        std::copy_n(from.At(0, row), from.Width, to.At(x, y + row));
}

Pixels Scale(const Pixels& picture, int width, int height) {
    if (width == picture.Width && height == picture.Height)
        return picture;

    // Returns the half-open range of original columns or rows that one of the result covers.
    const auto covered = [](std::int64_t index, int from, int to) {
        return std::pair(int(index * from / to), int(((index + 1) * from + to - 1) / to));
    };
    Pixels scaled(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const auto [left, right] = covered(x, picture.Width, width);
            const auto [top, bottom] = covered(y, picture.Height, height);
            for (const int channel : {0, 8, 16, 24}) {
                std::int64_t sum = 0;
                for (int row = top; row < bottom; ++row)
                    for (int column = left; column < right; ++column)
                        sum += *picture.At(column, row) >> channel & 0xFF;
                *scaled.At(x, y) |= std::uint32_t(sum / (right - left) / (bottom - top)) << channel;
            }
        }
    return scaled;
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

std::optional<Pixels> ReadPicture(std::string_view file, int width, int height) {
    return Measure(file) == std::pair<std::int64_t, std::int64_t>(width, height) ? ReadPicture(file)
                                                                                 : std::nullopt;
}

std::optional<Pixels> ReadPictureUpTo(std::string_view file, int maxSide) {
    const auto [width, height] = Measure(file);
    return std::min(width, height) > 0 && std::max(width, height) <= maxSide ? ReadPicture(file)
                                                                             : std::nullopt;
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
    // Encode to memory, since the encoder doesn't notice a full disk. The PNG has three bytes per pixel.
    std::string png(picture.Data.size() * 4 + 4096, '\0');
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> memory(
        SDL_RWFromMem(png.data(), int(png.size())), SDL_RWclose);
    if (!surface || IMG_SavePNG_RW(surface.get(), memory.get(), false) != 0)
        throw std::runtime_error(file.string() + " can't be made: " + SDL_GetError());
    if (!std::ofstream(file, std::ios::binary).write(png.data(), SDL_RWtell(memory.get())).flush())
        throw std::system_error(errno, std::generic_category(), file.string() + " can't be written");
}

}  // namespace bingo
