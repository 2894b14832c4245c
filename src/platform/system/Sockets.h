#pragma once
#include <chrono>
#include <string>

namespace bingo {

std::string HostsWithoutProxy();  // for curl: this machine, and those in the variable no_proxy

// An open socket, closed by the destructor.
class Socket {
  public:
    explicit Socket(int type);  // SOCK_STREAM or SOCK_DGRAM
    Socket(const Socket&) = delete;
    ~Socket();
    int Connect(const std::string& ip, int port);  // returns 0 or an errno

    const int Descriptor;
};

// An attempt to connect to an address, to see whether it responds: a host, "host:port" or a URL.
class Ping {
  public:
    explicit Ping(const std::string& address);
    Ping(const Ping&) = delete;
    ~Ping();
    bool IsDone(double waitSeconds = 0);
    int Milliseconds() const { return _milliseconds; }  // once it is done; -1 if it failed

  private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    void* _multi;  // curl finds names without blocking, and knows the proxy
    void* _handle;
    bool _isDone = false;
    int _milliseconds = -1;
};

// A socket for datagrams to one address, which may be a broadcast address. Throws if the address is invalid
// or no route leads there; failures to send are ignored.
class DatagramSocket {
  public:
    DatagramSocket(const std::string& ip, int port);
    void Send(std::string_view bytes);

  private:
    Socket _socket;
};

}  // namespace bingo
