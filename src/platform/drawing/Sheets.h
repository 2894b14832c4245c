#pragma once
#include <SDL_render.h>

#include <memory>

#include "platform/drawing/Pixels.h"

namespace bingo {

// Pixels to draw from, with a clear border round them. A graphics card gets them once, and again what has
// changed.
class Sheet {
  public:
    static constexpr int Border = 2;                       // as far as smooth edges reach
    static constexpr int LargestSide = 4096 - 2 * Border;  // of a picture: some cards take no more

    Sheet(int width, int height);
    const Pixels& Content() const { return _content; }  // with the border
    void Write(int x, int y, const Pixels& block);

  private:
    friend class CardRenderer;
    Pixels _content;
    SDL_Rect _changed;  // since it was sent to the card
    std::shared_ptr<SDL_Texture> _texture;
};

// A picture on a sheet.
struct Piece {
    std::shared_ptr<bingo::Sheet> Sheet;
    int X = 0, Y = 0, Width = 0, Height = 0;

    static Piece Alone(const Pixels& picture);  // on a sheet of its own
    Pixels Read() const;
};

// Packs small pictures on shared sheets, since a card draws at once what lies on one. A sheet lives as long
// as one of its pieces.
class Packer {
  public:
    Piece Add(const Pixels& picture);
    Piece Add(const Piece& piece) { return IsShared(piece) ? Add(piece.Read()) : piece; }
    static bool IsShared(const Piece& piece);  // a large one has a sheet of its own

    // The oldest shared sheet, while there are more than so many. A single piece would keep it alive, so
    // whoever has one there drops it or adds it again.
    std::shared_ptr<Sheet> TakeSurplus(std::size_t most);

  private:
    // A row of pictures that are about as high as it.
    struct Shelf {
        int Y, Height;
        int End;  // of what is on it
    };
    Shelf* FindShelf(int width, int height);

    std::vector<std::weak_ptr<Sheet>> _full;  // the oldest first
    std::shared_ptr<Sheet> _sheet;
    std::vector<Shelf> _shelves;
};

}  // namespace bingo
