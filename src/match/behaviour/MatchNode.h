#pragma once
#include <ranges>

#include "app/BingoService.h"
#include "behaviour/BehaviourTree.h"
#include "match/BingoGame.h"

// Helpers for nodes that act on the match. Blackboards hold cards and squares as plain pointers, since they
// live as long as the game.
namespace bingo {

// A node that acts on the match and always completes.
struct MatchNode : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) final {
        Act(*BingoService::Game);
        return STATE_COMPLETE;
    }
    virtual void Act(BingoGame& game) = 0;
};

using SquareList = std::vector<BingoSquare*>;

// A node that filters squares: they need any of the included states and none of the excluded ones.
struct SquareFilterNode : BehaviourTreeNode {
    int BitmaskInclude = 0;
    int BitmaskExclude = 0;

    bool Passes(const BingoSquare& square) const {
        return square.HasStatesAny(BitmaskInclude) && !square.HasStatesAny(BitmaskExclude);
    }
    SquareList Filter(SquareList squares) const {
        std::erase_if(squares, [this](const BingoSquare* square) { return !Passes(*square); });
        return squares;
    }
};

BingoCard* FindCard(int cardIndex);  // null if the match has fewer
bool HasIcon(int iconIndex);         // of the power-play meter
BingoSquare& GetSquare(const CardSelection& selection);
const Selection& GetSelection(BingoCardSelection type);  // what the player selected of that type

// Return all squares, card by card, and on each card column by column.
SquareList GetSquares(BingoCard& card);
SquareList GetSquares(std::span<BingoCard> cards);

// Returns the squares among the items, in their order.
SquareList GetSquares(const BlackboardList& list);

// Returns the squares of an entry (a square or a list) without copying: trees may call it at every tick.
inline auto SquaresIn(const std::any& entry) {
    const auto* const list = std::any_cast<BlackboardList>(&entry);
    return (list ? std::span<const std::any>(**list) : std::span(&entry, 1)) |
           std::views::filter([](const std::any& item) { return item.type() == typeid(BingoSquare*); }) |
           std::views::transform([](const std::any& item) { return std::any_cast<BingoSquare*>(item); });
}

template <class T>
BlackboardList MakeList(const std::vector<T*>& items) {
    return std::make_shared<std::vector<std::any>>(items.begin(), items.end());
}

}  // namespace bingo
