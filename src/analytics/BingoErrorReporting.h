#pragma once
#include <filesystem>
#include <set>

#include "app/log/ExceptionQueue.h"

namespace bingo {

class Clock;
class DeviceInfoId;

// Reports exceptions to the services, without waiting for a response. In each run, only the first one with a
// given stack trace is reported. If no request can be made, stores the exception in exception.log, in the
// data folder, replacing the previous one. Never throws.
class BingoErrorReporting : public IErrorReporting {
  public:
    static constexpr auto FileName = "exception.log";

    BingoErrorReporting(DeviceInfoId& deviceId, const Clock& clock) : _deviceId(deviceId), _clock(clock) {}

    bool IsReady() const override;
    void LogException(const std::string& message, const std::string& stackTrace) override;
    void LogSurvey() override;

  private:
    void Send(Date now, const std::string& message, const std::string& stackTrace);
    void KeepInFile(Date now, const std::string& message, const std::string& stackTrace) const;

    DeviceInfoId& _deviceId;
    const Clock& _clock;
    std::set<std::size_t> _stackTraceHashes;  // so all exceptions without a stack trace count as one
};

// Logs an exception. Its report has the given context instead of the current start-up phase.
void LogException(const std::exception& error, const Text& context);

}  // namespace bingo
