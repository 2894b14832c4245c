#pragma once
#include <filesystem>
#include <set>

#include "app/log/ExceptionQueue.h"

namespace bingo {

class Clock;
class DeviceInfoId;

// Sends each exception to the services, once in a run, and waits for no answer. The last one that could not
// even be sent off is in exception.log, in the data folder. It never throws.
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
    std::set<std::size_t> _stackTraceHashes;  // so all that have no stack count as one
};

// Its report names that context, in place of the phase of the start.
void LogException(const std::exception& error, const Text& context);

}  // namespace bingo
