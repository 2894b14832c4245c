#include "app/log/LogSinks.h"

#include "foundation/Clock.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "foundation/text/StringTools.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

// Returns the machine's time: game time may run faster.
Date Now() {
    return Clock().UtcNow();
}

double SecondsBetween(Date start, Date end) {
    return std::chrono::duration<double>(end - start).count();
}

std::string JoinParts(const LogLine& line) {
    std::string text;
    for (const std::string& part : line.Parts)
        text += part + ' ';
    return text;
}

std::string NameOfChannel(const LogLine& line) {
    return ToUpper(ZarnDebug::ChannelNameMap.at(line.Channel));
}

LogType TypeOfLevel(Level level) {
    if (level <= Level::Error)
        return LogType::Error;
    return level == Level::Warning ? LogType::Warning : LogType::Log;
}

}  // namespace

void ZarnDebugLogStd::Handle(const LogLine& line) {
    if (line.Level == Level::Silent)
        return;
    const std::string now = DateToText(Now());
    std::FILE* const stream = line.Level <= Level::Error ? stderr : stdout;
    const std::string text = fmt::format("{} {}Z [{:<10}] {}\n", now.substr(0, 10), now.substr(11, 8),
                                         ToUpper(ToText(line.Level)), JoinParts(line));
    std::fwrite(text.data(), 1, text.size(), stream);  // unchecked: fails if the reader has exited
    std::fflush(stream);                               // so that a crash loses no line
}

void ZarnDebugLogConsole::Handle(const LogLine& line) {
    std::string text = NameOfChannel(line);
    if (LoggingPrettyEnabled)
        text = fmt::format("<b><color={}>{}</color></b>", ZarnDebug::ChannelColourMap.at(line.Channel), text);
    for (const Text& part : line.Parts) {
        text += LoggingPrettyEnabled ? " <color=white>|</color> " : ", ";
        text += LoggingPrettyEnabled && part.IsAbsent() ? "<i>null</i>" : part;
    }
    if (line.Level != Level::Silent)
        _console({TypeOfLevel(line.Level), FirstCharacters(text, LengthMax)});
}

void ZarnDebugLogFile::Handle(const LogLine& line) {
    const Date now = Now();
    std::string text;
    if (_file.empty()) {
        // 2017-03-05T14:07:09.0420000Z becomes log_2017-03-05_14-07-09_0042.txt.
        const std::string time = DateToText(now);
        _file = _folder / fmt::format("log_{}_{}-{}-{}_0{}.txt", time.substr(0, 10), time.substr(11, 2),
                                      time.substr(14, 2), time.substr(17, 2), time.substr(20, 3));
        _start = _last = now;
        text = "\xEF\xBB\xBF";  // marks the file as UTF-8 for editors
    }
    try {
        text += fmt::format("{} {:6.3f} {:6.3f} [{:<10} {:<12}] {}\n", DateToText(now),
                            SecondsBetween(_start, now), SecondsBetween(_last, now),
                            ToUpper(ToText(line.Level)), NameOfChannel(line), JoinParts(line));
        AppendFile(_file, text);
    } catch (const std::exception& error) {
        _file.clear();  // the next line starts another file
        WriteToStderr({LogType::Error, std::string("The log file has lost a line: ") + error.what()});
    }
    _last = now;
}

void ZarnDebugLogNet::Handle(const LogLine& line) {
    const std::string text = JoinParts(line);
    std::string ascii;
    for (std::string_view rest = text; !rest.empty() && ascii.size() < BufferSize;) {
        const char32_t character = TakeCharacter(rest);
        ascii += character < 128 ? static_cast<char>(character) : '?';
    }
    _socket.Send(ascii);
}

}  // namespace bingo
