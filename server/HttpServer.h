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
    HttpServer(Services& services, int port);  // 0 is any that is free. Throws when the port is taken
    ~HttpServer();

    const std::string& Url() const { return _url; }

  private:
    std::unique_ptr<httplib::Server> _server;
    std::string _url;
    std::mutex _turn;
    std::thread _listener;
};

}  // namespace bingo
