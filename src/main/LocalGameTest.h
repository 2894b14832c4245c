#pragma once
#include "app/BingoService.h"
#include "app/log/ExceptionQueue.h"
#include "app/settings/IConfigProvider.h"
#include "foundation/LogTest.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "main/BingoApplicationStandard.h"
#include "main/NetworkTest.h"
#include "platform/drawing/CanvasTest.h"

namespace bingo {

class Services;

// The whole game, with its server in the same process and on the same clock. GameTest builds on it, and so do
// tools, which don't link the test library.
//
// Starts on Wednesday, 6 January 2027, at noon, with the same cards, balls and prizes in each run.
class LocalGameTest {
  public:
    LocalGameTest();
    ~LocalGameTest();

    void Launch(const Trial& trial = {});  // like ./play, in place of a running game; takes no step yet
    void Kill();                           // without letting the game save anything
    std::unique_ptr<BingoApplicationStandard> Open();  // creates the services, but doesn't start the game

    // These let game time pass.
    void Step();
    void PlayFor(double seconds);
    void SkipTime(TimeSpan span) { Time.Skip(span); }  // takes no step

    static bool IsMapInSight();          // the story's map; it takes touches unless a popup covers it
    static bool IsBallCalled();          // a match is being played, and its first ball was called
    static void DecideMatch(int stars);  // ends it in the next tick: a win with 1 to 3 stars, a defeat with 0
    // Presses back on the top popup, unless it is moving. Also closes a rescue offer, which ignores that key.
    static void BackOut();

    // The server. Created when first needed, with the options of the last launch; outlives each game.
    Services& Server();
    void EraseServer();  // with all accounts
    std::int64_t UserId() const;
    std::int64_t Owned(std::int64_t itemDefId) const;  // in the game
    std::int64_t Stored(std::int64_t itemDefId);       // on the server

    LogTest Logged;
    ExceptionQueue Exceptions;
    ThrowAwayFolder Data;
    Device ThisDevice{.PersistentDataFolder = Data.Path()};
    Clock Time;
    const Clock* ServerTime = &Time;  // replace it if the server has a clock of its own
    CanvasTest Screen;
    Canvas* ShownOn = &Screen;  // a replacement must outlive the game
    HeadlessDesktop Outside;
    NetworkTest Network;
    NetworkTest::Responder
        Wire;  // optional: sends requests to the server; by default they are function calls
    std::optional<EarlierStreak> Streak;  // set it before the first launch, or there are no daily rewards
    bool ShowsTutorials = false;  // if false, they and story scenes count as done; applies to the next launch
    Sdks FakeSdks;                // replace the stand-ins from the next launch on
    // Overrides the game's settings, but not the server's own: Settings.Config["key"] = "value"
    ManualConfigProvider Settings;

  private:
    Trial _trial;  // of the last launch
    std::unique_ptr<Services> _server;

  public:
    std::unique_ptr<BingoApplicationStandard> Game;  // last, so destroyed first
};

}  // namespace bingo
