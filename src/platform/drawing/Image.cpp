#include "platform/drawing/Image.h"

#include <stdexcept>

namespace bingo {

Image::Image(int width, int height)
    : _piece{std::make_shared<Sheet>(width, height), Sheet::Border, Sheet::Border, width, height} {}

Image::Image(const Pixels& pixels) : Image(pixels.Width, pixels.Height) {
    Write(0, 0, pixels);
}

std::shared_ptr<Image> Image::FromFile(std::string_view bytes) {
    const std::optional<Pixels> pixels = ReadPicture(bytes);
    return pixels ? std::make_shared<Image>(*pixels) : nullptr;
}

Pixels Image::Read() const {
    return _piece.Read();
}

void Image::Write(int x, int y, const Pixels& block) {
    if (x < 0 || y < 0 || x + block.Width > _piece.Width || y + block.Height > _piece.Height)
        throw std::out_of_range("The block does not fit into the picture");
    _piece.Sheet->Write(_piece.X + x, _piece.Y + _piece.Height - y - block.Height, block);
}

ImageAsset::ImageAsset(const std::string& file, std::string_view bytes) {
    constexpr int Natural = 0;
    const std::optional<Pixels> pixels =
        file.ends_with(".svg") ? DrawSvg(bytes, Natural, Natural) : ReadPicture(bytes);
    if (!pixels)
        throw std::runtime_error(file + " is no picture, or damaged");
    Picture = std::make_shared<Image>(*pixels);
}

}  // namespace bingo
