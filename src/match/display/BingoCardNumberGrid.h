#pragma once
#include "match/BingoCard.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// The number under the finger, larger, and where the finger doesn't hide it.
class BingoSquarePopup : public Component {
  public:
    void Show(int ballValue, Vector2 worldPosition);
    void Hide() { Object().SetActive(false); }

    Ref<Label> ValueLabel;
    float Height = 0;  // above its place: it stays within the screen
    float TimeTransition = 0.25F;
    float Delay = 0.1F;  // a quick tap needs no help
};

// Takes the taps on the squares of a card, over which it lies. A square is tapped when the finger leaves it;
// to slide off the card takes the tap back. One finger plays at a time: while it is down, another one on
// a second card counts for nothing.
class BingoCardNumberGrid : public Widget {
  public:
    BingoCardNumberGrid() { IsTouchable = true; }
    void Init(BingoCard& card, BingoSquarePopup* magnifier);

    void OnPress(bool isDown) override;
    void OnDrag(Vector2 distance) override;
    void OnClick() override;
    void OnDisabled() override;

  private:
    bool IsAnotherCardHeld() const;
    BingoSquare* FindTouched() const;  // none beyond the squares
    Vector2 PlaceOf(const BingoSquare& square) const;

    bool _isPlayed = false;  // the last finger on it was the only one on any card
    BingoCard* _card = nullptr;
    Ref<BingoSquarePopup> _magnifier;
};

}  // namespace bingo
