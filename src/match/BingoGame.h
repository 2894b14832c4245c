#pragma once
#include <span>

#include "app/EventBus.h"
#include "app/RequirementEvent.h"
#include "app/settings/IConfigProvider.h"
#include "app/time/TimedActionQueue.h"
#include "behaviour/BehaviourData.h"
#include "behaviour/BehaviourManager.h"
#include "foundation/Clock.h"
#include "match/BallHopper.h"
#include "match/BallStack.h"
#include "match/BingoCard.h"
#include "match/BingoGameCallHandler.h"
#include "match/BingoGameInput.h"
#include "match/BingoGameStatsHandler.h"
#include "match/BlockerManager.h"
#include "match/BonusBingosHandler.h"
#include "match/DaubingTool.h"
#include "match/FlyconTools.h"
#include "match/ObjectivesManager.h"
#include "match/OpponentActionManager.h"
#include "match/OpponentsManager.h"
#include "match/PowerPlayMeter.h"
#include "match/RoomBonusManager.h"
#include "match/SilentMatchView.h"
#include "online/clients/IPowerPlayData.h"
#include "player/IBingoInventory.h"

namespace bingo {

// What a match needs from the rest of the game.
struct MatchServices {
    const Clock& Time;
    const EventBus& Bus;
    const IConfigProvider& Config;
    IBingoInventory& Inventory;
    BehaviourData& Behaviours;
    const IPowerPlayData& PowerPlays;
    const ISocialUser* Player = nullptr;  // never chosen as an opponent
};

// The bingo match. One object, BingoService::Game, serves all matches; InitGameplay starts a new one. It
// needs no display. The same seeds, and the same taps in the same frames, give the same match, except for
// which opponents call.
class BingoGame {
  public:
    static constexpr double TimeStep = Clock::StepSeconds;

    explicit BingoGame(const MatchServices& services);
    void Init(IMatchView& view);  // connects the display; without one, nothing is shown

    // Returns what is wrong with the records, if anything.
    static std::optional<std::string> FindMistake(const BnMatchMetaDto* meta, const BnMatchTuningDto* tuning);

    // Sets up a new match. If the records have a mistake, throws std::invalid_argument and changes nothing.
    void InitGameplay(std::shared_ptr<const BnMatchMetaDto> meta,
                      std::shared_ptr<const BnMatchTuningDto> tuning);

    // Plays one fixed step. Call it while CanPlayOn and, if the balls have run out, for TimeBetweenBalls
    // more, so that the last one can be daubed. Then call ExecuteTimedActions in each step while
    // HasTimedActions.
    void Tick();
    bool CanPlayOn() const;
    void ExecuteTimedActions();
    bool HasTimedActions() const { return _timedActions.Count() > 0; }

    void PullBall();     // now, or once the hopper isn't paused
    void GameplayEnd();  // when the player quits

    // The player's actions.
    void TapSquare(BingoSquare& square);  // daubs and selects the square, or selects its row, column or card
    void TapBall(int pull);
    void CallBingo(BingoCard& card) { BingoGameCallHandler.OnBingoCallUser(card, true, true); }

    BnMatchReportDto GetReport() const;  // for the services, which judge the outcome

    const MatchServices Services;
    IMatchView* View = &SilentView;
    std::shared_ptr<const BnMatchMetaDto> Meta;
    std::shared_ptr<const BnMatchTuningDto> Tuning;

    std::int64_t Frame = 0;     // ticks since InitGameplay
    bool IsDaubing = false;     // if false, taps on squares only select
    bool HopperPaused = false;  // while true, no ball is pulled

    // What draws from which generator, and in which order, is part of the rules. The main uses:
    SyncRandom GameRandom{0, 0};      // opponents' schedule, balls, target squares, blockers
    SyncRandom PlayerRandom{0, 0};    // cards, their bonuses, gifts, dice, target cards, rows and columns
    SyncRandom OpponentRandom{0, 0};  // when opponents call

    std::span<BingoCard> Cards;    // in play
    std::vector<BingoBall> Balls;  // pulled so far
    BingoBall& GetBall(int pull) { return Balls.at(pull - 1); }
    const BingoBall* LastBallCalled() const { return Balls.empty() ? nullptr : &Balls.back(); }

    bingo::BingoGameInput BingoGameInput;
    bingo::BallHopper BallHopper{*this};
    bingo::BallStack BallStack{*this};
    bingo::DaubingTool DaubingTool{*this};
    bingo::BingoGameCallHandler BingoGameCallHandler{*this};
    bingo::BingoGameStatsHandler BingoGameStatsHandler{*this};
    bingo::ObjectivesManager ObjectivesManager{Services.Bus};
    bingo::RoomBonusManager RoomBonusManager{*this};
    bingo::FlyconTools FlyconTools{*this};
    bingo::OpponentsManager OpponentsManager;
    bingo::OpponentActionManager OpponentActionManager{*this};
    bingo::BlockerManager BlockerManager{*this};
    bingo::PowerPlayMeter PowerPlayMeter{*this};
    bingo::BehaviourManager BehaviourManager;
    bingo::BonusBingosHandler BonusBingosHandler{*this};

    // Runs an action later, after the same number of steps in every match.
    void Schedule(std::function<void()> action, double seconds);
    void SendRequirement(std::string_view requirement, std::int64_t quantity) const {
        RequirementEvent::Send(Services.Bus, requirement, quantity);
    }

  private:
    std::array<BingoCard, BingoDefines::CardNumberMax> _cards;
    DistributionActionCreator _actionCreator{OpponentsManager};
    TimedActionQueue _timedActions{1024};
};

}  // namespace bingo
