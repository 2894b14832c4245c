#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace bingo {

// Compares header names, ignoring case.
struct IgnoreCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};
using HeaderMap = std::map<std::string, std::string, IgnoreCase>;

// Encode and decode one part of an address, which may hold any characters.
std::string EscapeUri(std::string_view text);
std::string UnescapeUri(std::string_view text);

bool IsOnThisMachine(std::string_view url);  // plain http to 127.0.0.1 or localhost

// A request to a server. The address must be escaped. Its path isn't simplified, so a signature of the
// address stays valid.
struct WebRequest {
    std::string Url;
    std::string Method = "GET";
    std::string Body;
    HeaderMap Headers;
    int TimeoutSeconds = 30;          // how long a server may stay silent before that is an error
    bool NeedsNewConnection = false;  // a request on a reused connection may be sent twice
};

// The response so far.
struct WebResponse {
    bool IsDone = false;
    std::string Error;  // why there is no complete response; empty for a 404 or a 500
    bool HasTimedOut = false;
    long Status = 0;  // set when it is done; 0 if there was none
    HeaderMap Headers;
    std::string Body;

    float UploadProgress = 0;  // from 0 to 1
    float DownloadProgress = 0;
    std::int64_t BytesUploaded = 0;
    std::int64_t BytesDownloaded = 0;
};

class IWebClient {
  public:
    virtual ~IWebClient() = default;

    // Doesn't wait for the response: look at it again every step. Dropping it aborts the request.
    virtual std::shared_ptr<const WebResponse> Send(WebRequest request) = 0;
};

// The client for the real network. Plain http is only for servers on this machine.
class WebClient : public IWebClient {
  public:
    WebClient();
    ~WebClient();
    std::shared_ptr<const WebResponse> Send(WebRequest request) override;

    void Poll();  // moves all requests on; call it once per frame

    // Polls until all requests are done. Returns false if time runs out.
    bool Wait(double seconds = 30);

  private:
    struct Transfer;
    void End(void* handle);

    void* _multi;
    std::map<void*, std::unique_ptr<Transfer>> _transfers;  // by their curl handle
};

}  // namespace bingo
