#pragma once
#include <exception>
#include <string>

namespace bingo {

// The calls that led here, the innermost first, a line each: "  at Hopper::Pull (Hopper.cpp:12)". File and
// line need a build that knows them; any other tells how far into the function it was: "(+0x2f)".
std::string StackTrace();

// Those that led to its throw, as long as it is the last exception of this thread. Empty otherwise.
std::string StackTraceOf(const std::exception& error);

}  // namespace bingo
