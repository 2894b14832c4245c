#pragma once
#include "match/BingoCard.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// Magnifies the number under the finger, where the finger doesn't hide it.
class BingoSquarePopup : public Component {
  public:
    void Show(int ballValue, Vector2 worldPosition);
    void Hide() { Object().SetActive(false); }

    Ref<Label> ValueLabel;
    float Height = 0;  // space needed above its position, to stay on the screen
    float TimeTransition = 0.25F;
    float Delay = 0.1F;  // a quick tap needs no help
};

// Handles taps on the squares of a card, which it covers. A tap counts for the square where the finger is
// lifted; sliding off the card cancels it. While a finger plays on one card, fingers on other cards are
// ignored.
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
    BingoSquare* FindTouched() const;  // null outside the squares
    Vector2 PlaceOf(const BingoSquare& square) const;

    bool _isPlayed = false;  // the latest finger on this card came down while no other card was played
    BingoCard* _card = nullptr;
    Ref<BingoSquarePopup> _magnifier;
};

}  // namespace bingo
