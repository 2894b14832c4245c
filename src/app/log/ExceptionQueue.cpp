#include "app/log/ExceptionQueue.h"

#include "app/BingoService.h"
#include "foundation/Guard.h"

namespace bingo {
namespace {

// A limit, since an exception that repeats each step would fill the memory until the reporter is ready.
constexpr std::size_t ExceptionsMax = 100;

thread_local bool isReporting = false;  // a failed report mustn't cause another one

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
    std::vector<Entry> exceptions;
    {
        const std::scoped_lock guard(_lock);
        exceptions.swap(_exceptions);
    }
    IErrorReporting& reporting = *BingoService::ErrorReporting;
    const Text contextNow = reporting.Context;
    isReporting = true;
    for (const Entry& each : exceptions) {
        reporting.Context = each.Context.value_or(contextNow);
        Guard([&] { reporting.LogException(each.Message.Text, each.Message.StackTrace); });
    }
    isReporting = false;
    reporting.Context = contextNow;
}

void ExceptionQueue::HandleAssert(const std::string& stackTrace, const LogParts&) {
    Add({LogType::Assert, "Assert", stackTrace});  // without the parts, which may contain secrets
}

void ExceptionQueue::Add(const LogMessage& message) {
    std::optional<Text> context;
    if (std::this_thread::get_id() == _thread && BingoService::ErrorReporting)
        context = BingoService::ErrorReporting->Context;
    const std::scoped_lock guard(_lock);
    if (!isReporting && _exceptions.size() < ExceptionsMax)
        _exceptions.push_back({message, context});
}

}  // namespace bingo
