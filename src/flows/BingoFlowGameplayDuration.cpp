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

// Closes an offer on top, and the store wherever it is on the stack.
Routine<> CloseStore() {
    BingoService::Screen->PopScreen<PopupOfferMultiple>();
    auto* const store = BingoService::Screen->GetScreen<PopupStore>();
    if (store && BingoService::Screen->PopScreen(*store))
        co_await BingoFlowTools::WaitBySetting("Timing_GameplayDuration_a", 0.6);
}

// Returns whether a purchase or an advert is running. An advert keeps the waiting popup below it until its
// reward has been shown.
bool IsShopping() {
    const auto* const waiting = BingoService::Screen->GetScreen<PopupWait>();
    return BingoService::Purchasing->TransactionInProgress() || (waiting && waiting->IsPushed());
}

// Closes the store, and waits for purchases and adverts: the report must not overlap a purchase, nor the
// results an advert.
Routine<> FinishShopping() {
    co_await CloseStore();
    while (IsShopping()) {
        co_await NextStep();
        co_await CloseStore();  // a failed purchase may have reopened it
    }
}

// Waits for the next step. The back key opens the options; the question whether to quit pauses the match.
Routine<> NextMatchStep() {
    if (BingoService::Application->Keys.WasPressed(BackKey) && BingoService::Screen->ScreenCount() == 0)
        BingoService::Screen->PushScreen(OptionsPopup);
    do
        co_await NextStep();
    while (BackQuitCheck::IsAsking());
}

// Lets pending actions finish after the end of the match.
void RunOn(BingoGame& game) {
    game.ExecuteTimedActions();
    game.BlockerManager.Tick();
    game.BingoGameInput.Step();
}

}  // namespace

Routine<> BingoFlowGameplayDuration::Do() {
    BingoGame& game = *BingoService::Game;
    game.BallHopper.TimeAfterBall = game.BallHopper.TimeBetweenBalls;  // the next ball comes at once
    // After bingos were bought, a power play may still be waiting for the player's choice.
    game.IsDaubing = !game.PowerPlayMeter.HasActivePowerPlay();
    BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_PLAY);
    co_await NextStep();

    for (game.Tick(); game.CanPlayOn(); game.Tick())
        co_await NextMatchStep();
    // Leave time to daub the last ball.
    if (!game.BallHopper.HasBalls())
        for (double left = game.BallHopper.TimeBetweenBalls; left > 0; left -= BingoGame::TimeStep) {
            co_await NextMatchStep();
            game.Tick();
        }
    game.IsDaubing = false;
    co_await FinishShopping();
    CloseOptions();  // only now: they can be opened until a purchase has ended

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
    BingoService::Screen->PopScreen(finish);  // even if other popups cover it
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
