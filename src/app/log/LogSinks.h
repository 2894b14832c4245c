#pragma once
#include <filesystem>

#include "app/log/ZarnDebug.h"
#include "foundation/Date.h"
#include "foundation/Log.h"
#include "platform/system/Sockets.h"

// Where log lines can go. The game writes them to the standard streams; to have them elsewhere as well, add
// one of the others:
//
//     ZarnDebugLogFile file(device.PersistentDataFolder);
//     ZarnDebug::OnLog.Add({&file, &ZarnDebugLogFile::Handle});
namespace bingo {

// Errors to stderr, all else to stdout.
struct ZarnDebugLogStd {
    void Handle(const LogLine& line);
};

// "NET, queued, 3", to a console that shows errors, warnings and notes each in its way.
class ZarnDebugLogConsole {
  public:
    static constexpr std::size_t LengthMax = 8192;  // in characters
    explicit ZarnDebugLogConsole(LogListener console = WriteToStderr) : _console(std::move(console)) {}
    bool LoggingPrettyEnabled = false;  // with tags for colours
    void Handle(const LogLine& line);

  private:
    LogListener _console;
};

// One file for each run, named after its first line's time. Each line tells the seconds since the first one
// and since the one before.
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

// The bare text in ASCII, a datagram a line.
class ZarnDebugLogNet {
  public:
    static constexpr auto Address = "127.0.0.1";
    static constexpr int Port = 44444;
    static constexpr std::size_t BufferSize = 1500;  // the rest of a line is cut off
    explicit ZarnDebugLogNet(int port = Port) : _socket(Address, port) {}
    void Handle(const LogLine& line);

  private:
    DatagramSocket _socket;
};

}  // namespace bingo
