#pragma once
#include "platform/drawing/Canvas.h"
#include "platform/drawing/Sheets.h"
#include "platform/system/Resources.h"

namespace bingo {

// A picture whose pixels can be read and changed: one that was downloaded, or a sheet with places for many.
// Places are counted from the lower left, as those of a Texture's Uv.
class Image final : public Picture {
  public:
    Image(int width, int height);
    explicit Image(const Pixels& pixels);
    explicit Image(bingo::Piece piece) : _piece(std::move(piece)) {}  // of a Packer
    static std::shared_ptr<Image> FromFile(std::string_view bytes);   // none unless it is a sound PNG or JPEG

    Vector2 Size() const override { return {float(_piece.Width), float(_piece.Height)}; }
    Pixels Read() const;
    void Write(int x, int y, const Pixels& block);  // throws when it has no room there

    const bingo::Piece& Piece() const { return _piece; }

  private:
    bingo::Piece _piece;
};

// One that ships with the game or in a bundle, drawn as PNG, JPEG or SVG. Code that reads pixels asks for it;
// a Sprite is sharper.
//
//     texture.Picture = builtIn.Load<ImageAsset>("Textures/IMG_unknown_user_05")->Picture;
struct ImageAsset {
    ImageAsset(const std::string& file, std::string_view bytes);  // throws when it is damaged
    std::shared_ptr<Image> Picture;
};

// One that is not drawn yet. The painter treats it as a sprite: it is sharp in any size, and no frame waits.
class SvgPicture final : public Picture {
  public:
    explicit SvgPicture(std::shared_ptr<const TextAsset> svg);
    Vector2 Size() const override { return _size; }  // 0 when it is damaged
    const std::shared_ptr<const TextAsset> Svg;

  private:
    Vector2 _size;
};

// In place of an ImageAsset, for a picture that is only shown, and first needed while the player looks on.
struct PictureAsset {
    PictureAsset(const std::string& file, std::string_view bytes);  // throws when it is damaged
    PicturePtr Picture;
};

}  // namespace bingo
