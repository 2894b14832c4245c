#pragma once
#include <vector>

namespace bingo {

// A card that the player selected, or one of its squares, rows or columns.
struct CardSelection {
    int CardId = 0;
    int Index = 0;
};

// The player's selections of one type, from the latest frame that had any.
class Selection {
  public:
    explicit Selection(std::size_t size) : _size(size) { _items.reserve(size); }

    // Returns whether the selections were made in the given frame or later.
    bool IsFreshTo(int frame) const { return _frame >= frame; }
    const std::vector<CardSelection>& Items() const { return _items; }

    void Select(CardSelection item, int frame) {
        if (frame > _frame)
            _items.clear();
        _frame = frame;
        if (_items.size() < _size)
            _items.push_back(item);
    }
    void Reset() {
        _frame = -1;
        _items.clear();
    }

  private:
    std::size_t _size;  // per frame; further selections are dropped
    int _frame = -1;
    std::vector<CardSelection> _items;
};

// The player's input, for tree nodes that wait for it. Such a node has a frame of its own, FrameInvalid at
// first:
//
//     input.InitFrame(_frame);                // the wait begins with the first tick
//     if (!input.Squares.IsFreshTo(_frame))
//         return STATE_RUNNING;
//     input.ResetFrame(_frame);               // the wait is over
class BingoGameInput {
  public:
    static constexpr int FrameInvalid = -1;

    Selection Cards{4};
    Selection Squares{100};
    Selection Rows{20};
    Selection Columns{20};
    Selection CorrectDaubs{100};  // daubs that count, even free ones, and hits on blockers

    int Frame = 0;  // advances at the end of each tick, so the next tick sees all taps since then
    void Step() { ++Frame; }
    void InitFrame(int& frame) const {
        if (frame == FrameInvalid)
            frame = Frame;
    }
    static void ResetFrame(int& frame) { frame = FrameInvalid; }

    void SelectCard(int cardId) { Cards.Select({cardId}, Frame); }
    void SelectSquare(int cardId, int squareIndex) { Squares.Select({cardId, squareIndex}, Frame); }
    void SelectRow(int cardId, int row) { Rows.Select({cardId, row}, Frame); }
    void SelectColumn(int cardId, int column) { Columns.Select({cardId, column}, Frame); }
    void DaubSquare(int cardId, int squareIndex) { CorrectDaubs.Select({cardId, squareIndex}, Frame); }

    void Reset() {
        Frame = 0;
        for (Selection* selection : {&Cards, &Squares, &Rows, &Columns, &CorrectDaubs})
            selection->Reset();
    }
};

}  // namespace bingo
