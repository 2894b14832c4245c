#pragma once
#include <gtest/gtest.h>

#include <map>

#include "app/BingoService.h"
#include "app/log/ExceptionQueue.h"
#include "app/settings/IConfigProvider.h"
#include "foundation/LogTest.h"
#include "foundation/saving/FilesTest.h"
#include "main/BingoApplicationStandard.h"
#include "main/NetworkTest.h"
#include "platform/drawing/CanvasTest.h"
#include "ui/ScreenManager.h"

namespace bingo {

class Services;

// The whole game, with its server in the same process and on the same clock. README.md has an example.
//
// Each test begins on Wednesday, 6 January 2027, at noon, and its chance is the same in each run. Whatever
// waits gives up after a minute of the game, and tells what is on the screen.
class GameTest : public testing::Test {
  protected:
    using Result = testing::AssertionResult;
    using Quantities = std::map<std::int64_t, int>;  // by the id of the item

    struct Player {
        int Progress = 0;  // he has won the rooms from 1 to this one, with all that they gave
        Quantities Items;  // in place of what he would have of them
    };

    GameTest();
    ~GameTest() override;

    // A grown-up who knows the game, logged in and on the map. He has closed whatever met him there.
    // Throws unless he gets there.
    void Start(const Player& player);
    void Start() { Start({}); }
    void Restart() { Start(); }  // the game that runs is killed; he has what the server has kept

    void Launch(const Trial& trial = {});  // as ./play does, in place of a running game; no step is taken yet
    void Kill();                           // it has no time to save anything
    std::unique_ptr<BingoApplicationStandard> Open();  // only its services, with nothing on the screen

    // Time passes.
    void Step();
    void PlayFor(double seconds);
    Result PlayUntil(const std::function<bool()>& isDone, double patienceSeconds = 60);
    template <class Screen>
    Result WaitFor(double patienceSeconds = 60) {  // until it is on top, and at rest
        return PlayUntil([] { return Top<Screen>() && !Top<Screen>()->IsTransitioning(); }, patienceSeconds);
    }
    Result WaitForMap();  // until it has come into sight; the popups of the arrival may follow
    Result ComeToRest();  // on the map: he backs out of each popup, until no more come
    void SkipTime(TimeSpan span) { Time.SetUtcNow(Time.UtcNow() + span); }  // no step is taken

    // What he does and sees. Objects are named as Look.h tells.
    Result Play(std::string_view taps, double patienceSeconds = 60);  // a script: see TapScript.h
    Result TapOn(const std::string& path);                            // as soon as a tap reaches it
    Result OpenRoom(std::int64_t roomId);                             // its lantern, up to its popup
    void PressBack();
    Result Shows(std::string_view text);  // now, also as a part of one
    SceneObject& Find(const char* name) { return *Ref<SceneObject>(Game->Stage().Find(name)); }
    template <class Screen>
    static Screen* Top() {  // none when another one is on top
        return dynamic_cast<Screen*>(BingoService::Screen->GetTopScreen());
    }

    // Matches, with all their flows and requests but without their balls.
    Result BeginMatch(std::int64_t roomId, int cardNumber = 2);  // up to the first ball
    Result WaitForFirstBall();                                   // of one that is on its way
    void DecideMatch(int stars);  // it ends with its next tick: won with 1 to 3 stars, or lost with 0
    Result EndMatch(int stars);   // the same, and on to the first popup after its report
    Result PlayMatch(std::int64_t roomId, int stars);  // from beginning to end

    // The server. It is made when it is first needed, with the options of that launch, and outlives each
    // game.
    Services& Server();
    void EraseServer();  // with all accounts
    std::int64_t UserId() const;
    std::int64_t Owned(std::int64_t itemDefId) const;  // as the game has it
    std::int64_t Stored(std::int64_t itemDefId);       // as the server has it
    void Give(const Quantities& items);                // he has so many from now on, and the game knows

    LogTest Logged;
    ExceptionQueue Exceptions;
    TestFolder Data;
    Device ThisDevice{.PersistentDataFolder = Data.Path()};
    Clock Time;
    CanvasTest Screen;
    DesktopTest Outside;
    NetworkTest Network;
    std::optional<EarlierStreak> Streak;  // set it before the start, or no day pays and no calendar opens
    bool ShowsTutorials = false;    // else they and the story's scenes count as done, from the next launch on
    Sdks Doubles;                   // in place of the stand-ins, from the next launch on
    ManualConfigProvider Settings;  // over those of the game and the server: Settings.Config["key"] = "value"

  private:
    void Store(const Quantities& items);

    Trial _trial;  // of the last launch
    std::unique_ptr<Services> _server;

  protected:
    std::unique_ptr<BingoApplicationStandard> Game;  // the first to end
};

}  // namespace bingo
