#pragma once
#include <string>
#include <vector>

namespace bingo {

// A program that runs next to the game. It must exit when its standard input ends, which happens when this
// object is destroyed or the game crashes. If it still runs after a second, the destructor kills it.
class ChildProcess {
  public:
    // Throws if there is no such program. Pass secrets in the environment, as "NAME=value": everyone can read
    // a command line.
    ChildProcess(const std::string& program, std::vector<std::string> arguments,
                 std::vector<std::string> environment);
    ~ChildProcess();
    ChildProcess(const ChildProcess&) = delete;

    std::string ReadLine(double seconds);     // from its output; throws if none comes in time
    void WriteLine(const std::string& line);  // to its input; never waits, so a line may get lost
    int Id() const { return _process; }
    bool IsRunning() const;

  private:
    int _process = 0;
    int _input = 0;
    int _output = 0;
};

}  // namespace bingo
