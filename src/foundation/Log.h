#pragma once
#include <exception>
#include <functional>
#include <string>

namespace bingo {

// The kind of a message.
enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogMessage {
    LogType Type;
    std::string Text;
    std::string StackTrace;  // of exceptions and asserts; empty if unknown
};

// Log a message. These can be called from any thread.
void LogInfo(std::string text);
void LogWarning(std::string text);  // for problems that the game works around, for example with a default
void LogError(std::string text);
void LogException(const std::exception& error);

// Receives every message, on the thread that logged it. Threads take turns, but a listener that logs is
// called again at once. The default listener is WriteToStderr. SetLogListener returns the previous one.
using LogListener = std::function<void(const LogMessage&)>;
LogListener SetLogListener(LogListener listener);
void WriteToStderr(const LogMessage& message);

}  // namespace bingo
