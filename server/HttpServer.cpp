#include "server/HttpServer.h"

#include <httplib.h>

#include <mutex>

namespace bingo {

struct HttpServer::Implementation : httplib::Server {};

HttpServer::HttpServer(Services& services, int port) : _implementation(std::make_unique<Implementation>()) {
    httplib::Server& server = *_implementation;
    server.set_tcp_nodelay(true);  // else each answer waits for the next one
    server.set_keep_alive_max_count(1000);
    server.set_keep_alive_timeout(1);  // so that it ends soon

    const auto lock = std::make_shared<std::mutex>();
    const auto answer = [&services, lock](const httplib::Request& request, httplib::Response& response) {
        const std::scoped_lock guard(*lock);
        const WebResponse answer =
            services.Answer({.Url = "http://" + request.get_header_value("Host") + request.target,
                             .Method = request.method,
                             .Body = request.body,
                             .Headers = {request.headers.begin(), request.headers.end()}});
        response.status = int(answer.Status);
        for (const auto& [name, value] : answer.Headers)
            response.set_header(name, value);
        response.set_content(answer.Body, "application/json");
    };
    server.Get(".*", answer);
    server.Post(".*", answer);

    _port = port == 0                                ? server.bind_to_any_port("127.0.0.1")
            : server.bind_to_port("127.0.0.1", port) ? port
                                                     : -1;
    if (_port < 0)
        throw std::runtime_error("Port " + std::to_string(port) + " is taken");
}

HttpServer::~HttpServer() = default;

void HttpServer::Run() {
    _implementation->listen_after_bind();
}

void HttpServer::Stop() {
    _implementation->stop();
}

}  // namespace bingo
