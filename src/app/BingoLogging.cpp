#include "app/BingoLogging.h"

#include "app/BingoService.h"

namespace bingo {
namespace {

// One that repeats itself each step, while nobody takes the reports, would fill the memory.
constexpr std::size_t ExceptionsMax = 100;

LogLevel LevelOf(LogType type) {
    switch (type) {
        case LogType::Log:
            return LogLevel::Info;
        case LogType::Warning:
            return LogLevel::Warning;
        default:
            return LogLevel::Error;
    }
}

}  // namespace

BingoLogging::BingoLogging() {
    ZarnDebug::OnLog.Add({&_standardStreams, &ZarnDebugLogStd::Handle});
    _before = SetLogListener([this](const LogMessage& message) { Hear(message); });
}

BingoLogging::~BingoLogging() {
    SetLogListener(_before);
    ZarnDebug::OnLog.Remove({&_standardStreams, &ZarnDebugLogStd::Handle});
}

void BingoLogging::Hear(const LogMessage& message) {
    std::string text = message.Text;
    if (!message.StackTrace.empty())
        text += "\n" + message.StackTrace;
    ZarnDebug::Log(LevelOf(message.Type), LogChannel::Engine, std::move(text));

    if (message.Type != LogType::Exception && message.Type != LogType::Assert)
        return;
    const std::scoped_lock guard(_lock);
    if (_exceptions.size() < ExceptionsMax)
        _exceptions.push_back(message);
}

void BingoLogging::ReportExceptions() {
    if (!BingoService::ErrorReporting)
        return;
    std::vector<LogMessage> exceptions;
    {
        const std::scoped_lock guard(_lock);
        exceptions.swap(_exceptions);
    }
    for (const LogMessage& each : exceptions) {
        try {
            BingoService::ErrorReporting->LogException(each.Text, each.StackTrace);
        } catch (const std::exception& error) {
            LogError(std::string("An exception was not reported: ") + error.what());  // not as another one
        }
    }
}

}  // namespace bingo
