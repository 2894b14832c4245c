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
    // Returns null unless the bytes are an intact PNG or JPEG.
    static std::shared_ptr<Image> FromFile(std::string_view bytes);

    Vector2 Size() const override { return {float(_piece.Width), float(_piece.Height)}; }
    Pixels Read() const;
    void Write(int x, int y, const Pixels& block);  // throws if the block goes beyond the picture

    const bingo::Piece& Piece() const { return _piece; }

  private:
    bingo::Piece _piece;
};

// An Image from a PNG, JPEG or SVG file of the game or a bundle, for code that reads pixels. To show a
// picture, use a Sprite, which is sharper.
//
//     texture.Picture = builtIn.Load<ImageAsset>("Textures/IMG_unknown_user_05")->Picture;
struct ImageAsset {
    ImageAsset(const std::string& file, std::string_view bytes);  // throws if it is damaged or too large
    std::shared_ptr<Image> Picture;
};

// An SVG that isn't rendered yet. The painter treats it as a sprite: sharp at any size, and a frame waits at
// most for a small sketch.
class SvgPicture final : public Picture {
  public:
    explicit SvgPicture(std::shared_ptr<const TextAsset> svg);
    Vector2 Size() const override { return _size; }  // 0 if the SVG states no size
    const std::shared_ptr<const TextAsset> Svg;

  private:
    Vector2 _size;
};

// A picture that is only shown. Unlike an ImageAsset, an SVG delays a frame at most for a small sketch.
struct PictureAsset {
    PictureAsset(const std::string& file, std::string_view bytes);  // throws if it is damaged or too large
    PicturePtr Picture;
};

}  // namespace bingo
