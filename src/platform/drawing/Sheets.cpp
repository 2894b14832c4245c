#include "platform/drawing/Sheets.h"

#include <algorithm>
#include <utility>

namespace bingo {
namespace {

constexpr int SheetSide = 512;  // no larger, since a frame has to clear each new one
constexpr int MaxSharedSide = SheetSide / 3;
constexpr int Gap = Sheet::Border;  // between neighbours

}  // namespace

Sheet::Sheet(int width, int height)
    : _content(width + 2 * Border, height + 2 * Border), _changed{0, 0, _content.Width, _content.Height} {}

void Sheet::Write(int x, int y, const Pixels& block) {
    Copy(block, _content, x, y);
    const SDL_Rect written{x, y, block.Width, block.Height};
    SDL_UnionRect(&_changed, &written, &_changed);
}

Piece Piece::Alone(const Pixels& picture) {
    const auto own = std::make_shared<bingo::Sheet>(picture.Width, picture.Height);
    own->Write(Sheet::Border, Sheet::Border, picture);
    return {own, Sheet::Border, Sheet::Border, picture.Width, picture.Height};
}

Pixels Piece::Read() const {
    Pixels pixels(Width, Height);
    for (int row = 0; row < Height; ++row)
        std::copy_n(Sheet->Content().At(X, Y + row), Width, pixels.At(0, row));
    return pixels;
}

bool Packer::IsShared(const Piece& piece) {
    return piece.Width <= MaxSharedSide && piece.Height <= MaxSharedSide;
}

std::shared_ptr<Sheet> Packer::TakeSurplus(std::size_t most) {
    std::erase_if(_full, [](const auto& sheet) { return sheet.expired(); });
    if (_full.empty() || _full.size() < most)
        return nullptr;
    const std::shared_ptr<Sheet> oldest = _full.front().lock();
    _full.erase(_full.begin());
    return oldest;
}

Piece Packer::Add(const Pixels& picture) {
    if (!IsShared({.Width = picture.Width, .Height = picture.Height}))
        return Piece::Alone(picture);
    Shelf* shelf = FindShelf(picture.Width, picture.Height);
    if (!shelf) {
        _full.push_back(std::exchange(_sheet, std::make_shared<Sheet>(SheetSide, SheetSide)));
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
