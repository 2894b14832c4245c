#pragma once
#include <atomic>
#include <string>
#include <thread>

namespace bingo {

// A line between the real web client and a server on this machine, which loses requests or answers and closes
// the connection over it:
//
//     LineTest line(server.Url());
//     line.Lose(LineTest::Loss::Answer, 2);
class LineTest {
  public:
    explicit LineTest(const std::string& serverUrl);
    ~LineTest();
    LineTest(const LineTest&) = delete;

    const std::string& Url() const { return _url; }

    enum class Loss { Request, Answer };
    static constexpr int Always = INT32_MAX;
    void Lose(Loss what, int times = 1);  // of what travels from now on
    void Mend() { _timesLeft = 0; }
    int CountLosses() const { return _losses; }

  private:
    struct Connection;
    void Run();

    int _serverPort, _listener, _wakeUp[2];
    std::string _url;
    std::atomic<Loss> _loss = Loss::Request;
    std::atomic<int> _timesLeft = 0, _losses = 0;
    std::thread _thread;
};

}  // namespace bingo
