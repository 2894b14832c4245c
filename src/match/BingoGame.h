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

// What a match needs of the rest of the game.
struct MatchServices {
    const Clock& Time;
    const EventBus& Bus;
    const IConfigProvider& Config;
    IBingoInventory& Inventory;
    BehaviourData& Behaviours;
    const IPowerPlayData& PowerPlays;
    const ISocialUser* Player = nullptr;  // who can't be his own opponent
};

// The bingo match. There is one for the whole run of the game, BingoService::Game; each match sets it up
// anew. It plays by itself: the same seeds, and the same taps in the same frames, give the same match.
class BingoGame {
  public:
    static constexpr double TimeStep = Clock::StepSeconds;

    explicit BingoGame(const MatchServices& services);
    void Init(IMatchView& view);  // once; until then nobody sees the match

    // Why no match can be made of these records; none when one can.
    static std::optional<std::string> FindMistake(const BnMatchMetaDto* meta, const BnMatchTuningDto* tuning);

    // Sets up a new match. Throws when the records have a mistake, and leaves everything as it is.
    void InitGameplay(std::shared_ptr<const BnMatchMetaDto> meta,
                      std::shared_ptr<const BnMatchTuningDto> tuning);

    // One fixed step. While CanPlayOn, the match is ticked once in each; afterwards only what is due happens,
    // until nothing is left.
    void Tick();
    bool CanPlayOn() const;
    void ExecuteTimedActions();
    bool HasTimedActions() const { return _timedActions.Count() > 0; }

    void PullBall();     // now, unless the hopper is paused
    void GameplayEnd();  // the player quits

    // What the player does.
    void TapSquare(BingoSquare& square);  // daubs it, or chooses it, its row, column or card
    void TapBall(int pull);
    void CallBingo(BingoCard& card) { BingoGameCallHandler.OnBingoCallUser(card, true, true); }

    BnMatchReportDto GetReport() const;  // for the service, which judges the outcome

    const MatchServices Services;
    IMatchView* View = &SilentView;
    std::shared_ptr<const BnMatchMetaDto> Meta;
    std::shared_ptr<const BnMatchTuningDto> Tuning;

    std::int64_t Frame = 0;     // ticks since the set-up
    bool IsDaubing = false;     // else taps on squares only choose them
    bool HopperPaused = false;  // balls that are due wait

    // Each serves certain things, in a certain order, which is part of the rules.
    SyncRandom GameRandom{0, 0};      // opponents' schedule, balls, targets, blockers
    SyncRandom PlayerRandom{0, 0};    // cards, their bonuses, gifts
    SyncRandom OpponentRandom{0, 0};  // the moments at which opponents call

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

    // Trees and landing icons have things done later. These count whole steps, so that a flight takes as many
    // of them in every match.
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
