#include "main/GameTest.h"

#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "main/Look.h"
#include "main/TapScript.h"
#include "map/BingoSceneMapStory.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "rewards/challenge/ChallengeManager.h"
#include "server/AllServices.h"
#include "ui/Navigation.h"
#include "ui/PopupSystem.h"

namespace bingo {
namespace {

constexpr const char* ChecksumSecret = "of the test";
constexpr const char* ReceiptSecret = "for receipts of the test";
constexpr const char* ClientSecret = "for adverts of the test";

void Require(const testing::AssertionResult& result, const std::string& what) {
    if (!result)
        throw std::runtime_error(what + ": " + result.message());
}

}  // namespace

GameTest::GameTest() : Network(Time, [this](const WebRequest& request) { return Server().Answer(request); }) {
    Time.SetUtcNow(*FromText<Date>("2027-01-06T12:00:00"));
    Time.SetLocalOffsetMinutes(0);
    GeneralRandom = std::make_unique<SystemRandom>(1);
    Settings.Config = {{"client.ServerUrl", "http://127.0.0.1:1"},
                       {"client.AssetBundleUrl", "http://127.0.0.1:1/bundles"},
                       {"client.ChecksumSecret", ChecksumSecret},
                       {"client.ReceiptSecret", ReceiptSecret},
                       {"client.ClientSecret", ClientSecret},
                       {"BankedReward_Enabled", "0"},
                       {"Offers_MinProgress", "1000"}};  // no offer crosses the way of a test
}

GameTest::~GameTest() = default;

void GameTest::Start(const Player& player) {
    Launch({.Progress = 0});
    Require(PlayUntil([] { return BingoService::ClientManager->IsLoggedIn(); }), "The player can't log in");

    // The start call has not left yet.
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), player.Progress); });
    Store(player.Items);

    Require(ComeToRest(), "The player doesn't come to the map");
}

void GameTest::Launch(const Trial& trial) {
    Kill();
    _trial = trial;
    _trial.ShowsTutorials = ShowsTutorials;
    AppStateController::CurrentAppState = AppStateController::PreviousAppState = {};  // as in a new process
    Game = Open();
    Game->Main(_trial);
}

void GameTest::Kill() {
    if (!Game)
        return;
    BingoService::ChallengeManager->WaitForDisk();  // a file that is being renamed can't be copied
    const TestFolder before;
    std::filesystem::copy(Data.Path(), before.Path(), std::filesystem::copy_options::recursive);
    Game.reset();
    std::filesystem::remove_all(Data.Path());
    std::filesystem::copy(before.Path(), Data.Path(), std::filesystem::copy_options::recursive);
}

std::unique_ptr<BingoApplicationStandard> GameTest::Open() {
    return std::make_unique<BingoApplicationStandard>(
        Surroundings{ThisDevice, Time, Screen, Network, Outside, nullptr, &Settings, Doubles});
}

void GameTest::Step() {
    Network.Step();
    Game->Stage().Step();
    Exceptions.ReportExceptions();
}

void GameTest::PlayFor(double seconds) {
    for (const double end = Time.FixedTime() + seconds; Time.FixedTime() < end;)
        Step();
}

GameTest::Result GameTest::PlayUntil(const std::function<bool()>& isDone, double patienceSeconds) {
    for (const double end = Time.FixedTime() + patienceSeconds; !isDone(); Step())
        if (Time.FixedTime() >= end)
            return testing::AssertionFailure() << "it never came; " << Look(Game->Stage())
                                               << "  log: " << testing::PrintToString(Logged.Texts);
    return testing::AssertionSuccess();
}

GameTest::Result GameTest::WaitForMap() {
    return PlayUntil([] {
        const Ref<MapSceneStory>& map = BingoService::SceneMapStory->Scene;
        return map && map->IsRunning() && !BingoService::Popup->InteractionBlocker->IsBlocking();
    });
}

GameTest::Result GameTest::ComeToRest() {
    constexpr int QuietSteps = Clock::StepsPerSecond;  // longer than the pause between two popups
    int quietSteps = 0;
    const Result isThere = WaitForMap();
    return !isThere ? isThere : PlayUntil([&] {
        if (Popup* const popup = Top<Popup>(); popup && !popup->IsTransitioning())
            popup->OnBack();
        quietSteps = BingoService::Screen->ScreenCount() == 0 ? quietSteps + 1 : 0;
        return quietSteps > QuietSteps;
    });
}

