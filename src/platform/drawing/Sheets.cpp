#include "platform/drawing/Sheets.h"

#include <algorithm>

namespace bingo {
namespace {

constexpr int SheetSide = 1024;
constexpr int LargestShared = SheetSide / 2;
constexpr int Gap = 1;  // the edges of neighbours must not mix

}  // namespace

Sheet::Sheet(int width, int height)
    : _content(width + 2 * Border, height + 2 * Border), _changed{0, 0, _content.Width, _content.Height} {}

void Sheet::Write(int x, int y, const Pixels& block) {
    Copy(block, _content, x, y);
    const SDL_Rect written{x, y, block.Width, block.Height};
    SDL_UnionRect(&_changed, &written, &_changed);
}

Piece Packer::Add(const Pixels& picture) {
    if (picture.Width > LargestShared || picture.Height > LargestShared) {
        const auto own = std::make_shared<Sheet>(picture.Width, picture.Height);
        own->Write(Sheet::Border, Sheet::Border, picture);
        return {own, Sheet::Border, Sheet::Border, picture.Width, picture.Height};
    }
    Shelf* shelf = FindShelf(picture.Width, picture.Height);
    if (!shelf) {
        _sheet = std::make_shared<Sheet>(SheetSide, SheetSide);
        _shelves.clear();
        shelf = FindShelf(picture.Width, picture.Height);
    }
    const Piece piece{_sheet, shelf->End, shelf->Y, picture.Width, picture.Height};
    _sheet->Write(piece.X, piece.Y, picture);
    shelf->End += picture.Width + Gap;
    return piece;
}

Packer::Shelf* Packer::FindShelf(int width, int height) {
    if (!_sheet)
        return nullptr;
    constexpr int End = Sheet::Border + SheetSide;
    for (Shelf& shelf : _shelves)
        if (height <= shelf.Height && height * 4 >= shelf.Height * 3 && shelf.End + width <= End)
            return &shelf;
    const int y = _shelves.empty() ? Sheet::Border : _shelves.back().Y + _shelves.back().Height + Gap;
    return y + height <= End ? &_shelves.emplace_back(y, height, Sheet::Border) : nullptr;
}

}  // namespace bingo
