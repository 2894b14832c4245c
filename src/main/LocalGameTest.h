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

// The whole game, with its server in the same process and on the same clock: for GameTest, and for tools,
// which are built without the tests' library too.
//
// It begins on Wednesday, 6 January 2027, at noon, and its chance is the same in each run.
class LocalGameTest {
  public:
    LocalGameTest();
    ~LocalGameTest();

    void Launch(const Trial& trial = {});  // as ./play does, in place of a running game; no step is taken yet
    void Kill();                           // it has no time to save anything
    std::unique_ptr<BingoApplicationStandard> Open();  // only its services, with nothing on the screen

    // Time passes.
    void Step();
    void PlayFor(double seconds);
    void SkipTime(TimeSpan span) { Time.Skip(span); }  // no step is taken

    static bool IsMapInSight();          // the story's, and it takes touches unless a popup lies over it
    static bool IsBallCalled();          // a match is being played, and has had its first
    static void DecideMatch(int stars);  // it ends with its next tick: won with 1 to 3 stars, or lost with 0
    static void BackOut();  // of the popup on top, if it is at rest; also of a rescue, which no key leaves

    // The server. It is made when it is first needed, with the options of that launch, and outlives each
    // game.
    Services& Server();
    void EraseServer();  // with all accounts
    std::int64_t UserId() const;
    std::int64_t Owned(std::int64_t itemDefId) const;  // as the game has it
    std::int64_t Stored(std::int64_t itemDefId);       // as the server has it

    LogTest Logged;
    ExceptionQueue Exceptions;
    ThrowAwayFolder Data;
    Device ThisDevice{.PersistentDataFolder = Data.Path()};
    Clock Time;
    const Clock* ServerTime = &Time;  // a server on another machine has its own
    CanvasTest Screen;
    Canvas* ShownOn = &Screen;  // another one must outlive the game
    HeadlessDesktop Outside;
    NetworkTest Network;
    NetworkTest::Answerer Wire;           // to the server, in place of a call within the process
    std::optional<EarlierStreak> Streak;  // set it before the start, or no day pays and no calendar opens
    bool ShowsTutorials = false;    // else they and the story's scenes count as done, from the next launch on
    Sdks Doubles;                   // in place of the stand-ins, from the next launch on
    ManualConfigProvider Settings;  // over those of the game and the server: Settings.Config["key"] = "value"

  private:
    Trial _trial;  // of the last launch
    std::unique_ptr<Services> _server;

  public:
    std::unique_ptr<BingoApplicationStandard> Game;  // the first to end
};

}  // namespace bingo
