#pragma once
#include <vector>

#include "foundation/Log.h"

namespace bingo {

// Collects what is logged while it lives, in place of the listener before it.
class LogTest {
  public:
    LogTest() {
        _before = SetLogListener([this](const LogMessage& message) { Texts.push_back(message.Text); });
    }
    ~LogTest() { SetLogListener(_before); }
    std::vector<std::string> Texts;

  private:
    LogListener _before;
};

}  // namespace bingo
