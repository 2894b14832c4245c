#pragma once
#include "app/Events.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Particles.h"

namespace bingo {

class ObjectivesManager;

// What lies round the cards. Each reads what it shows from the match, in every frame. By the time a new match
// begins, all that it took from pools has gone back.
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

// How many play in the room.
class PlayersPanel : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;

    Ref<Label> LabelCount;
};

// The stars that the score has earned so far, and in a bar the way to the next one.
class StarMeter : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;

    List<Ref<ClipPlayer>> stars;  // plays when it is earned, with its particles
    Ref<Sprite> ImageMeter;       // none: there are only stars
    Range Span;                   // from no score to that of the last star, in units of the meter
    float StarWidth = 40;         // the room that each needs in it

  private:
    void PlaceStars(const List<int>& thresholds);
    float GetFillAmount(int score) const;

    Curve _placeOfScore;
    int _starsEarned = 0;
};

// The pictures of players who have no face of their own.
struct PlayerPictures {
    std::string Player;
    List<std::string> Opponents;

    // Whoever has made that call: his face if he has a social id, else one of these animals.
    void Show(const OnBingoCalled& call, int placeIndex, Sprite& animal, Texture& face) const;
};

// The bingos that the room still has, and who takes one.
class BingosLeft : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnEnabled() override;
    void OnFrame() override;

    Ref<Label> valueLabel;
    Ref<ClipPlayer> labelChange;
    Ref<ClipPlayer> Taker;  // plays on the sprite of whoever it is
    Ref<Texture> TakerFace;
    PlayerPictures Pictures;
    std::int32_t BingosLeftStartAlert = 20;
    Range Pitch{1, 10};  // of the beeps from then on
    float PitchIncrement = 1;

  private:
    void OnCalled(const OnBingoCalled& call);
    void PlayAlert(int before) const;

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
    void UpdateText(const ObjectivesManager& objectives);

    double _seconds = 0;
    bool _isScoresTurn = false;
    std::int64_t _remaining = 0;  // as it is written
};

// Shows the one of its sprites that stands for so many stars.
class StarSelectController : public Component {
  public:
    void SetDisplay(bool isShown) { Object().SetActive(isShown); }
    void SetStar(int star);

    List<Ref<Sprite>> starList;  // from one star on
};

// A quantity with its unit, and the stars that it is worth.
class ScorePanelController : public Component {
  public:
    void SetDisplay(bool isShown) { Object().SetActive(isShown); }
    void SetScoreState(int star, int quantity, std::string unit);

    Ref<Label> labelQuantity, labelUnit;
    Ref<StarSelectController> starSelectController;
};

// Turns its object round and round. On a flat screen only one axis is left of three.
class RotateXYZBehaviour : public Component {
  public:
    float Xspeed = 0, Yspeed = 0, Zspeed = 0;  // degrees a second

    void OnFrame() override;
};

}  // namespace bingo
