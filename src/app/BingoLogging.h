#pragma once
#include <mutex>
#include <vector>

#include "app/LogSinks.h"
#include "foundation/Log.h"

namespace bingo {

// What error reports are made of. They leave the device, so nothing secret may stand in an exception's text.
class IErrorReporting {
  public:
    virtual ~IErrorReporting() = default;
    virtual void LogException(const std::string& message, const std::string& stackTrace) = 0;
};

// Takes over the log as long as it lives, from the first line of the program: writes it to the standard
// streams, and hands exceptions to BingoService::ErrorReporting.
class BingoLogging {
  public:
    BingoLogging();
    BingoLogging(const BingoLogging&) = delete;
    ~BingoLogging();

    // For each frame: exceptions may come from any thread, but are reported on this one.
    void ReportExceptions();

  private:
    void Hear(const LogMessage& message);

    ZarnDebugLogStd _standardStreams;
    LogListener _before;
    std::mutex _lock;
    std::vector<LogMessage> _exceptions;  // not reported yet
};

}  // namespace bingo
