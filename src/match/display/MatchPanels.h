#pragma once
#include "app/Events.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Particles.h"

namespace bingo {

class ObjectivesManager;

// A panel around the cards. It reads changing values from the match by itself. Its pooled objects are
// returned before InitGameplay.
class IMatchPanel {
  public:
    virtual ~IMatchPanel() = default;
    virtual void InitGameplay(const BingoGame& game) = 0;
};

// Counts up to the score, on the label of its object.
class ScorePanel : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;

  private:
    int _score = 0;
};

// Shows how many players the room has.
class PlayersPanel : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;

    Ref<Label> LabelCount;
};

// Shows the stars earned so far, and a bar that is full at the score of its last star.
class StarMeter : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;

    List<Ref<ClipPlayer>> stars;  // each plays when earned, with its particles
    Ref<Sprite> ImageMeter;       // optional: without it, only stars show
    Range Span;                   // where the bar ends at score 0, and at the score of the last star
    float StarWidth = 40;         // space per star on the bar

  private:
    void PlaceStars(const List<int>& thresholds);
    float GetFillAmount(int score) const;

    Curve _placeOfScore;
    int _starsEarned = 0;
};

// Pictures for players without a profile picture.
struct PlayerPictures {
    std::string Player;
    List<std::string> Opponents;

    // Shows the caller's face from the social network, or else an animal.
    void Show(const OnBingoCalled& call, int placeIndex, Sprite& animal, Texture& face) const;
};

// Shows the bingos left in the room, and who calls one.
class BingosLeft : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnEnabled() override;
    void OnFrame() override;

    Ref<Label> valueLabel;
    Ref<ClipPlayer> labelChange;
    Ref<ClipPlayer> Taker;  // plays on the sprite of the last caller
    Ref<Texture> TakerFace;
    PlayerPictures Pictures;
    std::int32_t BingosLeftStartAlert = 20;
    Range Pitch{1, 10};  // of the beeps below BingosLeftStartAlert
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
    float Delay = 1.5F;  // seconds per pattern

  private:
    std::vector<int> _bitmasks;
    std::size_t _index = 0;
    double _seconds = 0;
};

// Shows what is still to do on the label of its object: bingos and score, in turn.
class ObjectiveDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFixedStep() override;

    Ref<SceneObject> CheckMark;           // shown once the room is won
    float delayBetweenDisplayUpdate = 4;  // seconds

  private:
    void UpdateText(const ObjectivesManager& objectives);

    double _seconds = 0;
    bool _isScoresTurn = false;
    std::int64_t _remaining = 0;  // bingos or points left when the label was set
};

// Shows the sprite for a number of stars.
class StarSelectController : public Component {
  public:
    void SetDisplay(bool isShown) { Object().SetActive(isShown); }
    void SetStar(int star);

    List<Ref<Sprite>> starList;  // the first one is for one star
};

// A quantity with its unit, and the stars that it is worth.
class ScorePanelController : public Component {
  public:
    void SetDisplay(bool isShown) { Object().SetActive(isShown); }
    void SetScoreState(int star, int quantity, std::string unit);

    Ref<Label> labelQuantity, labelUnit;
    Ref<StarSelectController> starSelectController;
};

// Rotates its object. Only Zspeed has an effect in 2D.
class RotateXYZBehaviour : public Component {
  public:
    float Xspeed = 0, Yspeed = 0, Zspeed = 0;  // degrees a second

    void OnFrame() override;
};

}  // namespace bingo
