#pragma once
#include "foundation/Log.h"

namespace bingo {

// Runs a hook, a click or an answer from outside: what it throws is logged, and the game goes on.
template <class Callback>
void Guard(const Callback& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        LogException(error);
    }
}

}  // namespace bingo
