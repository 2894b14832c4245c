#include "platform/system/Sockets.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <system_error>

namespace bingo {
namespace {

[[noreturn]] void Throw(int error, const std::string& what) {
    throw std::system_error(error, std::generic_category(), what);
}

// Turns "https://host/path" into "host:443". Returns "" if that isn't an address.
std::string GetHostAndPort(const std::string& address) {
    CURLU* const url = curl_url();
    char* host = nullptr;
    char* port = nullptr;
    const bool isRead =
        curl_url_set(url, CURLUPART_URL, address.c_str(), CURLU_DEFAULT_SCHEME) == CURLUE_OK &&
        curl_url_get(url, CURLUPART_HOST, &host, 0) == CURLUE_OK &&
        curl_url_get(url, CURLUPART_PORT, &port, CURLU_DEFAULT_PORT) == CURLUE_OK;
    const std::string hostAndPort = isRead ? std::string(host) + ":" + port : "";
    curl_free(host);
    curl_free(port);
    curl_url_cleanup(url);
    return hostAndPort;
}

}  // namespace

// A list given to curl replaces that of the environment, so it has to include it.
std::string HostsWithoutProxy() {
    const char* hosts = std::getenv("no_proxy");
    if (!hosts)
        hosts = std::getenv("NO_PROXY");
    const std::string_view others = hosts ? hosts : "";
    return others == "*" ? "*" : fmt::format("127.0.0.1,localhost,{}", others);
}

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

Ping::Ping(const std::string& address) : _multi(curl_multi_init()), _handle(curl_easy_init()) {
    // Plain http is enough: nothing is sent, so there is nothing to encrypt.
    const std::string url = "http://" + GetHostAndPort(address);
    curl_easy_setopt(_handle, CURLOPT_URL, url.c_str());
    curl_easy_setopt(_handle, CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(_handle, CURLOPT_HTTPPROXYTUNNEL, 1L);  // otherwise a proxy would respond for every host
    curl_easy_setopt(_handle, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
    curl_easy_setopt(_handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(_handle, CURLOPT_QUICK_EXIT, 1L);
    curl_multi_add_handle(_multi, _handle);
}

Ping::~Ping() {
    curl_multi_remove_handle(_multi, _handle);
    curl_easy_cleanup(_handle);
    curl_multi_cleanup(_multi);
}

bool Ping::IsDone(double waitSeconds) {
    if (_isDone)
        return true;
    int count = 0;
    curl_multi_poll(_multi, nullptr, 0, int(waitSeconds * 1000), nullptr);
    curl_multi_perform(_multi, &count);
    const CURLMsg* const message = curl_multi_info_read(_multi, &count);
    if (!message)
        return false;

    // Real pings need a privilege on some systems. A refused connection counts as a response, too.
    long error = 0;
    curl_easy_getinfo(_handle, CURLINFO_OS_ERRNO, &error);
    const auto taken = std::chrono::steady_clock::now() - _start;
    if (message->data.result == CURLE_OK || error == ECONNREFUSED)
        _milliseconds = int(std::chrono::duration_cast<std::chrono::milliseconds>(taken).count());
    _isDone = true;
    return true;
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
    const auto send = [&] { return ::send(_socket.Descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL); };
    if (send() < 0 && errno == ECONNREFUSED)
        send();  // the error was about the previous datagram
}

}  // namespace bingo
