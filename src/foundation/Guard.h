#pragma once
#include <cstdio>
#include <exception>

#include "foundation/Event.h"

namespace bingo {

// Without a listener a mistake goes to stderr, so that none is lost.
inline void Report(const Event<std::exception>& onError, const std::exception& error) {
    if (onError.IsEmpty())
        std::fprintf(stderr, "%s\n", error.what());
    onError.Raise(error);
}

// Runs a hook, a click or an answer from outside: what it throws is reported, and the game goes on.
template <class Callback>
void Guard(const Event<std::exception>& onError, const Callback& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        Report(onError, error);
    }
}

}  // namespace bingo
