#pragma once
#include "match/BingoSquare.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// The stamp on a daubed square, or on an icon that flies there.
class BingoSquareDaub : public Component {
  public:
    void SetDaub(bool isCorrect);        // a wrong daub has no paw
    void SetDaubBingo(int comboCount);   // in the colours for a combo of this length
    void ShowBingo(float delaySeconds);  // turns gold for a moment
    void Fall();

    Ref<Sprite> ImageStarBackground;   // the ink
    Ref<Sprite> ImageStar;             // the paw in the ink
    std::string ImageInk, ImageStamp;  // ImageStamp has both ink and paw
    Colour ColourWrong, ColourWon;

  private:
    void SetInk(Colour ink, bool hasStar);
    Colour _ink;
};

// Displays one square, from its states.
class BingoSquareDisplay : public Component {
  public:
    void UpdateArt(const BingoSquare& square);
    void SetNewest(bool isNewest);       // marks it as the number of the newest ball
    void ShowAnimation();                // pops up, as something has landed on it
    void ShowBingo(float delaySeconds);  // for a square of a bingo that was just won

    std::string ImageStandard, ImagePattern, ImageFree, ImageNewest;
    Ref<Sprite> Blocker, Bonus, Highlight;
    Ref<bingo::Label> Label;
    Ref<BingoSquareDaub> Daub;
    Vector2 LabelBesideBonus;  // place of the number beside a bonus
    float LabelScaleBesideBonus = 1;

  private:
    void UpdateLabel(const BingoSquare& square);
    void UpdateDaub(const BingoSquare& square);
    void UpdateBackground();

    int _states = 0;
    bool _isFree = false;  // free from the start: a star replaces the number
    bool _isNewest = false;
};

}  // namespace bingo
