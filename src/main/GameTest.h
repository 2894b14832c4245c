#pragma once
#include <gtest/gtest.h>

#include <map>

#include "main/LocalGameTest.h"
#include "ui/ScreenManager.h"

namespace bingo {

// A test in the whole game: LocalGameTest, with a player. README.md has an example.
//
// Whatever waits gives up after a minute of the game, and tells what is on the screen.
class GameTest : public testing::Test, public LocalGameTest {
  protected:
    using Result = testing::AssertionResult;
    using Quantities = std::map<std::int64_t, int>;  // by the id of the item

    struct Player {
        int Progress = 0;  // he has won the rooms from 1 to this one, with all that they gave
        Quantities Items;  // in place of what he would have of them
    };

    GameTest();

    // A grown-up who knows the game, logged in and on the map. He has closed whatever met him there.
    // Throws unless he gets there.
    void Start(const Player& player);
    void Start() { Start({}); }
    void Restart() { Start(); }  // the game that runs is killed; he has what the server has kept

    // Time passes.
    Result PlayUntil(const std::function<bool()>& isDone, double patienceSeconds = 60);
    template <class Screen>
    Result WaitFor(double patienceSeconds = 60) {  // until it is on top, and at rest
        return PlayUntil([] { return Top<Screen>() && !Top<Screen>()->IsTransitioning(); }, patienceSeconds);
    }
    Result WaitForMap();  // until it has come into sight; the popups of the arrival may follow
    Result ComeToRest();  // on the map: he backs out of each popup, until no more come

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
    Result EndMatch(int stars);  // DecideMatch, and on to the first popup after its report
    Result PlayMatch(std::int64_t roomId, int stars);  // from beginning to end

    void Give(const Quantities& items);  // he has so many from now on, and the game knows

  private:
    void Store(const Quantities& items);
};

}  // namespace bingo
