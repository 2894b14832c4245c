#pragma once
#include <mutex>
#include <thread>

#include "server/Services.h"

namespace httplib {
class Server;
}

namespace bingo {

// Listens on this machine as long as it lives, and passes requests to the services one at a time.
class HttpServer {
  public:
    // Port 0 picks any free port. Throws if it can't listen. `beforeEach` is called before each request.
    HttpServer(Services& services, int port, std::function<void()> beforeEach = [] {});
    ~HttpServer();

    const std::string& Url() const { return _url; }
    std::unique_lock<std::mutex> TakeTurn() { return std::unique_lock(_turn); }  // holds up all requests

  private:
    std::unique_ptr<httplib::Server> _server;
    std::string _url;
    std::mutex _turn;
    std::thread _listener;
};

}  // namespace bingo
