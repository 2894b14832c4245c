#pragma once
#include "match/display/BingoSquareDisplay.h"
#include "platform/scene/ClipPlayer.h"
#include "ui/Flycon.h"

namespace bingo {

// A sound that plays while its object is shown.
class SoundWhileShown : public Component {
  public:
    std::string SoundId;

    void OnEnabled() override;
    void OnDisabled() override;
};

// A text that pops up, rises and fades.
class ScoreKickerElement : public Component {
  public:
    void SetText(std::string text) { label->Caption = std::move(text); }
    void SetColour(Colour inside, Colour outside);
    void Play();
    bool IsPlaying() const { return anim->IsPlaying(); }
    void OnAnimationFinish() { Object().SetActive(false); }

    Ref<Label> label;
    Ref<ClipPlayer> anim;
};
ScoreKickerElement* SetKicker(std::string text, SceneObject& parent);  // null without a pool

// An icon that flies over the match: a bonus, a daub or a ball.
class FlipperFlycon : public Component {
  public:
    void ShowBonus(std::string_view sprite);
    void ShowDaub();
    void ShowBall(int ballValue);

    Ref<Sprite> iconSprite;
    Ref<BingoSquareDaub> iconDaub;
    Ref<Label> LabelValue;
    List<std::string> Balls;  // by column
    float ScaleTo = 2;        // halfway through the flight
};
FlipperFlycon* GetFlycon();  // returns a hidden one; null without a pool

}  // namespace bingo
