#pragma once
#include <atomic>
#include <string>
#include <thread>

namespace bingo {

// A proxy between the real web client and a server on this machine. It can lose requests or responses, and
// then closes their connection:
//
//     LineTest line(server.Url());
//     line.Lose(LineTest::Loss::Response, 2);
class LineTest {
  public:
    explicit LineTest(const std::string& serverUrl);
    ~LineTest();
    LineTest(const LineTest&) = delete;

    const std::string& Url() const { return _url; }

    enum class Loss { Request, Response };
    static constexpr int Always = INT32_MAX;
    void Lose(Loss what, int times = 1);  // loses the next requests or responses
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
