#include "server/HttpServer.h"

#include <fmt/format.h>
#include <httplib.h>
#include <sys/socket.h>

namespace bingo {

HttpServer::HttpServer(Services& services, int port) : _server(std::make_unique<httplib::Server>()) {
    _server->set_tcp_nodelay(true);  // else each answer waits for the next one
    _server->set_keep_alive_max_count(1000);
    _server->set_keep_alive_timeout(1);  // a silent connection holds a thread
    // Its own options would let two servers share a port.
    _server->set_socket_options([](int socket) {
        const int yes = 1;
        ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });

    const auto handle = [this, &services](const httplib::Request& request, httplib::Response& response) {
        const std::scoped_lock lock(_turn);
        WebResponse answer =
            services.Answer({.Url = "http://" + request.get_header_value("Host") + request.target,
                             .Method = request.method,
                             .Body = request.body,
                             .Headers = {request.headers.begin(), request.headers.end()}});
        response.status = int(answer.Status);
        response.headers = {answer.Headers.begin(), answer.Headers.end()};
        response.body = std::move(answer.Body);
    };
    _server->Get(".*", handle);
    _server->Post(".*", handle);

    constexpr const char* Host = "127.0.0.1";
    const int bound = port == 0                           ? _server->bind_to_any_port(Host)
                      : _server->bind_to_port(Host, port) ? port
                                                          : -1;
    if (bound < 0)
        throw std::runtime_error(fmt::format("Port {} is taken", port));
    _url = fmt::format("http://{}:{}", Host, bound);
    _listener = std::thread([this] { _server->listen_after_bind(); });
    while (!_server->is_running())  // until then it could not be stopped
        std::this_thread::yield();
}

HttpServer::~HttpServer() {
    _server->stop();
    _listener.join();
}

}  // namespace bingo
