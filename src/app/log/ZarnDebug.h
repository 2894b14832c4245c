#pragma once
#include <fmt/format.h>

#include <atomic>
#include <map>

#include "foundation/Event.h"
#include "foundation/StackTrace.h"
#include "foundation/fields/Fields.h"

namespace bingo {

// The subject of a message. Other numbers are channels too, silent until they have a level.
ENUM(Channel, Undefined, Art, Audio, Net, Events, Analytics, Ui, Game, Localization, Data, Social, Engine,
     Tools, Onboarding, Performance, Purchasing, Ai)
// The levels of messages, from least to most detailed.
ENUM(Level, Silent, Fatal, Error, Warning, Info, Debug, Verbose)

using LogParts = std::vector<Text>;  // nullptr becomes an absent Text

// A message for the sinks.
struct LogLine {
    bingo::Level Level;
    bingo::Channel Channel;
    LogParts Parts;
};

// The log by subject, for debugging. LogWarning and the like arrive here too, on the channel Engine. A part
// is anything that fmt can format.
//
//     ZarnDebug::Log(Level::Debug, Channel::Net, "queued", url, attempt);
//     ZarnDebug::ChannelLevelMap[Channel::Net] = Level::Warning;  // drops the message above from now on
class ZarnDebug {
  public:
    // Can be called from any thread. Listeners get one message at a time. What a listener of OnLog logs is
    // dropped.
    static void Log(Level level, Channel channel, const auto&... parts) {
        LogInternal({level, channel, {ToPart(parts)...}});
    }
    static void Assert(bool condition, const auto&... parts) {
        if (!condition)
            AssertInternal(StackTrace(), {ToPart(parts)...});
    }
    static inline std::atomic<bool> LoggingEnabled = true;
    static inline std::atomic<bool> AssertEnabled = true;

    // Set these before other threads start; BingoLogging fills the maps.
    static inline Event<LogLine> OnLog;
    static inline Event<std::string /* stack trace */, LogParts> OnAssert;
    static inline std::map<Channel, Level> ChannelLevelMap;  // the most detailed level that passes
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
