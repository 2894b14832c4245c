#include "social/faces/TexturePacker.h"

#include <numeric>

#include "platform/widgets/Widgets.h"
#include "social/network/FriendPages.h"

namespace bingo {
namespace {

constexpr int AvatarAtlasSize = 1024;

bool HasSize(const Pixels* picture, int size) {
    return picture && picture->Width == size && picture->Height == size;
}

}  // namespace

TexturePacker::TexturePacker(Pixels defaultPicture, int spriteSize, int textureSize)
    : AtlasTexture(std::make_shared<Image>(textureSize, textureSize)),
      _spriteSize(spriteSize),
      _columnCount(textureSize / spriteSize),
      _default(HasSize(&defaultPicture, spriteSize) ? std::move(defaultPicture)
                                                    : Pixels(spriteSize, spriteSize)) {
    Reset();
}

// Paints a cell when it is assigned, not in advance: most are never used.
bool TexturePacker::AddSprite(const std::string& name, const Pixels* picture) {
    if (!HasSprite(name)) {
        if (_freeCells.empty())
            return false;
        _cells[name] = _freeCells.front();
        _freeCells.pop_front();
    } else if (!picture) {
        return true;
    }
    Paint(_cells[name], HasSize(picture, _spriteSize) ? *picture : _default);
    return true;
}

bool TexturePacker::RemoveSprite(const std::string& name) {
    const auto entry = _cells.extract(name);
    if (!entry)
        return false;
    _freeCells.push_back(entry.mapped());
    Paint(entry.mapped(), _default);
    return true;
}

// Shows a cell from the middle of its first pixel to the middle of its last. Otherwise an enlarged face would
// blend with its neighbours.
void TexturePacker::SetSprite(const std::string& name, Texture& widget) const {
    const auto cell = _cells.find(name);
    if (cell == _cells.end())
        return;
    const float side = AtlasTexture->Size().X;
    const auto start = [&](int index) { return (float(index * _spriteSize) + 0.5F) / side; };
    const float length = float(_spriteSize - 1) / side;
    widget.Picture = AtlasTexture;
    widget.Uv = {start(cell->second % _columnCount), start(cell->second / _columnCount), length, length};
}

void TexturePacker::Reset() {
    for (const auto& [name, cell] : std::exchange(_cells, {}))
        Paint(cell, _default);
    _freeCells.resize(std::size_t(_columnCount) * _columnCount);
    std::iota(_freeCells.begin(), _freeCells.end(), 0);
}

void TexturePacker::Paint(int cell, const Pixels& picture) {
    AtlasTexture->Write(cell % _columnCount * _spriteSize, cell / _columnCount * _spriteSize, picture);
}

void AvatarTexturePacker::Init(const Pixels& textureDefault, const Pixels& textureAnonymous) {
    if (_atlas)
        return;
    _default = textureDefault;
    _atlas.emplace(textureAnonymous, FaceSize, AvatarAtlasSize);
    Reset();
}

void AvatarTexturePacker::Add(const std::string& key, const Pixels* picture) {
    static const Pixels none;  // has the wrong size, so the default is painted
    if (_atlas && !key.empty())
        _atlas->AddSprite(key, picture ? picture : &none);
}

void AvatarTexturePacker::Remove(const std::string& key) {
    if (_atlas)
        _atlas->RemoveSprite(key);
}

void AvatarTexturePacker::Reset() {
    if (_atlas)
        _atlas->Reset();
    Add(DefaultKey, &_default);
    Add(AnonymousKey, nullptr);
}

bool AvatarTexturePacker::Set(const std::string& key, Texture& widget) {
    if (!_atlas || key.empty() || !_atlas->AddSprite(key, nullptr))
        return false;
    _atlas->SetSprite(key, widget);
    return true;
}

}  // namespace bingo
