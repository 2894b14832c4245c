#include "app/log/BingoLogging.h"

#include <csignal>

namespace bingo {
namespace {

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
    std::signal(SIGPIPE, SIG_IGN);  // the reader of the log may exit before the game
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
}

void BingoLogging::HandleAssertLog(const std::string& stackTrace, const LogParts& parts) {
    std::string text = "Assert";
    for (const std::string& part : parts)
        text += ' ' + part;
    ZarnDebug::Log(Level::Error, Channel::Undefined, WithStack(text, stackTrace));
}

}  // namespace bingo
