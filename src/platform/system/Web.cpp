#include "platform/system/Web.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <chrono>

#include "platform/system/Sockets.h"

namespace bingo {

bool IgnoreCase::operator()(std::string_view a, std::string_view b) const {
    const auto toLower = [](unsigned char c) { return std::tolower(c); };
    return std::ranges::lexicographical_compare(a, b, {}, toLower, toLower);
}

std::string EscapeUri(std::string_view text) {
    std::string out;
    for (const unsigned char c : text)
        if (std::isalnum(c) || std::string_view("-._~@").find(char(c)) != std::string_view::npos)
            out += char(c);
        else
            out += fmt::format("%{:02X}", c);
    return out;
}

std::string UnescapeUri(std::string_view text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        const char* const digits = text.data() + i + 1;
        const bool isEscaped = text[i] == '%' && i + 2 < text.size() &&
                               std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2;
        out += isEscaped ? char(code) : text[i];
        i += isEscaped ? 2 : 0;
    }
    return out;
}

bool IsOnThisMachine(std::string_view url) {
    constexpr std::string_view Scheme = "http://";
    if (!url.starts_with(Scheme))
        return false;
    url.remove_prefix(Scheme.size());
    std::string_view host = url.substr(0, url.find_first_of("/?#"));
    const auto port = host.rfind(':');
    if (port != host.npos && host.find_first_not_of("0123456789", port + 1) == host.npos)
        host = host.substr(0, port);
    return host == "127.0.0.1" || host == "localhost";
}

// What curl reads and writes while a request runs.
struct WebClient::Transfer {
    WebRequest Request;
    std::shared_ptr<WebResponse> Response = std::make_shared<WebResponse>();
    curl_slist* HeaderLines = nullptr;
    ~Transfer() { curl_slist_free_all(HeaderLines); }
};

namespace {

// Responses are held in memory, so endless ones must be cut off.
constexpr std::size_t MaxBodyMegabytes = 64;
constexpr std::size_t MaxHeaderCount = 256;

// Receives a part of the body from curl. Returning less than size ends the transfer.
std::size_t OnBody(char* data, std::size_t, std::size_t size, void* pointer) {
    auto& response = *static_cast<WebResponse*>(pointer);
    if (response.Body.size() + size > MaxBodyMegabytes << 20) {
        response.Error = fmt::format("the response is larger than {} MB", MaxBodyMegabytes);
        std::string().swap(response.Body);
        return 0;
    }
    response.Body.append(data, size);
    return size;
}

std::size_t OnHeader(char* data, std::size_t, std::size_t size, void* response) {
    HeaderMap& headers = static_cast<WebResponse*>(response)->Headers;
    std::string_view line(data, size);
    if (line.starts_with("HTTP/"))
        headers.clear();  // those so far belong to an earlier response, such as a redirection

    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back())))
        line.remove_suffix(1);
    const auto colon = line.find(':');
    if (colon == line.npos)
        return size;  // the status line, or the empty last one

    std::string_view value = line.substr(colon + 1);
    value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
    headers[std::string(line.substr(0, colon))] = value;
    return headers.size() <= MaxHeaderCount ? size : 0;
}

// Returns the share that is done. If the whole isn't known, it still rises.
float ToProgress(curl_off_t now, curl_off_t whole) {
    return now == 0 ? 0 : float(double(now) / double(whole > 0 ? whole : now + 1'000'000));
}

int OnProgress(void* pointer, curl_off_t toDownload, curl_off_t downloaded, curl_off_t toUpload,
               curl_off_t uploaded) {
    auto& response = *static_cast<WebResponse*>(pointer);
    response.DownloadProgress = ToProgress(downloaded, toDownload);
    response.UploadProgress = ToProgress(uploaded, toUpload);
    response.BytesDownloaded = downloaded;
    response.BytesUploaded = uploaded;
    return 0;
}

bool HasControlCharacter(std::string_view text) {
    return std::ranges::any_of(text, [](unsigned char c) { return c < ' ' || c == 0x7F; });
}

