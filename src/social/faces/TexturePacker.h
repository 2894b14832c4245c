#pragma once
#include <deque>
#include <map>

#include "platform/drawing/Image.h"

namespace bingo {

class Texture;

// One square picture with cells for many small ones, so that all their widgets are drawn together. Cells are
// counted row by row.
class TexturePacker {
  public:
    TexturePacker(Pixels defaultPicture, int spriteSize, int textureSize);

    // False when no cell is left. Without a picture it only reserves one, which shows the default; so does a
    // picture of another size.
    bool AddSprite(const std::string& name, const Pixels* picture);
    bool RemoveSprite(const std::string& name);  // its cell is the last to be handed out again
    bool HasSprite(const std::string& name) const { return _cells.contains(name); }
    void SetSprite(const std::string& name, Texture& widget) const;  // nothing for an unknown name
    void Reset();

    const std::shared_ptr<Image> AtlasTexture;

  private:
    void Paint(int cell, const Pixels& picture);

    const int _spriteSize;
    const int _columnCount;
    Pixels _default;
    std::map<std::string, int> _cells;
    std::deque<int> _freeCells;
};

// The same for faces: 254 of them, beside two that are always there. It does nothing before Init.
class AvatarTexturePacker {
  public:
    static constexpr auto DefaultKey = "Default", AnonymousKey = "Anonymous";

    void Init(const Pixels& textureDefault, const Pixels& textureAnonymous);  // only once

    void Add(const std::string& key, const Pixels* picture);  // none, or of another size: anonymous
    void Remove(const std::string& key);
    bool Has(const std::string& key) const { return _atlas && _atlas->HasSprite(key); }
    void Reset();

    bool Set(const std::string& key, Texture& widget);  // false leaves the widget as it was
    void SetDefault(Texture& widget) { Set(DefaultKey, widget); }
    void SetAnonymous(Texture& widget) { Set(AnonymousKey, widget); }

  private:
    std::optional<TexturePacker> _atlas;
    Pixels _default;
};

}  // namespace bingo
