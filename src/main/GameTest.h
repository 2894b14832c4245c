#pragma once
#include <gtest/gtest.h>

#include <map>

#include "main/LocalGameTest.h"
#include "ui/ScreenManager.h"

namespace bingo {

// A test of the whole game: LocalGameTest, with a player. README.md has an example.
//
// Each wait gives up after a minute of game time, and reports what is on the screen.
class GameTest : public testing::Test, public LocalGameTest {
  protected:
    using Result = testing::AssertionResult;
    using Quantities = std::map<std::int64_t, int>;  // by the id of the item

    struct Player {
        int Progress = 0;  // rooms 1 to this one are won, and their rewards granted
        Quantities Items;  // replace the quantities that come with the progress
    };

    GameTest();

    // Starts the game as an adult who has played before, and closes every popup that opens on the map. Throws
    // if the map isn't reached.
    void Start(const Player& player);
    void Start() { Start({}); }
    void Restart() { Start(); }  // kills the game first; keeps what the server has stored
    // Links the player's account to a resident of the social network, restarts, and logs in there.
    Result RestartAs(const std::string& resident);

    // These let game time pass.
    Result PlayUntil(const std::function<bool()>& isDone, double timeoutSeconds = 60);
    template <class Screen>
    Result WaitFor(double timeoutSeconds = 60) {  // until it is on top, and not moving
        return PlayUntil([] { return Top<Screen>() && !Top<Screen>()->IsTransitioning(); }, timeoutSeconds);
    }
    Result WaitForMap();  // until it is shown; popups may cover it
    Result ComeToRest();  // waits for the map, and closes popups until no more open

    // What the player does and sees. Look.h explains the paths of objects.
    Result Play(std::string_view taps, double timeoutSeconds = 60);  // a script: see TapScript.h
    Result TapOn(const std::string& path);                           // as soon as it can be reached
    Result OpenRoom(std::int64_t roomId);                            // taps its node, and waits for its popup
    void PressBack();
    Result Shows(std::string_view text);  // whether any text contains it now
    SceneObject& Find(const char* name) { return *Ref<SceneObject>(Game->Stage().Find(name)); }
    template <class Screen>
    static Screen* Top() {  // nullptr if another screen is on top
        return dynamic_cast<Screen*>(BingoService::Screen->GetTopScreen());
    }

    // Matches with all their flows and requests, but decided at the first ball.
    Result BeginMatch(std::int64_t roomId, int cardNumber = 2);  // up to the first ball
    Result WaitForFirstBall();                                   // of a match that is starting
    Result EndMatch(int stars);  // decides the match, and waits for the first popup after it
    Result PlayMatch(std::int64_t roomId, int stars);  // from beginning to end

    void Give(const Quantities& items);  // sets the quantities on the server, and updates the game

  private:
    void Store(const Quantities& items);
};

}  // namespace bingo
