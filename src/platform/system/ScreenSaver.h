#pragma once

namespace bingo {

// Keeps the display from going dark while nothing is touched. Without a window it does nothing.
void KeepDisplayAwake(bool isKeptAwake);

}  // namespace bingo
