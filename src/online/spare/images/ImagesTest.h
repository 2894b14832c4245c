#pragma once
#include <fmt/format.h>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "online/spare/images/ImageCache.h"
#include "platform/drawing/Image.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

constexpr std::uint32_t Grey = 0xFF808080, Red = 0xFFFF0000, Blue = 0xFF0000FF;

// Returns the PNG file of a picture in one colour.
inline std::string PngOf(std::uint32_t colour, int width = 8, int height = 8) {
    Pixels pixels(width, height);
    std::ranges::fill(pixels.Data, colour);
    const ThrowAwayFolder folder;
    WritePng(folder / "picture.png", pixels);
    return ReadFile(folder / "picture.png").value();
}

inline Pixels ShownIn(const Texture& texture) {
    return dynamic_cast<const Image&>(*texture.Picture).Read();
}

inline std::uint32_t ColourOf(const ImageEntryPtr& entry) {
    Texture texture;
    entry->atlasBuilder->SetUITextureById(entry->imageDto.name, texture);
    return ShownIn(texture).Data.front();
}

}  // namespace bingo
