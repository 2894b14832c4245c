#pragma once
#include <exception>
#include <string>

namespace bingo {

// Returns the calls that led here, innermost first, in lines like "  at bingo::Hopper::Pull (Hopper.cpp:12)".
// Without debug information, the offset within the function replaces file and line: "(+0x2f)".
std::string StackTrace();

// Returns the calls that led to the throw of an exception. Empty unless it was the last throw on this thread.
std::string StackTraceOf(const std::exception& error);

}  // namespace bingo
