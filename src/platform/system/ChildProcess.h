#pragma once
#include <string>
#include <vector>

namespace bingo {

// A program that runs beside the game and ends with it: its standard input ends, also should the game crash.
// One that doesn't take that hint within a second is killed.
class ChildProcess {
  public:
    // Secrets go through the environment, as "NAME=value": everyone can read a command line. Throws when
    // there is no such program.
    ChildProcess(const std::string& program, std::vector<std::string> arguments,
                 std::vector<std::string> environment);
    ~ChildProcess();
    ChildProcess(const ChildProcess&) = delete;

    std::string ReadLine(double seconds);     // of what it prints. Throws when none comes in that time
    void WriteLine(const std::string& line);  // to its input. Never waits: what it doesn't take is lost
    int Id() const { return _process; }
    bool IsRunning() const;

  private:
    int _process = 0;
    int _input = 0;
    int _output = 0;
};

}  // namespace bingo
