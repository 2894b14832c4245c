#pragma once
#include "app/log/LogSinks.h"
#include "foundation/Log.h"

namespace bingo {

// Takes over the log as long as it lives, from the first line of the program: opens all channels, and writes
// them to the standard streams.
class BingoLogging {
  public:
    BingoLogging();
    BingoLogging(const BingoLogging&) = delete;
    ~BingoLogging();

    static void SetChannels(Level level);  // all that have a name
    static void SetChannel(Channel channel, Level level, std::string name, std::string colour);

  private:
    void HandleGlobalLog(const LogMessage& message);
    void HandleAssertLog(const std::string& stackTrace, const LogParts& parts);

    ZarnDebugLogStd _standardStreams;
    LogListener _before;
};

}  // namespace bingo
