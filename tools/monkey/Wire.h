#pragma once
#include "main/LineTest.h"
#include "server/HttpServer.h"

namespace bingo {

// The way from the game to its server by the real web client, over a line that can break below it.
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
