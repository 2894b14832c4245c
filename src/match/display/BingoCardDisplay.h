#pragma once
#include "match/display/BingoCardNumberGrid.h"
#include "match/display/BingoSquareDisplay.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"

namespace bingo {

// Says what a call of bingo has won, for a while.
class BingoComboLabelEffect : public Component {
  public:
    void Show(const BingoCallReport& report);
    void Hide() { Object().SetActive(false); }

    Ref<Label> labelCombo, labelScore;
};

// Lights up and breathes when there is a bingo to call. While the player is to choose something on its card,
// it makes room for a hint.
class BingoButton : public Component {
  public:
    void SetReady(bool isReady);
    void SetChoosing(bool isChoosing);

    std::string ImageReady, ImageWaiting;
    Ref<SceneObject> Ready, Waiting;  // what is written on it
    Ref<SceneObject> Hint;            // beside it
};

// A card with its squares and its bingo button.
class BingoCardDisplay : public Component, public IBingoCardDisplay {
  public:
    void InitSquares();                                       // before anything is shown
    void Init(BingoCard& card, BingoSquarePopup* magnifier);  // for each match; else it is only looked at
    void SetNewestBall(int ballValue);                        // marks its square; 0: none
    void OnClickButton();

    SceneObject& GetSquare(int squareIndex) const { return _squares.at(squareIndex)->Object(); }
    BingoButton* GetButton() const;  // as the layout has it

    void UpdateArt(const BingoSquare& square) override;
    void UpdateSelection(const BingoCard& card) override;
    void ShowAnimation(const BingoSquare& square) override;
    void ShowBingoGood(const BingoCallReport& report, bool isUser) override;
    void ShowBingoBad() override;

    void OnFrame() override;

    List<std::string> Frames;  // by the number of the card
    Ref<Sprite> Frame;
    Ref<Grid> SquaresGrid;
    List<Ref<SceneObject>> RowsGridSprites, ColumnsGridSprites;  // shown while they may be chosen
    Ref<SceneObject> cardHighlight;
    Ref<BingoCardNumberGrid> NumberGrid;
    Ref<SceneObject> Buttons;  // the layout shows one of them
    Ref<BingoComboLabelEffect> BingoEffect;
    Ref<ClipPlayer> Moves;  // "Good" and "Bad"

  private:
    BingoCard* _card = nullptr;
    std::array<Ref<BingoSquareDisplay>, BingoCard::NumberSquares> _squares;
    Ref<BingoSquareDisplay> _newest;
};

}  // namespace bingo
