#pragma once
#include "platform/drawing/Canvas.h"
#include "platform/drawing/Sheets.h"
#include "platform/system/Resources.h"

namespace bingo {

// A picture whose pixels can be read and changed, such as a download or a sheet of many pictures. Positions
// are counted from the lower left, as in the Uv of a Texture.
class Image final : public Picture {
  public:
    Image(int width, int height);
    explicit Image(const Pixels& pixels);
    explicit Image(bingo::Piece piece) : _piece(std::move(piece)) {}  // made by a Packer
    // Returns null if the bytes can't be read as a PNG or JPEG.
    static std::shared_ptr<Image> FromFile(std::string_view bytes);

    Vector2 Size() const override { return {float(_piece.Width), float(_piece.Height)}; }
    Pixels Read() const;
    void Write(int x, int y, const Pixels& block);  // throws if the block goes beyond the picture

    const bingo::Piece& Piece() const { return _piece; }

  private:
    bingo::Piece _piece;
};

// An Image from a PNG, JPEG or SVG file, rendered completely while it loads. Use it to read pixels, or for a
// picture that must be complete when it appears, such as a background. Otherwise an SVG is sharper
// in a Sprite or a PictureAsset.
//
//     const Pixels face = builtIn.Load<ImageAsset>("Textures/IMG_unknown_user_05")->Picture->Read();
struct ImageAsset {
    // Throws if the file can't be read as a picture, or is a PNG or JPEG that is too large.
    ImageAsset(const std::string& file, std::string_view bytes);
    std::shared_ptr<Image> Picture;
};

// An SVG that isn't rendered yet. The painter treats it as a sprite: sharp at any size, and rendered in the
// background. Until then, a small sketch is stretched.
class SvgPicture final : public Picture {
  public:
    explicit SvgPicture(std::shared_ptr<const TextAsset> svg);
    Vector2 Size() const override { return _size; }  // 0 if the SVG states no size
    const std::shared_ptr<const TextAsset> Svg;

  private:
    Vector2 _size;
};

// A picture that is only shown. Unlike in an ImageAsset, an SVG is rendered in the background once it is
// shown; meanwhile, a small sketch is stretched.
struct PictureAsset {
    // Throws like ImageAsset, but a damaged SVG may load, and then show nothing.
    PictureAsset(const std::string& file, std::string_view bytes);
    PicturePtr Picture;
};

}  // namespace bingo