GameTest::Result GameTest::Play(std::string_view taps, double patienceSeconds) {
    TapScript script("taps", taps);
    script.PatienceSeconds = patienceSeconds;
    for (; !script.IsOver(); Step())
        script.Step(Game->Stage());
    script.Finish(Game->Stage());
    return script.HasFailed() ? testing::AssertionFailure() << script.Failure() : testing::AssertionSuccess();
}

GameTest::Result GameTest::TapOn(const std::string& path) {
    std::optional<Vector2> place;
    Result isReached = PlayUntil([&] { return (place = FindTapPlace(Game->Stage(), path)).has_value(); });
    if (isReached) {
        Tap(Game->Stage(), *place);
        Step();
    }
    return isReached << " (" << path << ")";
}

GameTest::Result GameTest::OpenRoom(std::int64_t roomId) {
    const Result isTapped = TapOn(fmt::format("Level{}", roomId));
    return isTapped ? WaitFor<PopupPreGameplay>() : isTapped;
}

void GameTest::PressBack() {
    Game->Stage().Keys.Press(BackKey);
    PlayFor(0.1);
    Game->Stage().Keys.Release(BackKey);
    PlayFor(0.5);
}

GameTest::Result GameTest::Shows(std::string_view text) {
    return Result(IsTextShown(Game->Stage(), text)) << Look(Game->Stage());
}

GameTest::Result GameTest::BeginMatch(std::int64_t roomId, int cardNumber) {
    BingoService::Navigation->PlayMatch({.HasPlayed = true,
                                         .RoomId = roomId,
                                         .CardNumber = cardNumber,
                                         .CharacterTeam = BingoService::CharacterTeam->GetSelected()});
    return WaitForFirstBall();
}

GameTest::Result GameTest::WaitForFirstBall() {
    return PlayUntil([] {
        const std::string state = BingoService::WorldState->GetEntry(WorldStateKeys::GAMESTATE_ACTUAL, "");
        return state == AppState::BINGO_GAME_STATE_PLAY && !BingoService::Game->Balls.empty();
    });
}

void GameTest::DecideMatch(int stars) {
    BingoGame& game = *BingoService::Game;
    BingoGameStatsHandler& stats = game.BingoGameStatsHandler;
    while (stats.GetStar(stats.ScoreTotal()) < std::min(stars, 3))
        stats.AddScore(50);
    if (stars > 0)
        game.ObjectivesManager.BingosRemaining = 0;
    game.GameplayEnd();
}

GameTest::Result GameTest::EndMatch(int stars) {
    DecideMatch(stars);
    bool hasEnded = false;
    const auto onEnd = [&](const OnGameplayEnd&) { hasEnded = true; };
    BingoService::EventBus->AddListener<OnGameplayEnd>(&onEnd);
    const Result result = PlayUntil([&] { return hasEnded && BingoService::Screen->ScreenCount() == 0; });
    BingoService::EventBus->RemoveListener<OnGameplayEnd>(&onEnd);
    return result ? WaitFor<UIScreen>() : result;
}

GameTest::Result GameTest::PlayMatch(std::int64_t roomId, int stars) {
    const Result hasBegun = BeginMatch(roomId);
    return hasBegun ? EndMatch(stars) : hasBegun;
}

Services& GameTest::Server() {
    if (!_server) {
        ServerOptions options = _trial.ForServer({});
        options.Seed = options.Seed.value_or(1);
        options.ReceiptSecret = ReceiptSecret;
        options.ClientSecret = ClientSecret;
        options.Streak = Streak;
        options.PasswordCost = 4;
        _server = std::make_unique<Services>(ChecksumSecret, Time, options);
        AddAllServices(*_server);
    }
    return *_server;
}

void GameTest::EraseServer() {
    _server.reset();
}

std::int64_t GameTest::UserId() const {
    return FromText<std::int64_t>(BingoService::ClientManager->StoredUserId()).value_or(0);
}

std::int64_t GameTest::Owned(std::int64_t itemDefId) const {
    return BingoService::Inventory->GetQuantity(itemDefId);
}

std::int64_t GameTest::Stored(std::int64_t itemDefId) {
    return Server().Items.Get(UserId(), itemDefId).quantity;
}

void GameTest::Give(const Quantities& items) {
    Store(items);
    const Ticket sync = BingoService::Online->SyncUserState();
    Require(PlayUntil([&] { return sync.Set.HasCompletionTicket(sync.Id); }), "The items don't arrive");
}

void GameTest::Store(const Quantities& items) {
    for (const auto [itemDefId, quantity] : items)
        if (!Succeeded(Server().Items.SetQuantity(UserId(), itemDefId, quantity)))
            throw std::runtime_error(fmt::format("Nobody can have {} of item {}", quantity, itemDefId));
}

}  // namespace bingo
