#pragma once
#include <array>

#include "app/time/TimedActionQueue.h"
#include "match/BingoGame.h"

namespace bingo {

// How well somebody plays. Most called squares are seen at once, the others later.
struct PlayerSkill {
    struct Seconds {
        double From;
        double To;
    };
    int NoticePercent;
    Seconds Daub;  // for each square
    Seconds LateDaub;
    Seconds Call;

    static const PlayerSkill Newcomer;
    static const PlayerSkill Attentive;
};

struct PlayedMatch {
    bool IsWon = false;
    double Seconds = 0;
    int Balls = 0;  // including mystery balls
    int ScoreInPlay = 0;
    int Score = 0;  // including extra daubs after the match
    int Stars = 0;
};

// Plays matches at the speed of a person, in game time.
class SimulatedPlayer {
  public:
    SimulatedPlayer(Clock& time, BingoGame& game, const PlayerSkill& skill, IRandom& random)
        : _time(time), _game(game), _skill(skill), _random(random) {}

    PlayedMatch Play(std::shared_ptr<const BnMatchMetaDto> meta,
                     std::shared_ptr<const BnMatchTuningDto> tuning);
    PlayedMatch PlayOn();  // plays a match that was set up before

    bool FiresPowerPlays = false;  // as soon as they are ready; rooms are tuned without power plays

  private:
    void SeeBall(const BingoBall& ball);
    void Daub(BingoSquare& square);
    void SeeBingos();
    void SeePowerPlays();
    double TapNext();
    double Draw(PlayerSkill::Seconds seconds);
    void TakeExtraDaubs();

    Clock& _time;
    BingoGame& _game;
    const PlayerSkill& _skill;
    IRandom& _random;
    TimedActionQueue _taps{256};
    double _busyUntil = 0;
    std::array<bool, BingoDefines::CardNumberMax> _isCalling{};
};

}  // namespace bingo
