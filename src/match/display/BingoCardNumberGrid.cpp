#include "match/display/BingoCardNumberGrid.h"

#include <algorithm>

#include "app/BingoService.h"
#include "match/BingoGame.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(BingoSquarePopup, ValueLabel, Height, TimeTransition, Delay)
FIELDS(BingoCardNumberGrid, BASE(Widget))

void BingoSquarePopup::Show(int ballValue, Vector2 worldPosition) {
    ValueLabel->Caption = std::to_string(ballValue);
    const float highest = Canvas::Height / 2 - Height * Object().Parent()->ToWorld().Yy;
    Object().SetWorldPosition({worldPosition.X, std::min(worldPosition.Y, highest)});
    if (Object().IsSelfActive())
        return;
    Object().Scale = {0.001F, 0.001F};
    Object().SetActive(true);
    StartTween<TweenScale>(Object(), TimeTransition, {1, 1}, Easing::EaseOut, Delay);
}

void BingoCardNumberGrid::Init(BingoCard& card, BingoSquarePopup* magnifier) {
    _card = &card;
    _magnifier = magnifier;
}

void BingoCardNumberGrid::OnPress(bool isDown) {
    if (isDown) {
        _isPlayed = !IsAnotherCardHeld();
        OnDrag({});
    } else if (_isPlayed && _magnifier) {
        _magnifier->Hide();
    }
}

void BingoCardNumberGrid::OnDrag(Vector2) {
    if (!_magnifier || !_isPlayed)
        return;
    const BingoSquare* const square = FindTouched();
    if (square && _card->SelectionType == BingoCardSelection::Square &&
        !square->HasStatesAny(BingoSquareState::CombinedUndaubable))
        _magnifier->Show(square->GetValue(), PlaceOf(*square));
    else
        _magnifier->Hide();
}

void BingoCardNumberGrid::OnClick() {
    if (BingoSquare* const square = _isPlayed ? FindTouched() : nullptr)
        BingoService::Game->TapSquare(*square);
}

// A disabled grid isn't told when the finger is lifted.
void BingoCardNumberGrid::OnDisabled() {
    OnPress(false);
    _isPlayed = false;
}

bool BingoCardNumberGrid::IsAnotherCardHeld() const {
    Scene& scene = Object().Owner();
    return std::ranges::any_of(
        scene.Root.FindAllBelow<BingoCardNumberGrid>(), [&](const BingoCardNumberGrid* grid) {
            return grid != this && grid->_isPlayed && scene.Touch.FindOn(grid->Object());
        });
}

BingoSquare* BingoCardNumberGrid::FindTouched() const {
    const Finger* const finger = Object().Owner().Touch.Current();
    if (!_card || !finger)
        return nullptr;
    const Rect bounds = Bounds();
    const Vector2 point = Object().ToLocal(finger->Point);
    const int column = int(std::floor((point.X - bounds.X) / bounds.Width * BingoCard::NumberColumns));
    const int row =
        int(std::floor((bounds.Y + bounds.Height - point.Y) / bounds.Height * BingoCard::NumberRows));
    return BingoCard::IsValidCoordinates(column, row) ? &_card->GetSquare(column, row) : nullptr;
}

Vector2 BingoCardNumberGrid::PlaceOf(const BingoSquare& square) const {
    const Vector2 share{(float(square.GetColumn()) + 0.5F) / BingoCard::NumberColumns,
                        1 - (float(square.GetRow()) + 0.5F) / BingoCard::NumberRows};
    return Object().ToWorld().Apply(Bounds().At(share));
}

}  // namespace bingo
