#include "server/HttpServer.h"

#include <fmt/format.h>
#include <httplib.h>
#include <sys/socket.h>

#include <cerrno>
#include <future>
#include <list>
#include <system_error>

namespace bingo {
namespace {

constexpr std::size_t MaxBodySize = 384 << 10;  // enough for a search for 5,000 friends: 245,000 bytes

// With a thread pool, a few slow connections would block all others.
class ThreadForEach : public httplib::TaskQueue {
  public:
    // Newer versions of the library expect a bool in return.
    using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

    Taken enqueue(std::function<void()> connection) override {
        _connections.remove_if([](const std::future<void>& other) {
            return other.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        _connections.push_back(std::async(std::launch::async, std::move(connection)));
        return Taken(true);
    }
    void shutdown() override { _connections.clear(); }  // waits until all connections have ended

  private:
    std::list<std::future<void>> _connections;
};

// Bodies are read before the sender is checked, so they must state their length and not be compressed.
httplib::Server::HandlerResponse RefuseEndlessBody(const httplib::Request& request,
                                                   httplib::Response& response) {
    if (request.has_header("Content-Encoding"))
        response.status = 415;
    else if (request.has_header("Transfer-Encoding") ||
             (request.method != "GET" && !request.has_header("Content-Length")))
        response.status = 411;
    else
        return httplib::Server::HandlerResponse::Unhandled;
    return httplib::Server::HandlerResponse::Handled;
}

}  // namespace

HttpServer::HttpServer(Services& services, int port, std::function<void()> beforeEach)
    : _server(std::make_unique<httplib::Server>()) {
    _server->new_task_queue = [] { return new ThreadForEach; };
    _server->set_payload_max_length(MaxBodySize);
    _server->set_pre_routing_handler(RefuseEndlessBody);
    _server->set_tcp_nodelay(true);  // otherwise small responses are held back
    // By default, a connection is closed after 5 requests, or 100 in newer versions of the library.
    _server->set_keep_alive_max_count(1000);
    _server->set_keep_alive_timeout(1);  // an idle connection holds a thread
    // The library's own options would let two servers share a port. The library calls this function only
    // while it binds the port, below, so it may refer to a local variable.
    int listening = -1;
    _server->set_socket_options([&listening](int socket) {
        const int yes = 1;
        ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        listening = socket;
    });

    const auto handle = [this, &services, beforeEach](const httplib::Request& request,
                                                      httplib::Response& response) {
        const auto turn = TakeTurn();
        beforeEach();
        // The game signs the address that it uses. Behind a reverse proxy with TLS, it begins with https.
        const bool isSecure = request.get_header_value("X-Forwarded-Proto") == "https";
        const std::string root = (isSecure ? "https://" : "http://") + request.get_header_value("Host");
        WebResponse result = services.Respond({.Url = root + request.target,
                                               .Method = request.method,
                                               .Body = request.body,
                                               .Headers = {request.headers.begin(), request.headers.end()}});
        response.status = int(result.Status);
        response.headers = {result.Headers.begin(), result.Headers.end()};
        response.body = std::move(result.Body);
    };
    _server->Get(".*", handle);
    _server->Post(".*", handle);

    constexpr const char* Host = "127.0.0.1";
    int bound = port;
    if (port == 0)
        bound = _server->bind_to_any_port(Host);
    else if (!_server->bind_to_port(Host, port))
        bound = -1;
    if (bound < 0)
        throw std::system_error(errno, std::generic_category(), fmt::format("Can't listen on port {}", port));
    ::listen(listening, SOMAXCONN);  // the library lets only five new connections wait
    _url = fmt::format("http://{}:{}", Host, bound);
    _listener = std::thread([this] { _server->listen_after_bind(); });
    while (!_server->is_running())  // before that, stop() does nothing
        std::this_thread::yield();
}

HttpServer::~HttpServer() {
    _server->stop();
    _listener.join();
}

}  // namespace bingo
