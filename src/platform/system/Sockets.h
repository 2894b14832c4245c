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

// Asks an address whether it answers, by trying to connect: a host, "host:port", or that of a URL.
class Ping {
  public:
    explicit Ping(const std::string& address);
    Ping(const Ping&) = delete;
    ~Ping();
    bool IsDone(double waitSeconds = 0);
    int Milliseconds() const { return _milliseconds; }  // once it is done; -1: it failed

  private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    void* _multi;  // of curl, which finds a name without blocking and knows the proxy
    void* _handle;
    bool _isDone = false;
    int _milliseconds = -1;
};

// Sends datagrams to one address, that of a network's broadcast too. One that fails is lost in silence.
class DatagramSocket {
  public:
    DatagramSocket(const std::string& ip, int port);
    void Send(std::string_view bytes);

  private:
    Socket _socket;
};

}  // namespace bingo
