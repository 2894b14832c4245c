#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <list>
#include <stdexcept>
#include <utility>
#include <vector>

#include "main/LineTest.h"

namespace bingo {
namespace {

sockaddr_in OnThisMachine(int port) {
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(std::uint16_t(port)), .sin_addr = {}, .sin_zero = {}};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return address;
}

// Returns false if either connection is closed.
bool Forward(int from, int to) {
    char bytes[1 << 16];
    const ssize_t size = ::recv(from, bytes, sizeof bytes, 0);
    for (ssize_t sent = 0; sent < size;) {
        const ssize_t count = ::send(to, bytes + sent, std::size_t(size - sent), MSG_NOSIGNAL);
        if (count <= 0)
            return false;
        sent += count;
    }
    return size > 0;
}

}  // namespace

struct LineTest::Connection {
    explicit Connection(int game, int serverPort) : Game(game), Server(::socket(AF_INET, SOCK_STREAM, 0)) {
        const sockaddr_in address = OnThisMachine(serverPort);
        if (::connect(Server, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
            ::shutdown(Server, SHUT_RDWR);  // the next read closes the connection
    }
    Connection(const Connection&) = delete;
    ~Connection() {
        ::close(Game);
        ::close(Server);
    }

    int Game, Server;
    bool IsAsking = false;  // a request has begun, but not its response
    bool LosesResponse = false;
};

LineTest::LineTest(const std::string& serverUrl)
    : _serverPort(std::stoi(serverUrl.substr(serverUrl.rfind(':') + 1))),
      _listener(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address = OnThisMachine(0);
    socklen_t size = sizeof address;
    if (::pipe(_wakeUp) != 0 || ::bind(_listener, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        ::listen(_listener, 16) != 0 ||
        ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw std::runtime_error("No line can be laid");
    _url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    _thread = std::thread([this] { Run(); });
}

LineTest::~LineTest() {
    ::close(_wakeUp[1]);
    _thread.join();
    ::close(_wakeUp[0]);
    ::close(_listener);
}

void LineTest::Lose(Loss what, int times) {
    _loss = what;
    _timesLeft = times;
}

void LineTest::Run() {
    std::list<Connection> connections;
    while (true) {
        std::vector<pollfd> ends{{_wakeUp[0], POLLIN, 0}, {_listener, POLLIN, 0}};
        for (const Connection& connection : connections) {
            ends.push_back({connection.Game, POLLIN, 0});
            ends.push_back({connection.Server, POLLIN, 0});
        }
        ::poll(ends.data(), ends.size(), -1);
        if (ends[0].revents)
            return;

        auto end = ends.begin() + 2;
        for (auto next = connections.begin(); next != connections.end();) {
            const auto connection = next++;
            const bool hasGameSpoken = (end++)->revents, hasServerSpoken = (end++)->revents;
            bool isOpen = true;
            if (hasGameSpoken && !std::exchange(connection->IsAsking, true) && _timesLeft > 0) {
                char byte = 0;  // a closed connection isn't a request
                if (::recv(connection->Game, &byte, 1, MSG_PEEK) == 1) {
                    --_timesLeft;
                    isOpen = _loss != Loss::Request;
                    connection->LosesResponse = isOpen;
                    _losses += !isOpen;
                }
            }
            if (isOpen && hasGameSpoken)
                isOpen = Forward(connection->Game, connection->Server);
            if (isOpen && hasServerSpoken) {
                isOpen = !connection->LosesResponse && Forward(connection->Server, connection->Game);
                _losses += connection->LosesResponse;
                connection->IsAsking = false;
            }
            if (!isOpen)
                connections.erase(connection);
        }
        if (ends[1].revents)
            connections.emplace_back(::accept(_listener, nullptr, nullptr), _serverPort);
    }
}

}  // namespace bingo
