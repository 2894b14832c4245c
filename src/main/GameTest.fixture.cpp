#include "main/GameTest.h"

#include "main/Look.h"
#include "main/TapScript.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "online/records/ExternalIdentity.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "server/AllServices.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

void Require(const testing::AssertionResult& result, const std::string& what) {
    if (!result)
        throw std::runtime_error(what + ": " + result.message());
}

}  // namespace

GameTest::GameTest() {
    // Keeps CatchUp from reacting to failures, since tests need to see what they leave behind.
    Settings.Config["Timing_CatchUp"] = "1000000";
    Settings.Config["BankedReward_Enabled"] = "0";
    for (const char* const setting : {"Offers_MinProgress", "Offers_LowFundsMinProgress"})
        Settings.Config[setting] = "1000";  // no offers, unless a test lowers it
}

void GameTest::Start(const Player& player) {
    Launch({.Progress = 0});
    Require(PlayUntil([] { return BingoService::ClientManager->IsLoggedIn(); }), "The player can't log in");

    // Store this before the game sends /bnstart, whose response then includes it.
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), player.Progress); });
    Store(player.Items);

    Require(ComeToRest(), "The player doesn't reach the map");
}

GameTest::Result GameTest::RestartAs(const std::string& resident) {
    const auto& residents = Server().Content->Tables.Neighbours;
    Server().Identities.Link(UserId(), ExternalIdentityProvider::Facebook,
                             FindBy(residents, &ServerNeighbour::Name, resident)->Id);
    Launch();
    const Result isLoggedIn = TapOn("StandInDialog/" + resident);
    return isLoggedIn ? ComeToRest() : isLoggedIn;
}

GameTest::Result GameTest::PlayUntil(const std::function<bool()>& isDone, double timeoutSeconds) {
    for (const double end = Time.FixedTime() + timeoutSeconds; !isDone(); Step())
        if (Time.FixedTime() >= end)
            return testing::AssertionFailure() << "it never came; " << Look(Game->Stage())
                                               << "  log: " << testing::PrintToString(Logged.Texts);
    return testing::AssertionSuccess();
}

GameTest::Result GameTest::WaitForMap() {
    return PlayUntil(IsMapInSight);
}

GameTest::Result GameTest::ComeToRest() {
    constexpr int QuietSteps = Clock::StepsPerSecond;  // longer than the pause between two popups
    int quietSteps = 0;
    const Result isThere = WaitForMap();
    return !isThere ? isThere : PlayUntil([&] {
        BackOut();
        quietSteps = BingoService::Screen->ScreenCount() == 0 ? quietSteps + 1 : 0;
        return quietSteps > QuietSteps;
    });
}

GameTest::Result GameTest::Play(std::string_view taps, double timeoutSeconds) {
    TapScript script("taps", taps);
    script.TimeoutSeconds = timeoutSeconds;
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
    return PlayUntil(IsBallCalled);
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
