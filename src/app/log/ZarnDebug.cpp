#include "app/log/ZarnDebug.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace bingo {
namespace {

// Calls listeners with one message at a time, and drops messages that they send through the same dispatcher.
class Dispatcher {
  public:
    void Run(const auto& raise) {
        const std::scoped_lock guard(_lock);
        if (std::exchange(_isBusy, true))
            return;
        try {
            raise();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "The log has lost a line: %s\n", error.what());
        }
        _isBusy = false;
    }

  private:
    std::recursive_mutex _lock;
    bool _isBusy = false;
};

}  // namespace

void ZarnDebug::LogInternal(const LogLine& line) {
    static Dispatcher dispatcher;
    dispatcher.Run([&] {
        if (LoggingEnabled && line.Level <= ChannelLevelMap[line.Channel])
            OnLog.Raise(line);
    });
}

void ZarnDebug::AssertInternal(const std::string& stackTrace, const LogParts& parts) {
    static Dispatcher dispatcher;
    dispatcher.Run([&] {
        if (AssertEnabled)
            OnAssert.Raise(stackTrace, parts);
    });
}

}  // namespace bingo
