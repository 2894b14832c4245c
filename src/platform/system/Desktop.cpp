#include "platform/system/Desktop.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <thread>

#include "foundation/Log.h"
#include "platform/system/Web.h"

namespace bingo {
namespace {

constexpr std::array Schemes{"http", "https", "mailto", "market", "itms-apps"};

bool MayOpen(std::string_view address) {
    const std::string_view scheme = address.substr(0, address.find(':'));
    const bool isKnown =
        scheme.size() < address.size() && std::ranges::find(Schemes, scheme) != Schemes.end();
    return isKnown && std::ranges::none_of(address, [](unsigned char c) { return c < 0x20 || c == 0x7F; });
}

// Starts a program without a shell, which might interpret parts of an address.
bool Start(std::vector<const char*> command, int output = STDOUT_FILENO) {
    command.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    ::posix_spawn_file_actions_init(&actions);
    ::posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    pid_t process = 0;
    const int error =
        ::posix_spawnp(&process, command[0], &actions, nullptr, const_cast<char**>(command.data()), environ);
    ::posix_spawn_file_actions_destroy(&actions);
    if (error) {
        LogWarning(fmt::format("{}: {}", command[0], std::generic_category().message(error)));
        return false;
    }
    std::thread([process] { ::waitpid(process, nullptr, 0); }).detach();
    return true;
}

}  // namespace

bool Desktop::OpenAddress(const std::string& address) {
    if (MayOpen(address))
        return Launch(address);
    LogWarning(fmt::format("The game does not open \"{}\"", address));
    return false;
}

bool Desktop::CanSendMail() const {
    int pipe[2];
    if (::pipe2(pipe, O_CLOEXEC) != 0)
        return false;
    const bool hasStarted = Start({"xdg-mime", "query", "default", "x-scheme-handler/mailto"}, pipe[1]);
    ::close(pipe[1]);
    constexpr int TimeoutMilliseconds = 300;  // the screen freezes meanwhile; a timeout counts as a yes
    pollfd output{pipe[0], POLLIN, 0};
    char answer = 0;
    const bool hasProgram =
        hasStarted && (::poll(&output, 1, TimeoutMilliseconds) == 0 || ::read(pipe[0], &answer, 1) == 1);
    ::close(pipe[0]);
    return hasProgram;
}

bool Desktop::ShowMail(std::string_view to, std::string_view subject, std::string_view body) {
    return CanSendMail() && OpenAddress(fmt::format("mailto:{}?subject={}&body={}", EscapeUri(to),
                                                    EscapeUri(subject), EscapeUri(body)));
}

bool Desktop::Launch(const std::string& address) {
    return Start({"xdg-open", address.c_str()});
}

}  // namespace bingo
