#pragma once
#include <functional>

namespace bingo {

class Scene;

// The player sees nothing but the splash, and has nothing to tap.
bool IsStarting();

// Shortens the start of a game that runs in real time; call it before each frame. Each stage of the start
// takes a few steps, and at thirty a second the player would wait for the clock, not for the work. So
// routines get steps in between, but none while a call is on the wire: its patience is counted in steps.
//
// The wait tells whether all calls are done after so many seconds at most, as that of the WebClient does.
void HurryStart(Scene& scene, const std::function<bool(double seconds)>& waitForCalls);

}  // namespace bingo
