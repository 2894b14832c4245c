#include "platform/system/Device.h"

#include <pwd.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <sstream>

#include "foundation/saving/Files.h"

namespace bingo {
namespace {

using std::filesystem::path;

std::string Environment(const char* name) {
    const char* const value = std::getenv(name);
    return value ? value : "";
}

// Returns the rest of the first line that begins with the label, without blanks, colons and quotes around it.
std::string FindLine(const path& file, std::string_view label) {
    std::istringstream lines(ReadFile(file).value_or(""));
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with(label))
            continue;
        constexpr auto Around = " \t:\"";
        const auto start = line.find_first_not_of(Around, label.size());
        return start == line.npos ? "" : line.substr(start, line.find_last_not_of(Around) + 1 - start);
    }
    return "";
}

path HomeFolder() {
    if (const std::string home = Environment("HOME"); !home.empty())
        return home;
    const passwd* const user = ::getpwuid(::getuid());
    return user ? user->pw_dir : "/";
}

path DataFolder() {
    const path configured = Environment("XDG_DATA_HOME");
    return (configured.is_absolute() ? configured : HomeFolder() / ".local/share") / "bingo";
}

std::string Language() {
    for (const char* const name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const std::string locale = Environment(name); !locale.empty()) {
            const std::string language = locale.substr(0, locale.find_first_of("_.@"));
            return language.size() == 2 ? language : "en";  // "C" and "POSIX" aren't languages
        }
    return "en";
}

// Returns the network interface of the default route, or "" if there is none.
std::string DefaultInterface() {
    std::istringstream routes(ReadFile("/proc/net/route").value_or(""));
    std::string line;
    for (std::string name, destination; std::getline(routes, line);)
        if (std::istringstream(line) >> name >> destination && destination == "00000000")
            return name;

    std::istringstream routes6(ReadFile("/proc/net/ipv6_route").value_or(""));
    while (std::getline(routes6, line)) {
        const std::string name = line.substr(line.find_last_of(' ') + 1);
        if (line.starts_with("00000000000000000000000000000000 00") && name != "lo")
            return name;
    }
    return "";
}

void Replace(std::string& fact, const std::string& found) {
    if (!found.empty())
        fact = found;
}

}  // namespace

Device Device::OfThisMachine() {
    Device device;
    device.SystemLanguage = Language();
    device.PersistentDataFolder = DataFolder();

    utsname system{};
    ::uname(&system);
    Replace(device.Processor, system.machine);
    Replace(device.Processor, FindLine("/proc/cpuinfo", "model name"));
    Replace(device.OperatingSystem, FindLine("/etc/os-release", "PRETTY_NAME="));
    Replace(device.Model, FindLine("/sys/class/dmi/id/product_name", ""));
    device.MemoryMegabytes =
        static_cast<int>(::sysconf(_SC_PHYS_PAGES) / 1024 * ::sysconf(_SC_PAGESIZE) / 1024);
    return device;
}

std::uint64_t Device::FreeBytes() const {
    std::error_code failure;  // on failure, the disk counts as not full
    std::filesystem::create_directories(PersistentDataFolder, failure);
    return std::filesystem::space(PersistentDataFolder, failure).available;
}

Reachability Device::GetReachability() const {
    if (FixedReachability)
        return *FixedReachability;

    const std::string name = DefaultInterface();
    if (name.empty())
        return Reachability::NotReachable;
    return name.starts_with("ww") || name.starts_with("ppp") ? Reachability::ReachableViaCarrierDataNetwork
                                                             : Reachability::ReachableViaLocalAreaNetwork;
}

}  // namespace bingo
