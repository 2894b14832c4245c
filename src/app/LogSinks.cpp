#include "app/LogSinks.h"

#include <fmt/format.h>

#include "foundation/Clock.h"
#include "foundation/Convert.h"
#include "foundation/Files.h"
#include "foundation/StringTools.h"
#include "foundation/Utf8.h"

namespace bingo {
namespace {

// That of the machine, however fast the game's own time passes.
Date Now() {
    return Clock().UtcNow();
}

double SecondsBetween(Date start, Date end) {
    return std::chrono::duration<double>(end - start).count();
}

}  // namespace

void ZarnDebugLogStd::Handle(const LogLine& line) {
    const std::string now = DateToText(Now());
    std::FILE* const stream = line.Level <= LogLevel::Error ? stderr : stdout;
    fmt::print(stream, "{} {}Z [{:<10}] {}\n", now.substr(0, 10), now.substr(11, 8),
               ToUpper(ToText(line.Level)), line.Text);
    std::fflush(stream);  // a crash loses no line
}

void ZarnDebugLogFile::Handle(const LogLine& line) {
    const Date now = Now();
    if (_file.empty()) {
        // 2017-03-05T14:07:09.0420000Z becomes log_2017-03-05_14-07-09_0042.txt.
        std::string name = DateToText(now);
        name = fmt::format("log_{}_{}-{}-{}_0{}.txt", name.substr(0, 10), name.substr(11, 2),
                           name.substr(14, 2), name.substr(17, 2), name.substr(20, 3));
        _file = _folder / name;
        _start = _last = now;
    }
    const std::string text = fmt::format(
        "{} {:6.3f} {:6.3f} [{:<10} {:<12}] {}\n", DateToText(now), SecondsBetween(_start, now),
        SecondsBetween(_last, now), ToUpper(ToText(line.Level)), ToUpper(ToText(line.Channel)), line.Text);
    _last = now;
    try {
        AppendFile(_file, text);
    } catch (...) {
        _file.clear();  // the next line tries another one
        throw;
    }
}

void ZarnDebugLogNet::Handle(const LogLine& line) {
    constexpr std::size_t LongestDatagram = 1500;
    std::string ascii;
    for (std::string_view text = line.Text; !text.empty() && ascii.size() < LongestDatagram;) {
        const char32_t character = TakeCharacter(text);
        ascii += character < 128 ? static_cast<char>(character) : '?';
    }
    _socket.Send(ascii);
}

}  // namespace bingo
