#include "platform/system/Sockets.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <system_error>

namespace bingo {
namespace {

[[noreturn]] void Throw(int error, const std::string& what) {
    throw std::system_error(error, std::generic_category(), what);
}

}  // namespace

Socket::Socket(int type) : Descriptor(::socket(AF_INET, type | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    if (Descriptor < 0)
        Throw(errno, "socket");
}

Socket::~Socket() {
    ::close(Descriptor);
}

int Socket::Connect(const std::string& ip, int port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    if (::inet_pton(AF_INET, ip.c_str(), &address.sin_addr) != 1)
        return EINVAL;
    return ::connect(Descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0 ? 0
                                                                                                   : errno;
}

// Needs no right to send real pings: whoever refuses a connection has answered as well.
Ping::Ping(const std::string& ip) : _socket(SOCK_STREAM) {
    constexpr int EchoPort = 7;
    const int error = ip.starts_with("127.") ? _socket.Connect(ip, EchoPort) : ENETUNREACH;
    if (error != EINPROGRESS)
        Finish(error);
}

bool Ping::IsDone() {
    pollfd wait{.fd = _socket.Descriptor, .events = POLLOUT, .revents = 0};
    if (!_isDone && ::poll(&wait, 1, 0) > 0) {
        int error = 0;
        socklen_t size = sizeof error;
        ::getsockopt(_socket.Descriptor, SOL_SOCKET, SO_ERROR, &error, &size);
        Finish(error);
    }
    return _isDone;
}

void Ping::Finish(int error) {
    _isDone = true;
    if (error != 0 && error != ECONNREFUSED)
        return;
    const auto taken = std::chrono::steady_clock::now() - _start;
    _milliseconds = static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(taken).count());
}

DatagramSocket::DatagramSocket(const std::string& ip, int port) : _socket(SOCK_DGRAM) {
    const int yes = 1;
    ::setsockopt(_socket.Descriptor, SOL_SOCKET, SO_BROADCAST, &yes, sizeof yes);
    const int neverInPieces = IP_PMTUDISC_DO;
    ::setsockopt(_socket.Descriptor, IPPROTO_IP, IP_MTU_DISCOVER, &neverInPieces, sizeof neverInPieces);
    if (const int error = _socket.Connect(ip, port))
        Throw(error, ip);
}

void DatagramSocket::Send(std::string_view bytes) {
    if (::send(_socket.Descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL) < 0)
        Throw(errno, "datagram");
}

}  // namespace bingo
