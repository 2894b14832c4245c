#pragma once
#include <functional>

namespace bingo {

class Scene;

// Returns whether the player sees only the splash, with nothing to tap.
bool IsStarting();

// Shortens the start of a game that runs in real time; call it before each frame. The start is a chain of
// short stages, and at 30 steps a second the player would wait for the clock, not for the work. So this gives
// routines extra steps, but none while a request is pending, because its time-out is counted in steps.
//
// waitForCalls waits at most the given time, and returns whether all requests are done, like WebClient::Wait.
void HurryStart(Scene& scene, const std::function<bool(double seconds)>& waitForCalls);

}  // namespace bingo
