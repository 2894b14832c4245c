#include "platform/system/ChildProcess.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <stdexcept>
#include <system_error>

namespace bingo {
namespace {

std::vector<char*> ToPointers(std::vector<std::string>& texts) {
    std::vector<char*> pointers;
    for (std::string& text : texts)
        pointers.push_back(text.data());
    pointers.push_back(nullptr);
    return pointers;
}

}  // namespace

ChildProcess::ChildProcess(const std::string& program, std::vector<std::string> arguments,
                           std::vector<std::string> environment) {
    arguments.insert(arguments.begin(), program);
    for (char** variable = environ; *variable; ++variable)
        environment.push_back(*variable);  // after the given ones, which take precedence

    int input[2];  // not a pipe, since writing to one can block or raise SIGPIPE
    int output[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, input) != 0 || ::pipe2(output, O_CLOEXEC) != 0)
        throw std::system_error(errno, std::generic_category(), program);
    posix_spawn_file_actions_t actions;
    ::posix_spawn_file_actions_init(&actions);
    ::posix_spawn_file_actions_adddup2(&actions, input[0], STDIN_FILENO);
    ::posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
    const int error = ::posix_spawn(&_process, program.c_str(), &actions, nullptr,
                                    ToPointers(arguments).data(), ToPointers(environment).data());
    ::posix_spawn_file_actions_destroy(&actions);
    ::close(input[0]);
    ::close(output[1]);
    _input = input[1];
    _output = output[0];
    if (error) {
        ::close(_input);
        ::close(_output);
        throw std::system_error(error, std::generic_category(), program);
    }
}

ChildProcess::~ChildProcess() {
    ::close(_input);
    ::close(_output);
    for (int milliseconds = 0; milliseconds < 1000; ++milliseconds, ::usleep(1000))
        if (::waitpid(_process, nullptr, WNOHANG) != 0)
            return;
    ::kill(_process, SIGKILL);
    ::waitpid(_process, nullptr, 0);
}

// Checks whether the process still has memory. A dying process gives up its memory before its connections, so
// this is right even just after a connection was lost, when its output may still be open.
bool ChildProcess::IsRunning() const {
    std::int64_t pages = 0;  // still 0 if nothing is left of the process
    std::ifstream(fmt::format("/proc/{}/statm", _process)) >> pages;
    return pages > 0;
}

void ChildProcess::WriteLine(const std::string& line) {
    ::send(_input, (line + '\n').data(), line.size() + 1, MSG_DONTWAIT | MSG_NOSIGNAL);
}

std::string ChildProcess::ReadLine(double seconds) {
    std::string line;
    pollfd output{_output, POLLIN, 0};
    for (char c = 0; ::poll(&output, 1, int(seconds * 1000)) == 1 && ::read(_output, &c, 1) == 1; line += c)
        if (c == '\n')
            return line;
    throw std::runtime_error("The started program printed no line in time");
}

}  // namespace bingo
