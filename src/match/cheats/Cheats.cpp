#include "match/cheats/Cheats.h"

#include "app/BingoService.h"
#include "match/BingoGame.h"

namespace bingo {
namespace {

void LeaveBingos(int count) {
    auto& counter = BingoService::Game->BingoGameStatsHandler.BingoCounter;
    counter.OffsetBingoLimit(counter.BingoOrder() + count - counter.BingoLimit());
}

}  // namespace

// These have a button, but no title and no effect.
class CheatAutoBingo : public CheatBase {};
class CheatAutoDaub : public CheatBase {};
class CheatDebug : public CheatBase {};
class CheatFullHeat : public CheatBase {};
class CheatRemoveCooldown : public CheatBase {};
class CheatScore : public CheatBase {};

FIELDS(CheatAddMoreBingos)
FIELDS(CheatAutoBingo)
FIELDS(CheatAutoDaub)
FIELDS(CheatDebug)
FIELDS(CheatFullHeat)
FIELDS(CheatPause)
FIELDS(CheatRemoveBingos)
FIELDS(CheatRemoveCooldown)
FIELDS(CheatScore)
FIELDS(CheatSpeed)
FIELDS(CheatSquareCalled)

void CheatBase::OnCreated() {
    _sprite = Object().FindBelow<Sprite>();
    _initialColour = _sprite->Tint;
}

void CheatBase::OnStarted() {
    OnStart();
    Setup(Title);
}

void CheatBase::Setup(const std::string& title) {
    Object().FindBelow<Label>()->Caption = title;
    Event<>& click = Object().FindOrAdd<Button>().Click;
    click = {};
    click.Add({this, &CheatBase::Toggle});
}

void CheatBase::Deactivate() {
    _isActive = false;
    _sprite->Tint = _initialColour;
    OnDeactivate();
}

void CheatAddMoreBingos::OnActivate() {
    LeaveBingos(999);
    Deactivate();
}

void CheatRemoveBingos::OnActivate() {
    LeaveBingos(0);
    Deactivate();
}

void CheatPause::OnActivate() {
    Object().Owner().Time.TimeScale = 0;
}

void CheatPause::OnDeactivate() {
    BallHopper& hopper = BingoService::Game->BallHopper;
    hopper.TimeAfterBall = hopper.TimeBetweenBalls;
    Object().Owner().Time.TimeScale = 1;
}

void CheatSpeed::OnActivate() {
    BallHopper& hopper = BingoService::Game->BallHopper;
    const std::pair<double, Colour> speeds[] = {{hopper.TimeBetweenBallsMatch, {255, 255, 255, 255}},
                                                {2, {0, 255, 0, 255}},
                                                {0.5, {255, 0, 0, 255}},
                                                {0.1, {255, 0, 255, 255}},
                                                {999'999, {0, 0, 0, 255}}};
    _state = (_state + 1) % std::size(speeds);
    hopper.TimeBetweenBalls = speeds[_state].first;
    Deactivate();
    _sprite->Tint = speeds[_state].second;
}

void CheatSquareCalled::OnActivate() {
    for (BingoCard& card : BingoService::Game->Cards)
        for (BingoSquare& square : card.Squares)
            square.SetStates(BingoSquareState::HasCalledBall);
    Deactivate();
}

}  // namespace bingo
