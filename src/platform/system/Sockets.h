#pragma once
#include <chrono>
#include <string>

namespace bingo {

// Owns an open socket.
class Socket {
  public:
    explicit Socket(int type);  // SOCK_STREAM or SOCK_DGRAM
    Socket(const Socket&) = delete;
    ~Socket();
    int Connect(const std::string& ip, int port);  // 0 or the error

    const int Descriptor;
};

// Asks an address whether it answers. Only this machine is ever asked; any other address fails.
class Ping {
  public:
    explicit Ping(const std::string& ip);
    bool IsDone();
    int Milliseconds() const { return _milliseconds; }  // once it is done; -1: it failed

  private:
    void Finish(int error);

    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    Socket _socket;
    bool _isDone = false;
    int _milliseconds = -1;
};

// Sends datagrams to one address, that of a network's broadcast too. Whether they arrive is not known.
class DatagramSocket {
  public:
    DatagramSocket(const std::string& ip, int port);
    void Send(std::string_view bytes);

  private:
    Socket _socket;
};

}  // namespace bingo
