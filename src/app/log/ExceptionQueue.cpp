#include "app/log/ExceptionQueue.h"

#include "app/BingoService.h"
#include "foundation/Guard.h"

namespace bingo {
namespace {

// One that repeats itself each step, while nobody takes the reports, would fill the memory.
constexpr std::size_t ExceptionsMax = 100;

thread_local bool isReporting = false;  // a report that fails must not make the next

}  // namespace

ExceptionQueue::ExceptionQueue() {
    ZarnDebug::OnAssert.Add({this, &ExceptionQueue::HandleAssert});
    _before = SetLogListener([this](const LogMessage& message) {
        _before(message);
        if (message.Type == LogType::Exception || message.Type == LogType::Assert)
            Add(message);
    });
}

ExceptionQueue::~ExceptionQueue() {
    SetLogListener(_before);
    ZarnDebug::OnAssert.Remove({this, &ExceptionQueue::HandleAssert});
}

void ExceptionQueue::ReportExceptions() {
    if (!BingoService::ErrorReporting || !BingoService::ErrorReporting->IsReady())
        return;
    std::vector<LogMessage> exceptions;
    {
        const std::scoped_lock guard(_lock);
        exceptions.swap(_exceptions);
    }
    isReporting = true;
    for (const LogMessage& each : exceptions)
        Guard([&] { BingoService::ErrorReporting->LogException(each.Text, each.StackTrace); });
    isReporting = false;
}

void ExceptionQueue::HandleAssert(const std::string& stackTrace, const LogParts&) {
    Add({LogType::Assert, "Assert", stackTrace});  // the parts stay on the device
}

void ExceptionQueue::Add(const LogMessage& message) {
    const std::scoped_lock guard(_lock);
    if (!isReporting && _exceptions.size() < ExceptionsMax)
        _exceptions.push_back(message);
}

}  // namespace bingo
