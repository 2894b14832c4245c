#pragma once
#include "foundation/Log.h"

namespace bingo {

// Calls a callback, such as a click handler. Logs its exceptions, so that the game goes on.
template <class Callback>
void Guard(const Callback& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        LogException(error);
    }
}

}  // namespace bingo
