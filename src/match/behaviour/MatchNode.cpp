#include "match/behaviour/MatchNode.h"

namespace bingo {

BingoCard* FindCard(int cardIndex) {
    const std::span<BingoCard> cards = BingoService::Game->Cards;
    return cardIndex >= 0 && cardIndex < std::ssize(cards) ? &cards[cardIndex] : nullptr;
}

BingoSquare& GetSquare(const CardSelection& selection) {
    return BingoService::Game->Cards[selection.CardId].Squares.at(selection.Index);
}

SquareList GetSquares(BingoCard& card) {
    return GetSquares(std::span(&card, 1));
}

SquareList GetSquares(std::span<BingoCard> cards) {
    SquareList squares;
    for (BingoCard& card : cards)
        for (BingoSquare& square : card.Squares)
            squares.push_back(&square);
    return squares;
}

SquareList GetSquares(const BlackboardList& list) {
    SquareList squares;
    if (list)
        for (const std::any& item : *list)
            if (auto* const* const square = std::any_cast<BingoSquare*>(&item))
                squares.push_back(*square);
    return squares;
}

std::optional<SquareList> GetSquares(const std::any& entry) {
    if (auto* const* const square = std::any_cast<BingoSquare*>(&entry))
        return SquareList{*square};
    if (const auto* const list = std::any_cast<BlackboardList>(&entry))
        return GetSquares(*list);
    return std::nullopt;
}

}  // namespace bingo
