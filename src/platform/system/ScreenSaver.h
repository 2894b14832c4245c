#pragma once

namespace bingo {

// Sets whether the display stays on while nothing is touched. Does nothing without a window.
void KeepDisplayAwake(bool isKeptAwake);

}  // namespace bingo
