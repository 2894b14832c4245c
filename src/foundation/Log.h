#pragma once
#include <exception>
#include <functional>
#include <string>

namespace bingo {

// What kind of message it is. The numbers are those of error reports.
enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogMessage {
    LogType Type;
    std::string Text;
    std::string StackTrace;  // where it is known
};

// May be called from any thread.
void LogInfo(std::string text);
void LogWarning(std::string text);  // play goes on, with a default
void LogError(std::string text);
void LogException(const std::exception& error);

// Hears every message, one at a time, on the thread that wrote it. The first one writes to stderr. Returns
// the listener that it replaces.
using LogListener = std::function<void(const LogMessage&)>;
LogListener SetLogListener(LogListener listener);
void WriteToStderr(const LogMessage& message);

}  // namespace bingo
