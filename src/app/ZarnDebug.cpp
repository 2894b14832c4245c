#include "app/ZarnDebug.h"

#include <cstdio>
#include <mutex>

namespace bingo {

void ZarnDebug::Log(LogLevel level, LogChannel channel, std::string text) {
    static std::recursive_mutex lock;
    static bool isBusy = false;
    const std::scoped_lock guard(lock);
    const auto limit = ChannelLevels.find(channel);
    if (isBusy || (limit != ChannelLevels.end() && limit->second < level))
        return;

    isBusy = true;
    try {
        OnLog.Raise({level, channel, std::move(text)});
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The log has lost a line: %s\n", error.what());
    }
    isBusy = false;
}

}  // namespace bingo
