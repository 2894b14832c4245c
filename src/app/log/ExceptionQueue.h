#pragma once
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "app/log/ZarnDebug.h"
#include "foundation/Log.h"
#include "foundation/fields/Value.h"

namespace bingo {

// The error reports to the services. To report an exception, log it: ExceptionQueue passes it on. Reports
// may leave the device, so an exception's text must contain no secrets.
class IErrorReporting {
  public:
    static constexpr auto SurveyKey = "bingo.survey";  // the preference that marks the survey as sent

    virtual ~IErrorReporting() = default;
    virtual bool IsReady() const { return true; }
    virtual void LogException(const std::string& message, const std::string& stackTrace) = 0;
    virtual void LogSurvey() {}  // reports the device: once, and again after an exception was shown

    // Sent with each report.
    Text Context;  // the start-up phase, or the purchase that failed
    Value Meta;    // the build
};

// Exceptions and failed assertions of the log, kept for BingoService::ErrorReporting while this lives.
class ExceptionQueue {
  public:
    ExceptionQueue();
    ExceptionQueue(const ExceptionQueue&) = delete;
    ~ExceptionQueue();

    // Call this each frame. Exceptions of all threads are reported on this one, once the reporter is ready.
    void ReportExceptions();

  private:
    struct Entry {
        LogMessage Message;
        std::optional<Text> Context;  // when it was logged; unknown for other threads
    };
    void HandleAssert(const std::string& stackTrace, const LogParts& parts);
    void Add(const LogMessage& message);

    const std::thread::id _thread = std::this_thread::get_id();
    LogListener _before;
    std::mutex _lock;
    std::vector<Entry> _exceptions;
};

}  // namespace bingo
