#pragma once
#include <vector>

#include "foundation/Log.h"

namespace bingo {

// A log listener that collects all messages during its lifetime, in place of the previous one.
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
