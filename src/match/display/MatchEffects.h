#pragma once
#include "match/display/BingoSquareDisplay.h"
#include "platform/scene/ClipPlayer.h"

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
ScoreKickerElement* SetKicker(std::string text, SceneObject& parent);  // none without its pool

// Sends an object from one place of the scene to another. It grows on the first half of its way, and shrinks
// on the second.
void Fly(SceneObject& parent, SceneObject& child, Vector2 positionFrom, Vector2 positionTo, float seconds,
         float scaleFrom, float scaleTo, std::function<void()> onLanded = {});

// How a screen lets a stream of rewards fly. Times are in seconds.
struct FlyconSettings {
    std::int32_t maxCount = 20;  // of each item
    float duration = 0.6F;
    float scaleFrom = 0.2F, scaleTo = 0.8F;
    float createInterval = 0.04F;
    float landDelay = 0, returnDelay = 0.5F;
};

// Something that flies over the match: a bonus, a stamp or a ball.
class FlipperFlycon : public Component {
  public:
    void ShowBonus(std::string_view sprite);
    void ShowDaub();
    void ShowBall(int ballValue);

    Ref<Sprite> iconSprite;
    Ref<BingoSquareDaub> iconDaub;
    Ref<Label> LabelValue;
    List<std::string> Balls;  // by column
    float ScaleTo = 2;        // half way
};
FlipperFlycon* GetFlycon();  // hidden; none without its pool

}  // namespace bingo
