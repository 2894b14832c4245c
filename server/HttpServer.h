#pragma once
#include <mutex>
#include <thread>

#include "server/Services.h"

namespace httplib {
class Server;
}

namespace bingo {

// Takes the requests of this machine as long as it lives, and hands them to the services one at a time.
class HttpServer {
  public:
    // Port 0 is any that is free. Throws when it is taken.
    HttpServer(Services& services, int port, std::function<void()> beforeEach = [] {});
    ~HttpServer();

    const std::string& Url() const { return _url; }
    std::unique_lock<std::mutex> TakeTurn() { return std::unique_lock(_turn); }  // requests wait meanwhile

  private:
    std::unique_ptr<httplib::Server> _server;
    std::string _url;
    std::mutex _turn;
    std::thread _listener;
};

}  // namespace bingo
