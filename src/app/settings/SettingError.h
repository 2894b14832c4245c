#pragma once
#include <stdexcept>

namespace bingo {

// A setting that makes no sense, and which no default may replace. The player is told that it is not his
// connection.
struct SettingError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace bingo
