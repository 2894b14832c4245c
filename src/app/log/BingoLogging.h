#pragma once
#include "app/log/LogSinks.h"
#include "foundation/Log.h"

namespace bingo {

// The program's log. Create it first. While it lives, it writes to the standard streams.
class BingoLogging {
  public:
    BingoLogging();
    BingoLogging(const BingoLogging&) = delete;
    ~BingoLogging();

    static void SetChannels(Level level);  // for all named channels
    static void SetChannel(Channel channel, Level level, std::string name, std::string colour);

  private:
    void HandleGlobalLog(const LogMessage& message);
    void HandleAssertLog(const std::string& stackTrace, const LogParts& parts);

    ZarnDebugLogStd _standardStreams;
    LogListener _before;
};

}  // namespace bingo
