#pragma once
#include "match/display/BingoCardNumberGrid.h"
#include "match/display/BingoSquareDisplay.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"

namespace bingo {

// Shows for a few seconds what a call of bingo has won.
class BingoComboLabelEffect : public Component {
  public:
    void Show(const BingoCallReport& report);
    void Hide() { Object().SetActive(false); }

    Ref<Label> labelCombo, labelScore;
};

// The bingo button. It lights up and pulsates when there is a bingo to call. While the player has to select
// something on the card, a hint replaces it.
class BingoButton : public Component {
  public:
    void SetReady(bool isReady);
    void SetChoosing(bool isChoosing);

    std::string ImageReady, ImageWaiting;
    Ref<SceneObject> Ready, Waiting;  // its captions
    Ref<SceneObject> Hint;            // shown in place of the button
};

// A card with its squares and its bingo button.
class BingoCardDisplay : public Component, public IBingoCardDisplay {
  public:
    void InitSquares();                                       // once, before anything is shown
    void Init(BingoCard& card, BingoSquarePopup* magnifier);  // for each match, on cards that can be played
    void SetNewestBall(int ballValue);                        // marks the square of that number; 0: none
    void OnClickButton();

    SceneObject& GetSquare(int squareIndex) const { return _squares.at(squareIndex)->Object(); }
    BingoButton* GetButton() const;  // the one that the layout shows

    void UpdateArt(const BingoSquare& square) override;
    void UpdateSelection(const BingoCard& card) override;
    void ShowAnimation(const BingoSquare& square) override;
    void ShowBingoGood(const BingoCallReport& report, bool isUser) override;
    void ShowBingoBad() override;

    void OnFrame() override;

    List<std::string> Frames;  // by BingoCard::Id
    Ref<Sprite> Frame;
    Ref<Grid> SquaresGrid;
    List<Ref<SceneObject>> RowsGridSprites, ColumnsGridSprites;  // shown while selectable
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
