#pragma once
#include "match/display/BingoSquareDisplay.h"

namespace bingo {

// Gives its object back to the pool when it has been shown for so long.
class PooledEffect : public Component {
  public:
    float Duration = 2;  // seconds

    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void Return();
};

// Is heard as long as its object is shown.
class SoundWhileShown : public Component {
  public:
    std::string SoundId;

    void OnEnabled() override;
    void OnDisabled() override;
};

// Something that flies over the match: a bonus, a stamp or a ball.
class FlipperFlycon : public Component {
  public:
    void ShowBonus(std::string_view sprite);
    void ShowDaub();
    void ShowBall(int ballValue);
    void Fly(Vector2 from, Vector2 to, float seconds);  // in the scene

    Ref<Sprite> iconSprite;
    Ref<BingoSquareDaub> iconDaub;
    Ref<Label> LabelValue;
    List<std::string> Balls;  // by column
    float ScaleTo = 2;        // half way
};

}  // namespace bingo
