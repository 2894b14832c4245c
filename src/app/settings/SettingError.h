#pragma once
#include <stdexcept>

namespace bingo {

// An invalid setting that no default may replace. The error popup then blames the settings.
struct SettingError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace bingo
