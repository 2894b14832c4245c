#pragma once
#include <string_view>

namespace bingo {

class BingoCard;
class BingoGame;
class BingoSquare;
class SceneObject;
struct BingoBall;
struct BingoCallReport;

// A place in the match. Only the view knows where it is on the screen.
struct MatchPlace {
    enum Kind {
        Origin,       // the default: the middle of the scene
        Square,       // square Index of card Card
        BingoButton,  // of card Card
        Ball,         // the ball whose Pull is Index
        MeterIcon,    // the power play in slot Index
        Heat,         // where the power-play meter shows its heat
        Currency,     // where the power-play meter shows its currency
        StarMeter,
        BingosLeft
    };
    Kind Where = Origin;
    int Card = 0;
    int Index = 0;
};

// Displays one card, from the state of the card and its squares.
class IBingoCardDisplay {
  public:
    virtual ~IBingoCardDisplay() = default;

    virtual void UpdateArt(const BingoSquare& square) = 0;      // called whenever its state changes
    virtual void UpdateSelection(const BingoCard& card) = 0;    // selectable parts and the bingo button
    virtual void ShowAnimation(const BingoSquare& square) = 0;  // makes it pop up: something has landed on it

    virtual void ShowBingoGood(const BingoCallReport& report, bool isUser) = 0;
    virtual void ShowBingoBad() = 0;  // a false call by the player, with its own voice and sound
};

// Shows a match to the player, with sound. The match reports events and never waits for an animation.
//
// Some values aren't reported here; the view reads them from the match in each frame: score, bingos left, the
// heat of the power-play meter, the states and cooldowns of its icons, whether a ball can be tapped. Panels
// may also listen to the match's events (app/Events.h). The player's actions go to BingoGame: TapSquare,
// TapBall, CallBingo, PowerPlayMeter.SelectIcon.
class IMatchView {
  public:
    virtual ~IMatchView() = default;

    // Called once for each of the four cards. The display must live as long as matches are played.
    virtual IBingoCardDisplay& Card(int cardId) = 0;

    // Shows a new match: the cards in play, the patterns that win and the icons of the meter. Removes what is
    // left of the last match: balls, icons in flight, the magnifier.
    virtual void InitGameplay(const BingoGame& game) = 0;

    // The ball stack. Balls are identified by their Pull.
    virtual void InsertBall(const BingoBall& ball) = 0;  // next to the stack; MoveBall takes it to place 0
    virtual void MoveBall(const BingoBall& ball, int place) = 0;  // from 0, the newest, to 5
    virtual void KickBall(const BingoBall& ball) = 0;             // off the last place and out of sight
    virtual void UseBall(const BingoBall& ball) = 0;  // opens a mystery ball, which then disappears

    // Flying icons, for show only: the match itself schedules their effects.
    virtual void FlyIcon(MatchPlace from, MatchPlace to, std::string_view sprite, double seconds) = 0;
    virtual void FlyDaub(MatchPlace from, MatchPlace to, double seconds) = 0;
    virtual void FlyAddedBall(const BingoSquare& from, int count) = 0;  // flies its number to the ball stack

    // effect is the name of a pool, beginning with "vfx", or of a picture that is shown as a burst.
    virtual void ShowEffect(MatchPlace at, std::string_view effect) = 0;
    virtual void ShowKicker(MatchPlace at, int quantity) = 0;  // a number that pops up

    // The power-play meter
    virtual void ShowCompleted() = 0;       // a power play was completed, and a unit of its currency spent
    virtual void NudgeIcon(int index) = 0;  // draws attention to an icon that is ready
    virtual void CancelIcon(int index) = 0;
    virtual void RefuseIcon(int index) = 0;  // its power play failed, and cost nothing

    virtual void PlaySfx(const char* audioId) = 0;
    virtual void PlayVoice(const char* audioIdSuffix) = 0;

    // Returns the object at a place, or null if there is none.
    virtual SceneObject* ObjectAt(MatchPlace place) = 0;
};

}  // namespace bingo
