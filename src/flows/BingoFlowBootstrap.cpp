#include "flows/BingoFlowBootstrap.h"

#include "analytics/adverts/BingoFyber.h"
#include "app/WorldStateKeys.h"
#include "app/log/ExceptionQueue.h"
#include "app/scene/BingoSceneTools.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "flows/BingoFlowGameplayStart.h"
#include "flows/BingoFlowLoginToMap.h"
#include "flows/BingoFlowTools.h"
#include "player/CharacterTeam.h"
#include "player/User.h"
#include "social/PopupSplash.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

constexpr EntryName<std::int64_t> TrialRoomId = "TrialRoomID";
constexpr EntryName<int> TrialCardNumber = "TrialCardNum";

MatchConfig MakeMatch(bool hasPlayed, std::int64_t roomId, int cardNumber) {
    return {.HasPlayed = hasPlayed,
            .RoomId = roomId,
            .CardNumber = cardNumber,
            .CharacterTeam = BingoService::CharacterTeam->GetSelected()};
}

bool StartTrial() {
    Blackboard& world = *BingoService::WorldState;
    const std::int64_t roomId = world.GetEntry(TrialRoomId, 0);
    if (roomId == 0)
        return false;
    world.InsertEntry(TrialRoomId, 0);
    BingoFlowGameplayStart start(MakeMatch(true, roomId, world.GetEntry(TrialCardNumber, 0)));
    BingoFlowTools::StartRoutine([start]() mutable { return start.DoAtOnce(); });
    return true;
}

// Warns of a newer version, but lets the player go on, unlike the health check.
Routine<> WarnOfNewerVersion() {
    const ServiceConfig& config = *BingoService::Config;
    if (config.QueryAsJson("version.Source", 0) < config.QueryAsJson("Version_Latest_Google", 0))
        co_await BingoFlowTools::WaitForPopup(&BingoPopup::ShowMessage("Warning_Version_Upgrade"));
}

void StartMap() {
    BingoFlowTools::Start(BingoFlowLoginToMap());
}

void StartGameplay() {
    MatchConfig first = MakeMatch(false, 1, 2);
    first.Progress = 0;
    BingoFlowTools::Start(BingoFlowGameplayStart(first));
}

void StartAdverts() {
    Guard([] { BingoService::Fyber->Init(); });
}

}  // namespace

Routine<> BingoFlowBootstrap::Do() {
    if (StartTrial()) {
        BingoService::ErrorReporting->Context = {};
        StartAdverts();
        co_return BingoService::SplashScreen->HideSpinner();
    }

    BingoService::ErrorReporting->Context = "bootstrap";
    const bool hasPlayed =
        BingoService::Preferences->Has(HasPlayedKey) || BingoService::User->GetGamesPlayedCount() > 0;
    if (hasPlayed && !co_await BingoFlowTools::LoadMap())
        co_return;
    BingoSceneTools::ShowScene("");
    BingoService::ErrorReporting->Context = {};
    co_await BingoFlowTools::WaitBySetting("Timing_Login_Play", 0.5);
    BingoService::SplashScreen->HideSpinner();
    co_await WarnOfNewerVersion();
    hasPlayed ? StartMap() : StartGameplay();
    StartAdverts();
}

void BingoFlowBootstrap::SetTrialMatch(std::int64_t roomId, int cardNumber) {
    BingoService::WorldState->InsertEntry(TrialRoomId, roomId);
    BingoService::WorldState->InsertEntry(TrialCardNumber, cardNumber);
}

}  // namespace bingo
