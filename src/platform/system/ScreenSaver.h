#pragma once

namespace bingo {

// Keeps the display on while nothing is touched. Does nothing without a window.
void KeepDisplayAwake(bool isKeptAwake);

}  // namespace bingo
