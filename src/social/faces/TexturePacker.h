#pragma once
#include <deque>
#include <map>

#include "platform/drawing/Image.h"

namespace bingo {

class Texture;

// An atlas: one square picture with cells for many small ones. Cells are numbered row by row.
class TexturePacker {
  public:
    TexturePacker(Pixels defaultPicture, int spriteSize, int textureSize);

    // Returns false if a new name finds no free cell. A null picture only reserves a cell, which shows the
    // default. A picture of the wrong size also shows the default.
    bool AddSprite(const std::string& name, const Pixels* picture);
    bool RemoveSprite(const std::string& name);  // its cell is the last to be reused
    bool HasSprite(const std::string& name) const { return _cells.contains(name); }
    void SetSprite(const std::string& name, Texture& widget) const;  // ignores unknown names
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

// An atlas for 254 faces, besides the default and the anonymous one. Does nothing before Init.
class AvatarTexturePacker {
  public:
    static constexpr auto DefaultKey = "Default", AnonymousKey = "Anonymous";

    void Init(const Pixels& textureDefault, const Pixels& textureAnonymous);  // a second call does nothing

    void Add(const std::string& key, const Pixels* picture);  // anonymous if null or of the wrong size
    void Remove(const std::string& key);
    bool Has(const std::string& key) const { return _atlas && _atlas->HasSprite(key); }
    void Reset();

    bool Set(const std::string& key, Texture& widget);  // if false, the widget is unchanged
    void SetDefault(Texture& widget) { Set(DefaultKey, widget); }
    void SetAnonymous(Texture& widget) { Set(AnonymousKey, widget); }

  private:
    std::optional<TexturePacker> _atlas;
    Pixels _default;
};

}  // namespace bingo
