#include "match/behaviour/MatchNode.h"

namespace bingo {

BingoCard* FindCard(int cardIndex) {
    const std::span<BingoCard> cards = BingoService::Game->Cards;
    return cardIndex >= 0 && cardIndex < std::ssize(cards) ? &cards[cardIndex] : nullptr;
}

bool HasIcon(int iconIndex) {
    return iconIndex >= 0 && iconIndex < std::ssize(BingoService::Game->PowerPlayMeter.Icons());
}

BingoSquare& GetSquare(const CardSelection& selection) {
    return BingoService::Game->Cards[selection.CardId].Squares.at(selection.Index);
}

const Selection& GetSelection(BingoCardSelection type) {
    const BingoGameInput& input = BingoService::Game->BingoGameInput;
    return type == BingoCardSelection::Square   ? input.Squares
           : type == BingoCardSelection::Row    ? input.Rows
           : type == BingoCardSelection::Column ? input.Columns
                                                : input.Cards;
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

}  // namespace bingo
