#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "foundation/Guard.h"

namespace bingo {

// Header names mean the same in capitals.
struct IgnoreCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};
using HeaderMap = std::map<std::string, std::string, IgnoreCase>;

// What is asked of a server.
struct WebRequest {
    std::string Url;
    std::string Method = "GET";
    std::string Body;
    HeaderMap Headers;
    double TimeoutSeconds = 30;
};

// What came back, if anything did.
struct WebResponse {
    long Status = 0;    // 0: no answer
    std::string Error;  // why there is none
    std::string Body;
    HeaderMap Headers;
};

// Requests run while Poll is called, once a frame; answers arrive inside it. Those that are still open when
// the client ends are dropped.
class WebClient {
  public:
    using AnswerHandler = std::function<void(WebResponse&)>;
    WebClient();
    ~WebClient();
    void Send(WebRequest request, AnswerHandler onAnswer);
    void Poll();

  private:
    struct Transfer;
    void* _multi;
    std::map<void*, std::unique_ptr<Transfer>> _transfers;  // by their curl handle
};

}  // namespace bingo
