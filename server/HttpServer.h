#pragma once
#include <memory>

#include "server/Services.h"

namespace bingo {

// Takes the requests of this machine, one after the other.
class HttpServer {
  public:
    HttpServer(Services& services, int port);  // 0: any that is free. Throws when it is taken
    ~HttpServer();
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(_port); }
    void Run();  // until Stop, which any thread may call
    void Stop();

  private:
    struct Implementation;  // so that nobody else compiles the library
    std::unique_ptr<Implementation> _implementation;
    int _port;
};

}  // namespace bingo
