#include "foundation/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

#include "foundation/StackTrace.h"

namespace bingo {
namespace {

std::recursive_mutex& Lock() {
    static std::recursive_mutex lock;  // recursive, since a listener may log messages of its own
    return lock;
}
LogListener& Listener() {
    static LogListener listener = WriteToStderr;
    return listener;
}

void Write(LogType type, std::string text, std::string stackTrace = {}) {
    const std::scoped_lock guard(Lock());
    const LogListener listener = Listener();  // a copy, since a listener may replace itself
    listener({type, std::move(text), std::move(stackTrace)});
}

}  // namespace

void LogInfo(std::string text) {
    Write(LogType::Log, std::move(text));
}
void LogWarning(std::string text) {
    Write(LogType::Warning, std::move(text));
}
void LogError(std::string text) {
    Write(LogType::Error, std::move(text));
}
void LogException(const std::exception& error) {
    Write(LogType::Exception, error.what(), StackTraceOf(error));
}

LogListener SetLogListener(LogListener listener) {
    const std::scoped_lock guard(Lock());
    return std::exchange(Listener(), std::move(listener));
}

void WriteToStderr(const LogMessage& message) {
    std::fprintf(stderr, "%s\n%s", message.Text.c_str(), message.StackTrace.c_str());
}

}  // namespace bingo
