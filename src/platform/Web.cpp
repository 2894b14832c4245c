#include "platform/Web.h"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>

namespace bingo {

bool IgnoreCase::operator()(std::string_view a, std::string_view b) const {
    const auto toLower = [](unsigned char c) { return std::tolower(c); };
    return std::ranges::lexicographical_compare(a, b, {}, toLower, toLower);
}

// What curl reads and writes while a request runs.
struct WebClient::Transfer {
    WebRequest Request;
    WebResponse Response;
    AnswerHandler OnAnswer;
    curl_slist* HeaderLines = nullptr;
    ~Transfer() { curl_slist_free_all(HeaderLines); }
};

namespace {

std::size_t OnBody(char* data, std::size_t, std::size_t size, void* body) {
    static_cast<std::string*>(body)->append(data, size);
    return size;
}

std::size_t OnHeader(char* data, std::size_t, std::size_t size, void* headers) {
    std::string_view line(data, size);
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back())))
        line.remove_suffix(1);
    const auto colon = line.find(':');
    if (colon == line.npos)
        return size;  // the status line, or the empty last one

    std::string_view value = line.substr(colon + 1);
    value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
    (*static_cast<HeaderMap*>(headers))[std::string(line.substr(0, colon))] = value;
    return size;
}

}  // namespace

WebClient::WebClient() : _multi(curl_multi_init()) {
    // Fewer than the threads of the stand-in server: each connection holds one.
    curl_multi_setopt(_multi, CURLMOPT_MAX_HOST_CONNECTIONS, 6L);
}

WebClient::~WebClient() {
    for (auto& [handle, transfer] : _transfers) {
        curl_multi_remove_handle(_multi, handle);
        curl_easy_cleanup(handle);
    }
    curl_multi_cleanup(_multi);
}

void WebClient::Send(WebRequest request, AnswerHandler onAnswer) {
    CURL* handle = curl_easy_init();
    Transfer& transfer = *(_transfers[handle] = std::make_unique<Transfer>());
    transfer.Request = std::move(request);
    transfer.OnAnswer = std::move(onAnswer);

    const WebRequest& sent = transfer.Request;
    curl_easy_setopt(handle, CURLOPT_URL, sent.Url.c_str());
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, sent.Method.c_str());
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(sent.TimeoutSeconds * 1000));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_NOPROXY, "127.0.0.1,localhost");
    if (sent.Method != "GET") {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, static_cast<long>(sent.Body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, sent.Body.c_str());  // not copied
    }

    const auto addHeader = [&](const std::string& line) {
        transfer.HeaderLines = curl_slist_append(transfer.HeaderLines, line.c_str());
    };
    for (const auto& [name, value] : sent.Headers)
        addHeader(value.empty() ? name + ";" : name + ": " + value);
    addHeader("Expect:");  // no question before a long body
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.HeaderLines);

    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer.Response.Body);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer.Response.Headers);
    curl_multi_add_handle(_multi, handle);
}

void WebClient::Poll() {
    int count = 0;
    curl_multi_perform(_multi, &count);
    while (CURLMsg* message = curl_multi_info_read(_multi, &count)) {
        CURL* handle = message->easy_handle;
        const CURLcode result = message->data.result;
        const std::unique_ptr<Transfer> transfer = std::move(_transfers.extract(handle).mapped());
        WebResponse& response = transfer->Response;
        if (result == CURLE_OK)
            curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &response.Status);
        else
            response.Error = curl_easy_strerror(result);
        curl_multi_remove_handle(_multi, handle);
        curl_easy_cleanup(handle);
        Guard([&] { transfer->OnAnswer(response); });  // may send the next request
    }
}

}  // namespace bingo
