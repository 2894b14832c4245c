#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace bingo {

// Header names mean the same in capitals.
struct IgnoreCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};
using HeaderMap = std::map<std::string, std::string, IgnoreCase>;

// One part of an address, whatever is within it.
std::string EscapeUri(std::string_view text);
std::string UnescapeUri(std::string_view text);

bool IsOnThisMachine(std::string_view url);  // plain http to 127.0.0.1 or localhost

// What is asked of a server. The address travels byte for byte.
struct WebRequest {
    std::string Url;
    std::string Method = "GET";
    std::string Body;
    HeaderMap Headers;
    int PatienceSeconds = 30;         // with a server that sends nothing: then that is an error
    bool NeedsNewConnection = false;  // what travels on an old one may be sent a second time
};

// What has come back until now.
struct WebResponse {
    bool IsDone = false;
    std::string Error;  // why there is no answer; a 404 or a 500 is an answer
    bool HasTimedOut = false;
    long Status = 0;  // 0 before there is one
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

    // Returns at once; look at the response again each step. To drop it is to abort the request.
    virtual std::shared_ptr<const WebResponse> Send(WebRequest request) = 0;
};

// The real one. Plain http is for servers on this machine only.
class WebClient : public IWebClient {
  public:
    WebClient();
    ~WebClient();
    std::shared_ptr<const WebResponse> Send(WebRequest request) override;

    void Poll();  // moves all requests on: once a frame

    // The same until all are done, for what runs faster than time. False when they are not, after so long.
    bool Wait(double seconds = 30);

  private:
    struct Transfer;
    void End(void* handle);

    void* _multi;
    std::map<void*, std::unique_ptr<Transfer>> _transfers;  // by their curl handle
};

}  // namespace bingo
