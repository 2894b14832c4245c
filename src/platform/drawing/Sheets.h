#pragma once
#include <SDL_render.h>

#include <memory>

#include "platform/drawing/Pixels.h"

namespace bingo {

// Pixels to draw from, with a transparent border. A graphics card gets them once, and then only changes.
class Sheet {
  public:
    static constexpr int Border = 2;  // as far as a graphics card reads beyond edges that it smooths
    static constexpr int MaxSide = 4096 - 2 * Border;  // of a picture: some graphics cards take no more

    Sheet(int width, int height);
    const Pixels& Content() const { return _content; }  // including the border
    void Write(int x, int y, const Pixels& block);

  private:
    friend class CardRenderer;
    Pixels _content;
    SDL_Rect _changed;  // since the last upload to the graphics card
    std::shared_ptr<SDL_Texture> _texture;
};

// A picture on a sheet.
struct Piece {
    std::shared_ptr<bingo::Sheet> Sheet;
    int X = 0, Y = 0, Width = 0, Height = 0;

    static Piece Alone(const Pixels& picture);  // on a sheet of its own
    Pixels Read() const;
};

// The shared sheets of small pictures: a graphics card draws successive pictures from one sheet in a single
// call. A full sheet lives as long as any of its pieces.
class Packer {
  public:
    Piece Add(const Pixels& picture);
    Piece Add(const Piece& piece) { return IsShared(piece) ? Add(piece.Read()) : piece; }
    static bool IsShared(const Piece& piece);  // large ones have sheets of their own

    // Returns the oldest shared sheet if there are more than `most`, otherwise null. The sheet stays in
    // memory until the owners of its pieces drop them or Add them again.
    std::shared_ptr<Sheet> TakeSurplus(std::size_t most);

  private:
    // A row of pictures of similar height.
    struct Shelf {
        int Y, Height;
        int End;  // x of the next picture
    };
    Shelf* FindShelf(int width, int height);

    std::vector<std::weak_ptr<Sheet>> _full;  // oldest first
    std::shared_ptr<Sheet> _sheet;
    std::vector<Shelf> _shelves;
};

}  // namespace bingo
