#include "app/log/BingoLogging.h"

#include "app/BingoService.h"

namespace bingo {
namespace {

// One that repeats itself each step, while nobody takes the reports, would fill the memory.
constexpr std::size_t ExceptionsMax = 100;

Level LevelOf(LogType type) {
    switch (type) {
        case LogType::Log:
            return Level::Info;
        case LogType::Warning:
            return Level::Warning;
        default:
            return Level::Error;
    }
}

std::string WithStack(const std::string& text, const std::string& stackTrace) {
    return stackTrace.empty() ? text : text + "\n" + stackTrace;
}

}  // namespace

BingoLogging::BingoLogging() {
    SetChannels(Level::Verbose);
    ZarnDebug::OnLog.Add({&_standardStreams, &ZarnDebugLogStd::Handle});
    ZarnDebug::OnAssert.Add({this, &BingoLogging::HandleAssertLog});
    _before = SetLogListener([this](const LogMessage& message) { HandleGlobalLog(message); });
}

BingoLogging::~BingoLogging() {
    SetLogListener(_before);
    ZarnDebug::OnAssert.Remove({this, &BingoLogging::HandleAssertLog});
    ZarnDebug::OnLog.Remove({&_standardStreams, &ZarnDebugLogStd::Handle});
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

void BingoLogging::SetChannels(Level level) {
    for (const auto& [name, value] : TypeOf<Channel>().Names)
        SetChannel(Channel(value), level, name,
                   fmt::format("#{:06X}", std::hash<std::string>()(name) & 0xFFFFFF));
}

void BingoLogging::SetChannel(Channel channel, Level level, std::string name, std::string colour) {
    ZarnDebug::ChannelLevelMap[channel] = level;
    ZarnDebug::ChannelNameMap[channel] = std::move(name);
    ZarnDebug::ChannelColourMap[channel] = std::move(colour);
}

void BingoLogging::HandleGlobalLog(const LogMessage& message) {
    ZarnDebug::Log(LevelOf(message.Type), Channel::Engine, WithStack(message.Text, message.StackTrace));
    if (message.Type == LogType::Exception || message.Type == LogType::Assert)
        QueueReport(message);
}

void BingoLogging::HandleAssertLog(const std::string& stackTrace, const LogParts& parts) {
    std::string text = "Assert";
    for (const std::string& part : parts)
        text += ' ' + part;
    ZarnDebug::Log(Level::Error, Channel::Undefined, WithStack(text, stackTrace));
    QueueReport({LogType::Assert, "Assert", stackTrace});  // the parts stay on the device
}

void BingoLogging::QueueReport(const LogMessage& message) {
    const std::scoped_lock guard(_lock);
    if (_exceptions.size() < ExceptionsMax)
        _exceptions.push_back(message);
}

}  // namespace bingo
