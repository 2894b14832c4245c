#include "server/HttpServer.h"

#include <fmt/format.h>
#include <httplib.h>
#include <sys/socket.h>

#include <mutex>

namespace bingo {

void RunHttpServer(Services& services, int port) {
    httplib::Server server;
    server.set_tcp_nodelay(true);  // else each answer waits for the next one
    server.set_keep_alive_max_count(1000);
    server.set_keep_alive_timeout(1);  // a silent connection holds a thread
    // Its own options would let two servers share a port.
    server.set_socket_options([](int socket) {
        const int yes = 1;
        ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });

    std::mutex mutex;
    const auto handle = [&](const httplib::Request& request, httplib::Response& response) {
        const std::scoped_lock lock(mutex);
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
    server.Get(".*", handle);
    server.Post(".*", handle);

    if (port == 0)
        port = server.bind_to_any_port("127.0.0.1");
    else if (!server.bind_to_port("127.0.0.1", port))
        throw std::runtime_error(fmt::format("Port {} is taken", port));
    fmt::print("http://127.0.0.1:{}\n", port);
    std::fflush(stdout);
    server.listen_after_bind();
}

}  // namespace bingo
