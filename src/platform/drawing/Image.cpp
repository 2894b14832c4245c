#include "platform/drawing/Image.h"

#include <pugixml.hpp>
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
        file.ends_with(".svg") ? DrawSvg(bytes, Natural, Natural) : ReadPictureUpTo(bytes, Sheet::MaxSide);
    if (!pixels)
        throw std::runtime_error(file + " is damaged, too large, or not a picture");
    Picture = std::make_shared<Image>(*pixels);
}

SvgPicture::SvgPicture(std::shared_ptr<const TextAsset> svg) : Svg(std::move(svg)) {
    pugi::xml_document document;
    document.load_buffer(Svg->Bytes.data(), Svg->Bytes.size());
    const pugi::xml_node root = document.document_element();
    const Vector2 size{root.attribute("width").as_float(), root.attribute("height").as_float()};
    if (size.X > 0 && size.Y > 0)
        _size = size;
}

PictureAsset::PictureAsset(const std::string& file, std::string_view bytes) {
    if (file.ends_with(".svg"))
        Picture = std::make_shared<SvgPicture>(std::make_shared<TextAsset>(file, bytes));
    if (!Picture || Picture->Size() == Vector2())
        Picture = ImageAsset(file, bytes).Picture;
}

}  // namespace bingo
