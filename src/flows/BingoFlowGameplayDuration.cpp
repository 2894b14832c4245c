#include "flows/BingoFlowGameplayDuration.h"

#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "flows/BingoFlowGameplayEnd.h"
#include "flows/BingoFlowTools.h"
#include "match/BingoGame.h"
#include "match/ExtraDaubs.h"
#include "match/popup/GameplayPopups.h"
#include "rewards/bingos/BingoFlowBonusBingo.h"
#include "social/people/ServiceSocialUser.h"
#include "store/offers/OfferPopups.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/screen/PopupStore.h"
#include "ui/BackQuitCheck.h"
#include "ui/BingoPopup.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

constexpr const char* OptionsPopup = "Popup_OptionsGameplay";

void CloseOptions() {
    if (UIScreen* const options = BingoService::Screen->GetScreen(OptionsPopup))
        BingoService::Screen->PopScreen(*options);
}

// Wherever it lies on the stack, and with the offer that one of its tiles may have opened.
Routine<> CloseStore() {
    BingoService::Screen->PopScreen<PopupOfferMultiple>();
    auto* const store = BingoService::Screen->GetScreen<PopupStore>();
    if (store && BingoService::Screen->PopScreen(*store))
        co_await BingoFlowTools::WaitBySetting("Timing_GameplayDuration_a", 0.6);
}

// An advert has the waiting popup below it, until its reward was seen.
bool IsShopping() {
    const auto* const waiting = BingoService::Screen->GetScreen<PopupWait>();
    return BingoService::Purchasing->TransactionInProgress() || (waiting && waiting->IsPushed());
}

// The report must not cross a purchase, nor the results an advert.
Routine<> FinishShopping() {
    co_await CloseStore();
    while (IsShopping()) {
        co_await NextStep();
        co_await CloseStore();  // a failure may have led back to it
    }
}

// In a match the back key opens the options.
Routine<> NextMatchStep() {
    if (BingoService::Application->Keys.WasPressed(BackKey) && BingoService::Screen->ScreenCount() == 0)
        BingoService::Screen->PushScreen(OptionsPopup);
    do
        co_await NextStep();
    while (BackQuitCheck::IsAsking());
}

// The match is over, but what was on its way still arrives.
void RunOn(BingoGame& game) {
    game.ExecuteTimedActions();
    game.BlockerManager.Tick();
    game.BingoGameInput.Step();
}

}  // namespace

Routine<> BingoFlowGameplayDuration::Do() {
    BingoGame& game = *BingoService::Game;
    game.BallHopper.TimeAfterBall = game.BallHopper.TimeBetweenBalls;  // the first ball comes at once
    // One may still wait for its choice, after bingos were bought.
    game.IsDaubing = !game.PowerPlayMeter.HasActivePowerPlay();
    BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_PLAY);
    co_await NextStep();

    for (game.Tick(); game.CanPlayOn(); game.Tick())
        co_await NextMatchStep();
    // Time to daub the last ball.
    if (!game.BallHopper.HasBalls())
        for (double left = game.BallHopper.TimeBetweenBalls; left > 0; left -= BingoGame::TimeStep) {
            co_await NextMatchStep();
            game.Tick();
        }
    game.IsDaubing = false;
    CloseOptions();
    co_await FinishShopping();

    if (BingoFlowBonusBingo::IsDue(game)) {
        co_await BingoFlowBonusBingo(game).Do();
        if (game.BingoGameStatsHandler.BingoCounter.HasRemaining()) {
            game.OpponentActionManager.ClearActions();
            BingoFlowTools::Start(BingoFlowGameplayDuration(_config));
            co_return;
        }
    }

    const InteractionBlock block;
    game.PowerPlayMeter.CancelActivePowerPlays();
    BingoService::SocialUser->AvatarOpponent.ClearQueue();
    for (; game.HasTimedActions(); game.ExecuteTimedActions())
        co_await NextStep();
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayDuration_b", 1.5);
    BingoFlowTools::SetGameState("");

    const bool isWon = game.ObjectivesManager.IsCompletedAllMinimum();
    if (isWon && game.BingoGameStatsHandler.BingoCounter.HasRemaining()) {
        BingoFlowTools::Start(BingoFlowGameplayExtraDaub(_config));
        co_return;
    }
    auto& finish =
        BingoPopup::Show<PopupGameplayFinish>([isWon](PopupGameplayFinish& popup) { popup.Init(isWon); });
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayDuration_c", 3);
    BingoService::Screen->PopScreen(finish);  // also from below what a new day has brought
    BingoFlowTools::Start(BingoFlowGameplayEnd(_config));
}

Routine<> BingoFlowGameplayExtraDaub::Do() {
    BingoGame& game = *BingoService::Game;
    const InteractionBlock block;
    game.PowerPlayMeter.SetBusy(true);
    auto& popup = BingoPopup::Show<PopupExtraDaub>();
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayExtraDaub_a", 2.5);
    BingoService::Screen->PopScreen(popup);

    constexpr int StepsBetween = 3;
    for (ExtraDaubs daubs(game); daubs.HasNext();) {
        if (!daubs.RollNext()) {
            BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_CANCELED, RandomFloat(*GeneralRandom, 0.2F, 2));
            game.View->ShowEffect({MatchPlace::BingosLeft}, "VFX_whiff");
        }
        for (int step = 0; step < StepsBetween; ++step) {
            RunOn(game);
            co_await NextStep();
        }
    }
    for (; game.HasTimedActions(); RunOn(game))
        co_await NextStep();
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayExtraDaub_c", 2);
    BingoFlowTools::Start(BingoFlowGameplayEnd(_config));
}

}  // namespace bingo
