#pragma once
#include <string_view>

namespace bingo {

class BingoCard;
class BingoGame;
class BingoSquare;
class SceneObject;
struct BingoBall;
struct BingoCallReport;

// A place in the match. Where that is on the screen only the view knows.
struct MatchPlace {
    enum Kind {
        Origin,       // the middle of the scene, for what comes from nowhere
        Square,       // number Index of card Card
        BingoButton,  // of card Card
        Ball,         // the one of pull Index
        MeterIcon,    // the power play in slot Index
        Heat,         // where the power-play meter collects it
        Currency,     // likewise
        StarMeter,
        BingosLeft
    };
    Kind Where = Origin;
    int Card = 0;
    int Index = 0;
};

// Draws one card from what the card and its squares say: states, numbers, bonuses, what may be chosen.
class IBingoCardDisplay {
  public:
    virtual ~IBingoCardDisplay() = default;

    virtual void UpdateArt(const BingoSquare& square) = 0;      // something about it has changed
    virtual void UpdateSelection(const BingoCard& card) = 0;    // what may be chosen, and so the bingo button
    virtual void ShowAnimation(const BingoSquare& square) = 0;  // something has landed on it: it pops up

    virtual void ShowBingoGood(const BingoCallReport& report, bool isUser) = 0;
    virtual void ShowBingoBad() = 0;  // a false alarm by the player, with its own voice and sound
};

// Lets the player see and hear a match. The match tells what happens and never waits for it to be shown.
//
// What lasts is not told but read from the match in each frame: score, bingos left, the heat of the
// power-play meter, the states and cooldowns of its icons, whether a ball can be tapped. Panels may listen to
// the events of the match as well (app/Events.h). What the player does goes to BingoGame: TapSquare, TapBall,
// CallBingo.
class IMatchView {
  public:
    virtual ~IMatchView() = default;

    // Asked once for each of the four cards; the display lives as long as the match.
    virtual IBingoCardDisplay& Card(int cardId) = 0;

    // A match has been set up. Everything of the last one goes: balls, icons in flight, the magnifier. Shown
    // are the cards in play, the patterns that win and the icons of the meter.
    virtual void InitGameplay(const BingoGame& game) = 0;

    // The ball stack. A ball is known by the number of its pull.
    virtual void InsertBall(const BingoBall& ball) = 0;  // falls in at the start, on its way to place 0
    virtual void MoveBall(const BingoBall& ball, int place) = 0;  // from 0, the newest, to 5
    virtual void KickBall(const BingoBall& ball) = 0;             // off the last place, and away
    virtual void UseBall(const BingoBall& ball) = 0;  // a mystery ball is opened: it stops humming and goes

    // Icons in flight. What they bring takes effect by the clock of the match.
    virtual void FlyIcon(MatchPlace from, MatchPlace to, std::string_view sprite, double seconds) = 0;
    virtual void FlyDaub(MatchPlace from, MatchPlace to, double seconds) = 0;
    virtual void FlyAddedBall(const BingoSquare& from, int count) = 0;  // its number, to the ball stack

    virtual void ShowEffect(MatchPlace at, std::string_view effect) = 0;  // by its name in the pool
    virtual void ShowKicker(MatchPlace at, int quantity) = 0;             // a number that pops up

    // The power-play meter. That its heat rises is seen, and heard, from what the match says; so is whether
    // the player has any of its currency left or needs a button to buy some.
    virtual void ShowCompleted() = 0;       // a unit of its currency was spent
    virtual void NudgeIcon(int index) = 0;  // ready, and not yet noticed
    virtual void CancelIcon(int index) = 0;
    virtual void RefuseIcon(int index) = 0;  // there was nothing for it to do

    virtual void PlaySfx(const char* audioId) = 0;
    virtual void PlayVoice(const char* audioIdSuffix) = 0;

    // For trees that point at things. Null when there is nothing to see.
    virtual SceneObject* ObjectAt(MatchPlace place) = 0;
};

}  // namespace bingo
