#pragma once
#include <filesystem>

#include "app/log/ZarnDebug.h"
#include "foundation/Date.h"
#include "foundation/Log.h"
#include "platform/system/Sockets.h"

// Destinations of log lines. The game uses the standard streams; to write elsewhere too, add another one:
//
//     ZarnDebugLogFile file(device.PersistentDataFolder);
//     ZarnDebug::OnLog.Add({&file, &ZarnDebugLogFile::Handle});
namespace bingo {

// The standard streams: errors to stderr, the rest to stdout.
struct ZarnDebugLogStd {
    void Handle(const LogLine& line);
};

// A console that distinguishes errors, warnings and notes. It gets lines such as "NET, queued, 3".
class ZarnDebugLogConsole {
  public:
    static constexpr std::size_t LengthMax = 8192;  // in characters
    explicit ZarnDebugLogConsole(LogListener console = WriteToStderr) : _console(std::move(console)) {}
    bool LoggingPrettyEnabled = false;  // with colour tags
    void Handle(const LogLine& line);

  private:
    LogListener _console;
};

// A log file for each run, named after the time of its first line. Each line has the seconds since the first
// line and since the previous one.
class ZarnDebugLogFile {
  public:
    explicit ZarnDebugLogFile(std::filesystem::path folder) : _folder(std::move(folder)) {}
    void Handle(const LogLine& line);

  private:
    std::filesystem::path _folder;
    std::filesystem::path _file;
    Date _start;
    Date _last;
};

// A network sink: plain text in ASCII, one datagram per line.
class ZarnDebugLogNet {
  public:
    static constexpr auto Address = "127.0.0.1";
    static constexpr int Port = 44444;
    static constexpr std::size_t BufferSize = 1500;  // of a datagram; the rest of a line is cut off
    explicit ZarnDebugLogNet(int port = Port) : _socket(Address, port) {}
    void Handle(const LogLine& line);

  private:
    DatagramSocket _socket;
};

}  // namespace bingo