std::string FindMistake(const WebRequest& request) {
    if (!request.Url.starts_with("https://") && !IsOnThisMachine(request.Url))
        return "only https URLs may lead to other machines";
    bool isClean = !HasControlCharacter(request.Url) && !HasControlCharacter(request.Method);
    for (const auto& [name, value] : request.Headers)
        isClean = isClean && !HasControlCharacter(name) && !HasControlCharacter(value);
    return isClean ? "" : "control character in the address or a header";
}

}  // namespace

WebClient::WebClient() : _multi(curl_multi_init()) {
    // Each connection costs the stand-in server a thread. Further requests wait for a free connection.
    curl_multi_setopt(_multi, CURLMOPT_MAX_HOST_CONNECTIONS, 6L);
}

WebClient::~WebClient() {
    while (!_transfers.empty())
        End(_transfers.begin()->first);
    curl_multi_cleanup(_multi);
}

std::shared_ptr<const WebResponse> WebClient::Send(WebRequest request) {
    auto transfer = std::make_unique<Transfer>(std::move(request));
    const WebRequest& sent = transfer->Request;
    const std::shared_ptr<WebResponse> response = transfer->Response;
    response->Error = FindMistake(sent);
    response->IsDone = !response->Error.empty();
    if (response->IsDone)
        return response;

    CURL* const handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, sent.Url.c_str());
    curl_easy_setopt(handle, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, sent.Method.c_str());
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // Ends requests without waiting for the name server.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
    curl_easy_setopt(handle, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);  // a proxy's aren't the server's
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, long(sent.TimeoutSeconds));
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, long(sent.TimeoutSeconds));
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, long(sent.NeedsNewConnection));
    if (sent.Method == "HEAD") {
        curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
    } else if (sent.Method != "GET") {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(sent.Body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, sent.Body.c_str());  // not copied, but Transfer keeps it
    }

    // Headers may hold secrets, which must not follow a redirection to another server. Only If-Modified-Since
    // is safe.
    const bool hasNoSecrets = sent.Headers.size() == sent.Headers.count("If-Modified-Since");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, long(hasNoSecrets));
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    const auto addHeader = [&](const std::string& line) {
        transfer->HeaderLines = curl_slist_append(transfer->HeaderLines, line.c_str());
    };
    for (const auto& [name, value] : sent.Headers)
        addHeader(value.empty() ? name + ";" : name + ": " + value);
    addHeader("Expect:");  // don't ask before sending a long body
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->HeaderLines);

    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, response.get());
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, response.get());
    curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(handle, CURLOPT_XFERINFODATA, response.get());
    curl_multi_add_handle(_multi, handle);
    _transfers[handle] = std::move(transfer);
    return response;
}

void WebClient::End(void* handle) {
    curl_multi_remove_handle(_multi, handle);
    curl_easy_cleanup(handle);
    _transfers.erase(handle);
}

void WebClient::Poll() {
    int count = 0;
    curl_multi_perform(_multi, &count);
    while (CURLMsg* const message = curl_multi_info_read(_multi, &count)) {
        CURL* const handle = message->easy_handle;
        WebResponse& response = *_transfers.at(handle)->Response;
        response.HasTimedOut = message->data.result == CURLE_OPERATION_TIMEDOUT;
        if (message->data.result != CURLE_OK && response.Error.empty())
            response.Error = curl_easy_strerror(message->data.result);
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &response.Status);
        response.UploadProgress = response.DownloadProgress = 1;
        response.IsDone = true;
        End(handle);
    }

    for (auto next = _transfers.begin(); next != _transfers.end();) {
        const auto& [handle, transfer] = *next++;
        if (transfer->Response.use_count() == 1)
            End(handle);  // nobody waits for the response any more
    }
}

bool WebClient::Wait(double seconds) {
    using namespace std::chrono;
    const auto end = steady_clock::now() + duration<double>(seconds);
    for (Poll(); !_transfers.empty(); Poll()) {
        const milliseconds left = ceil<milliseconds>(end - steady_clock::now());
        if (left <= 0ms)
            return false;
        curl_multi_poll(_multi, nullptr, 0, int(std::min(left, 100ms).count()), nullptr);
    }
    return true;
}

}  // namespace bingo
