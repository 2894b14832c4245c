#pragma once
#include <fmt/format.h>

#include <atomic>
#include <map>

#include "foundation/Event.h"
#include "foundation/StackTrace.h"
#include "foundation/fields/Fields.h"

namespace bingo {

// What a message is about. Any other number is a channel too, silent until it is given a level.
ENUM(Channel, Undefined, Art, Audio, Net, Events, Analytics, Ui, Game, Localization, Data, Social, Engine,
     Tools, Onboarding, Performance, Purchasing, Ai)
// From quiet to chatty.
ENUM(Level, Silent, Fatal, Error, Warning, Info, Debug, Verbose)

using LogParts = std::vector<Text>;  // a null part is absent

// A message on its way to the sinks.
struct LogLine {
    bingo::Level Level;
    bingo::Channel Channel;
    LogParts Parts;
};

// The log by subject, for notes that help while one works on it. LogWarning and its like arrive here too, on
// the channel Engine. A part is anything that fmt can format.
//
//     ZarnDebug::Log(Level::Debug, Channel::Net, "queued", url, attempt);
//     ZarnDebug::ChannelLevelMap[Channel::Net] = Level::Warning;  // no longer heard
class ZarnDebug {
  public:
    // Both from any thread. Listeners hear one message at a time, and are not heard themselves.
    static void Log(Level level, Channel channel, const auto&... parts) {
        LogInternal({level, channel, {ToPart(parts)...}});
    }
    static void Assert(bool condition, const auto&... parts) {
        if (!condition)
            AssertInternal(StackTrace(), {ToPart(parts)...});
    }
    static inline std::atomic<bool> LoggingEnabled = true;
    static inline std::atomic<bool> AssertEnabled = true;

    // These are set before other threads begin; BingoLogging fills the maps.
    static inline Event<LogLine> OnLog;
    static inline Event<std::string /* stack trace */, LogParts> OnAssert;
    static inline std::map<Channel, Level> ChannelLevelMap;  // the most detailed that passes
    static inline std::map<Channel, std::string> ChannelNameMap;
    static inline std::map<Channel, std::string> ChannelColourMap;  // "#RRGGBB"

  private:
    static Text ToPart(const auto& part) { return fmt::format("{}", part); }
    static Text ToPart(const Text& part) { return part; }
    static Text ToPart(std::nullptr_t) { return {}; }
    static void LogInternal(const LogLine& line);
    static void AssertInternal(const std::string& stackTrace, const LogParts& parts);
};

}  // namespace bingo
