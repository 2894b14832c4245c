#pragma once
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "app/log/ZarnDebug.h"
#include "foundation/Log.h"
#include "foundation/fields/Value.h"

namespace bingo {

// Tells the services what has gone wrong. To report an exception, log it: ExceptionQueue brings it here.
// Reports leave the device, so nothing secret may be in an exception's text.
class IErrorReporting {
  public:
    static constexpr auto SurveyKey = "bingo.survey";  // a preference: the survey has been sent

    virtual ~IErrorReporting() = default;
    virtual bool IsReady() const { return true; }
    virtual void LogException(const std::string& message, const std::string& stackTrace) = 0;
    virtual void LogSurvey() {}  // what device this is; once, and again after an exception was shown

    // These go with each report.
    Text Context;  // the phase of the start
    Value Meta;    // which build this is
};

// Overhears the log as long as it lives, and keeps exceptions and failed assertions for
// BingoService::ErrorReporting.
class ExceptionQueue {
  public:
    ExceptionQueue();
    ExceptionQueue(const ExceptionQueue&) = delete;
    ~ExceptionQueue();

    // For each frame: they may come from any thread, but are reported on this one, once the reporter is
    // ready.
    void ReportExceptions();

  private:
    struct Entry {
        LogMessage Message;
        std::optional<Text> Context;  // in which it came; that of other threads isn't known
    };
    void HandleAssert(const std::string& stackTrace, const LogParts& parts);
    void Add(const LogMessage& message);

    const std::thread::id _thread = std::this_thread::get_id();
    LogListener _before;
    std::mutex _lock;
    std::vector<Entry> _exceptions;
};

}  // namespace bingo
