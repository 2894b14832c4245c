#include "main/LocalGameTest.h"

#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "collection/rescue/CharacterPopups.h"
#include "map/BingoSceneMapStory.h"
#include "match/BingoGame.h"
#include "player/BingoInventory.h"
#include "player/ClientManager.h"
#include "rewards/challenge/ChallengeManager.h"
#include "server/AllServices.h"
#include "ui/PopupSystem.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

constexpr const char* ChecksumSecret = "of the test";
constexpr const char* ReceiptSecret = "for receipts of the test";
constexpr const char* ClientSecret = "for adverts of the test";

}  // namespace

LocalGameTest::LocalGameTest()
    : Network(Time, [this](const WebRequest& request) {
          return Wire ? Wire(request) : Server().Respond(request);
      }) {
    Time.SetUtcNow(*FromText<Date>("2027-01-06T12:00:00"));
    Time.SetLocalOffsetMinutes(0);
    GeneralRandom = std::make_unique<SystemRandom>(1);
    Settings.Config = {{"client.ServerUrl", "http://127.0.0.1:1"},
                       {"client.AssetBundleUrl", "http://127.0.0.1:1/bundles"},
                       {"client.ChecksumSecret", ChecksumSecret},
                       {"client.ReceiptSecret", ReceiptSecret},
                       {"client.ClientSecret", ClientSecret}};
}

LocalGameTest::~LocalGameTest() = default;

void LocalGameTest::Launch(const Trial& trial) {
    Kill();
    _trial = trial;
    _trial.ShowsTutorials = ShowsTutorials;
    AppStateController::CurrentAppState = AppStateController::PreviousAppState = {};  // as in a new process
    Game = Open();
    Game->Main(_trial);
}

void LocalGameTest::Kill() {
    if (!Game)
        return;
    // A killed process saves nothing more, so the folder is restored.
    const ThrowAwayFolder before;
    std::filesystem::copy(Data.Path(), before.Path(), std::filesystem::copy_options::recursive);
    Game.reset();
    std::filesystem::remove_all(Data.Path());
    std::filesystem::copy(before.Path(), Data.Path(), std::filesystem::copy_options::recursive);
}

std::unique_ptr<BingoApplicationStandard> LocalGameTest::Open() {
    return std::make_unique<BingoApplicationStandard>(
        Surroundings{ThisDevice, Time, *ShownOn, Network, Outside, nullptr, &Settings, FakeSdks});
}

void LocalGameTest::Step() {
    Network.Step();
    Game->Stage().Step();
    BingoService::ChallengeManager->WaitForDisk();  // so that the data folder can be listed and copied
    Exceptions.ReportExceptions();
}

void LocalGameTest::PlayFor(double seconds) {
    for (const double end = Time.FixedTime() + seconds; Time.FixedTime() < end;)
        Step();
}

bool LocalGameTest::IsMapInSight() {
    const Ref<MapSceneStory>& map = BingoService::SceneMapStory->Scene;
    return map && map->IsRunning() && !BingoService::Popup->InteractionBlocker->IsBlocking();
}

void LocalGameTest::BackOut() {
    auto* const popup = dynamic_cast<Popup*>(BingoService::Screen->GetTopScreen());
    if (!popup || popup->IsTransitioning())
        return;
    if (dynamic_cast<PopupCharacterRescue*>(popup))
        popup->Close();
    else
        popup->OnBack();
}

bool LocalGameTest::IsBallCalled() {
    const std::string state = BingoService::WorldState->GetEntry(WorldStateKeys::GAMESTATE_ACTUAL, "");
    return state == AppState::BINGO_GAME_STATE_PLAY && !BingoService::Game->Balls.empty();
}

void LocalGameTest::DecideMatch(int stars) {
    BingoGame& game = *BingoService::Game;
    BingoGameStatsHandler& stats = game.BingoGameStatsHandler;
    if (stars > 0) {
        const std::int64_t goal = game.Tuning->StarThresholds[std::min(stars, 3) - 1];
        stats.AddScore(ToInt(std::max<std::int64_t>(goal - stats.ScoreTotal(), 0)));
        game.ObjectivesManager.BingosRemaining = 0;
    }
    game.GameplayEnd();
}

Services& LocalGameTest::Server() {
    if (!_server) {
        ServerOptions options = _trial.ForServer({});
        options.Seed = options.Seed.value_or(1);
        options.ReceiptSecret = ReceiptSecret;
        options.ClientSecret = ClientSecret;
        options.Streak = Streak;
        options.PasswordCost = 4;
        _server = std::make_unique<Services>(ChecksumSecret, *ServerTime, options);
        AddAllServices(*_server);
    }
    return *_server;
}

void LocalGameTest::EraseServer() {
    _server.reset();
}

std::int64_t LocalGameTest::UserId() const {
    return FromText<std::int64_t>(BingoService::ClientManager->StoredUserId()).value_or(0);
}

std::int64_t LocalGameTest::Owned(std::int64_t itemDefId) const {
    return BingoService::Inventory->GetQuantity(itemDefId);
}

std::int64_t LocalGameTest::Stored(std::int64_t itemDefId) {
    return Server().Items.Get(UserId(), itemDefId).quantity;
}

}  // namespace bingo
