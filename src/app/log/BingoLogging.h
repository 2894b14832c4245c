#pragma once
#include <mutex>
#include <vector>

#include "app/log/LogSinks.h"
#include "foundation/Log.h"

namespace bingo {

// What error reports are made of. They leave the device, so nothing secret may stand in an exception's text.
class IErrorReporting {
  public:
    virtual ~IErrorReporting() = default;
    virtual void LogException(const std::string& message, const std::string& stackTrace) = 0;
};

// Takes over the log as long as it lives, from the first line of the program: opens all channels, writes them
// to the standard streams, and hands exceptions and failed assertions to BingoService::ErrorReporting.
class BingoLogging {
  public:
    BingoLogging();
    BingoLogging(const BingoLogging&) = delete;
    ~BingoLogging();

    // For each frame: exceptions may come from any thread, but are reported on this one.
    void ReportExceptions();

    static void SetChannels(Level level);  // all that have a name
    static void SetChannel(Channel channel, Level level, std::string name, std::string colour);

  private:
    void HandleGlobalLog(const LogMessage& message);
    void HandleAssertLog(const std::string& stackTrace, const LogParts& parts);
    void QueueReport(const LogMessage& message);

    ZarnDebugLogStd _standardStreams;
    LogListener _before;
    std::mutex _lock;
    std::vector<LogMessage> _exceptions;  // not reported yet
};

}  // namespace bingo
