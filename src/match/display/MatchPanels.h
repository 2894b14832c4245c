#pragma once
#include "app/Events.h"
#include "platform/ClipPlayer.h"
#include "platform/Controls.h"
#include "platform/Layout.h"
#include "platform/Particles.h"

namespace bingo {

// What lies round the cards. Each reads from the match in every frame what it shows. When a new one begins,
// all that it took from pools is back there.
class IMatchPanel {
  public:
    virtual ~IMatchPanel() = default;
    virtual void InitGameplay(const BingoGame& game) = 0;
};

// Counts up to the score, on the label beside it.
class ScorePanel : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;

  private:
    int _score = 0;
};

// The stars that the score has earned so far, and in a bar the way to the next one.
class StarMeter : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;

    List<Ref<ClipPlayer>> stars;  // plays when it is earned; "Full" below it is the shining one
    Ref<Sprite> ImageMeter;       // none: there are only stars
    Range Span;                   // from no score to that of the last star, in units of the meter
    float StarInset = 20;         // no star comes nearer to an end

  private:
    float PlaceOf(int score) const;
    int _starsEarned = 0;
};

// How the players look whom nobody knows by name.
struct PlayerPictures {
    std::string Player;
    List<std::string> Opponents;

    const std::string& GetOpponent(int bingoOrder) const { return Opponents[bingoOrder % Opponents.size()]; }
};

// The bingos that the room still has, and who takes one.
class BingosLeft : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

    Ref<Label> valueLabel;
    Ref<ClipPlayer> labelChange;
    Ref<ClipPlayer> Taker;  // plays on the sprite of whoever it is
    PlayerPictures Pictures;
    std::int32_t BingosLeftStartAlert = 20;
    Range Pitch{1, 10};  // of the beeps from then on
    float PitchIncrement = 1;

  private:
    void OnCalled(const OnBingoCalled& call);
    void PlayAlert() const;

    int _bingosLeft = 0;
};

// A little card that shows which squares win, one pattern after another.
class PatternDisplay : public Component, public IMatchPanel {
  public:
    void SetPattern(int bitmask);

    void InitGameplay(const BingoGame& game) override;
    void OnFixedStep() override;

    List<Ref<Sprite>> ItemParent;  // the squares, by their index
    std::string ImageEmpty, ImagePattern;
    float Delay = 1.5F;  // seconds for each

  private:
    std::vector<int> _bitmasks;
    std::size_t _index = 0;
    double _seconds = 0;
};

// Says on the label beside it what is still to do: the bingos and the score, in turn.
class ObjectiveDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFixedStep() override;

    Ref<SceneObject> CheckMark;           // when there is nothing left
    float delayBetweenDisplayUpdate = 4;  // seconds

  private:
    double _seconds = 0;
};

}  // namespace bingo
