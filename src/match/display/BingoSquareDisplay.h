#pragma once
#include "match/BingoSquare.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// The stamp on a daubed square, or on its way there.
class BingoSquareDaub : public Component {
  public:
    void SetDaub(bool isCorrect);        // a wrong one is bare ink
    void SetDaubBingo(int comboCount);   // the longer the combo, the warmer its ink
    void ShowBingo(float delaySeconds);  // it turns gold for a moment
    void Fall();

    Ref<Sprite> ImageStarBackground;   // the ink
    Ref<Sprite> ImageStar;             // what it leaves out
    std::string ImageInk, ImageStamp;  // the second one has both
    Colour ColourWrong, ColourWon;

  private:
    void SetInk(Colour ink, bool hasStar);
    Colour _ink;
};

// One square, as its states say.
class BingoSquareDisplay : public Component {
  public:
    void UpdateArt(const BingoSquare& square);
    void SetNewest(bool isNewest);       // whether the newest ball has its number
    void ShowAnimation();                // something has landed on it
    void ShowBingo(float delaySeconds);  // it belongs to one that was just won

    std::string ImageStandard, ImagePattern, ImageFree, ImageNewest;
    Ref<Sprite> Blocker, Bonus, Highlight;
    Ref<bingo::Label> Label;
    Ref<BingoSquareDaub> Daub;
    Vector2 LabelBesideBonus;  // the number makes room for it
    float LabelScaleBesideBonus = 1;

  private:
    void UpdateLabel(const BingoSquare& square);
    void UpdateDaub(const BingoSquare& square);
    void UpdateBackground();

    int _states = 0;
    bool _isFree = false;  // from the start: it has a star in place of a number
    bool _isNewest = false;
};

}  // namespace bingo
