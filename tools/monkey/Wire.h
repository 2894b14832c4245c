#pragma once
#include "main/LineTest.h"
#include "server/HttpServer.h"

namespace bingo {

// A real HTTP connection between the game and its server, which can break.
class Wire {
  public:
    explicit Wire(Services& server) : _http(server, 0), Line(_http.Url()) {}
    WebResponse Ask(WebRequest request);

  private:
    HttpServer _http;
    WebClient _web;

  public:
    LineTest Line;
};

}  // namespace bingo
