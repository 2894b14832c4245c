#pragma once
#include <array>

#include "app/time/TimedActionQueue.h"
#include "match/BingoGame.h"

namespace bingo {

// How somebody plays. He sees most of his numbers at once and finds the others later.
struct PlayerSkill {
    struct Seconds {
        double From;
        double To;
    };
    int NoticePercent;
    Seconds Daub;  // for each number
    Seconds LateDaub;
    Seconds Call;

    static const PlayerSkill Newcomer;
    static const PlayerSkill Attentive;
};

struct PlayedMatch {
    bool IsWon = false;
    double Seconds = 0;
    int Balls = 0;  // with the mystery balls
    int ScoreInPlay = 0;
    int Score = 0;  // with what the bingos left over have brought
    int Stars = 0;
};

// Plays matches with the eyes and hands of a person, by the clock of the match.
class SimulatedPlayer {
  public:
    SimulatedPlayer(Clock& time, BingoGame& game, const PlayerSkill& skill, IRandom& random)
        : _time(time), _game(game), _skill(skill), _random(random) {}

    PlayedMatch Play(std::shared_ptr<const BnMatchMetaDto> meta,
                     std::shared_ptr<const BnMatchTuningDto> tuning);
    PlayedMatch PlayOn();  // one that has been set up

    bool FiresPowerPlays = false;  // as soon as he can; rooms are tuned without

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
