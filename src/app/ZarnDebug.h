#pragma once
#include <map>

#include "foundation/Event.h"
#include "foundation/Fields.h"

namespace bingo {

ENUM(LogChannel, Undefined, Art, Audio, Net, Events, Analytics, Ui, Game, Localization, Data, Social, Engine,
     Tools, Onboarding, Performance, Purchasing, Ai)
ENUM(LogLevel, Silent, Fatal, Error, Warning, Info, Debug, Verbose)

struct LogLine {
    LogLevel Level;
    LogChannel Channel;
    std::string Text;
};

// The log by subject, for notes that help while one works on it. LogWarning and its like arrive here too, on
// the channel Engine.
//
//     ZarnDebug::Log(LogLevel::Debug, LogChannel::Net, "queued: " + url);
//     ZarnDebug::ChannelLevels[LogChannel::Net] = LogLevel::Warning;  // no longer heard
class ZarnDebug {
  public:
    // From any thread. Sinks hear one line at a time, and are not heard themselves.
    static void Log(LogLevel level, LogChannel channel, std::string text);

    // Both are set before other threads begin.
    static inline Event<LogLine> OnLog;
    static inline std::map<LogChannel, LogLevel>
        ChannelLevels;  // the most detailed that passes; at first all
};

}  // namespace bingo
