#include "platform/system/Web.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <algorithm>
#include <future>
#include <latch>
#include <mutex>
#include <set>
#include <thread>

namespace bingo {

// A server on this machine.
class TestServer {
  public:
    TestServer() {
        _server.Post("/echo.*", [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard lock(_mutex);
            _ports.insert(request.remote_port);
            response.set_header("X-Target", request.target);
            response.set_header("X-Session", request.get_header_value("x-session-id"));
            response.set_content(request.body, "application/json");
        });
        _server.Get("/moved", [](const httplib::Request&, httplib::Response& response) {
            response.set_redirect("https://127.0.0.1:1/");
        });
        _server.Get("/silent", [this](const httplib::Request&, httplib::Response&) { _end.wait(); });
        _server.Get("/halves", [this](const httplib::Request&, httplib::Response& response) {
            response.set_content_provider(2 * Half.size(), "text/plain",
                                          [this](size_t from, size_t, httplib::DataSink& sink) {
                                              if (from > 0)
                                                  SecondHalf.get_future().wait();
                                              return sink.write(Half.data(), Half.size());
                                          });
        });
        _server.Get("/endless", [](const httplib::Request&, httplib::Response& response) {
            response.set_chunked_content_provider("text/plain", [](size_t from, httplib::DataSink& sink) {
                const std::string megabyte(1 << 20, 'x');
                return from < 200u << 20 && sink.write(megabyte.data(), megabyte.size());
            });
        });
        _server.set_tcp_nodelay(true);
        _server.set_keep_alive_max_count(1000);
        _server.set_keep_alive_timeout(1);
        Url = "http://127.0.0.1:" + std::to_string(_server.bind_to_any_port("127.0.0.1"));
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running())
            std::this_thread::yield();
    }
    ~TestServer() {
        _end.count_down();
        _server.stop();
        _thread.join();
    }
    std::size_t CountConnections() {
        const std::lock_guard lock(_mutex);
        return _ports.size();
    }
    std::string Url;
    const std::string Half = std::string(1000, 'x');
    std::promise<void> SecondHalf;

  private:
    httplib::Server _server;
    std::mutex _mutex;
    std::set<int> _ports;
    std::latch _end{1};
    std::thread _thread;
};

class WebTest : public testing::Test {
  protected:
    std::shared_ptr<const WebResponse> Send(WebRequest request) {
        request.Url = Server.Url + request.Url;
        return Client.Send(std::move(request));
    }
    WebResponse Ask(WebRequest request) {
        const auto response = Send(std::move(request));
        Client.Wait();
        return *response;
    }

    TestServer Server;
    WebClient Client;
};

TEST_F(WebTest, SendsRequestsAndReadsResponses) {
    WebResponse response = Ask({.Url = "/echo/../echo?a=%2e&b={}",
                                .Method = "POST",
                                .Body = "[1]",
                                .Headers = {{"X-Session-Id", "7"}}});
    EXPECT_EQ(response.Status, 200);
    EXPECT_EQ(response.Body, "[1]");
    EXPECT_EQ(response.Headers["x-session"], "7");
    EXPECT_EQ(response.Headers["x-target"], "/echo/../echo?a=%2e&b={}");
    EXPECT_EQ(response.DownloadProgress, 1);
}

TEST_F(WebTest, ReusesAndLimitsConnections) {
    for (int i = 0; i < 20; ++i)
        Ask({.Url = "/echo", .Method = "POST"});
    EXPECT_EQ(Server.CountConnections(), 1u);

    Ask({.Url = "/echo", .Method = "POST", .NeedsNewConnection = true});
    EXPECT_EQ(Server.CountConnections(), 2u);

    std::vector<std::shared_ptr<const WebResponse>> responses;
    for (int i = 0; i < 50; ++i)
        responses.push_back(Send({.Url = "/echo", .Method = "POST"}));
    Client.Wait();
    EXPECT_LE(Server.CountConnections(), 6u);
    EXPECT_TRUE(std::ranges::all_of(responses, [](const auto& response) { return response->Status == 200; }));
}

TEST_F(WebTest, BadResponsesAreNoErrors) {
    const WebResponse missing = Ask({.Url = "/nothing"});
    EXPECT_EQ(missing.Status, 404);
    EXPECT_EQ(missing.Error, "");
}

TEST_F(WebTest, OnlySilenceTimesOut) {
    // Not shorter, since curl measures the speed only once a second.
    const auto slow = Send({.Url = "/halves", .TimeoutSeconds = 2});
    const auto silent = Send({.Url = "/silent", .TimeoutSeconds = 2});
    while (!silent->IsDone)
        Client.Wait(0.01);
    EXPECT_EQ(silent->Status, 0);
    EXPECT_NE(silent->Error, "");
    EXPECT_TRUE(silent->HasTimedOut);

    Server.SecondHalf.set_value();
    Client.Wait();
    EXPECT_EQ(slow->Body, Server.Half + Server.Half);
}

TEST_F(WebTest, FollowsARedirectionOnlyWithoutSecrets) {
    // The target refuses connections, so following the redirection is an error.
    const auto follows = [&](HeaderMap headers) {
        return !Ask({.Url = "/moved", .Headers = headers}).Error.empty();
    };
    EXPECT_TRUE(follows({}));
    EXPECT_TRUE(follows({{"If-Modified-Since", "Monday"}}));
    EXPECT_FALSE(follows({{"X-Session-Id", "7"}}));
    EXPECT_FALSE(follows({{"If-Modified-Since", "Monday"}, {"X-Session-Id", "7"}}));
}

TEST_F(WebTest, UsesNoProxyForListedHosts) {
    ::setenv("https_proxy", "http://[", 1);  // invalid, so the error shows whether it would have been used
    const auto usesProxy = [&](const char* listed) {
        ::setenv("no_proxy", listed, 1);
        const auto response = Client.Send({.Url = "https://127.0.0.2:1/"});
        Client.Wait();
        return response->Error.find("proxy") != std::string::npos;
    };
    EXPECT_TRUE(usesProxy("example.com"));
    EXPECT_FALSE(usesProxy("example.com,127.0.0.2"));
    EXPECT_FALSE(usesProxy("*"));
    ::unsetenv("https_proxy");
    ::unsetenv("no_proxy");
}

TEST_F(WebTest, LeavesOutTheHeadersOfAProxy) {
    ::setenv("https_proxy", Server.Url.c_str(), 1);  // refuses to connect
    const auto response = Client.Send({.Url = "https://127.0.0.2:1/"});
    Client.Wait();
    ::unsetenv("https_proxy");
    EXPECT_NE(response->Error, "");
    EXPECT_TRUE(response->Headers.empty());
}

TEST_F(WebTest, CutsOffEndlessResponses) {
    const WebResponse response = Ask({.Url = "/endless"});
    EXPECT_EQ(response.Error, "the response is larger than 64 MB");
    EXPECT_TRUE(response.Body.empty());
}

TEST_F(WebTest, ReportsDownloadProgress) {
    const auto response = Send({.Url = "/halves"});
    while (response->DownloadProgress == 0)
        Client.Poll();
    EXPECT_FLOAT_EQ(response->DownloadProgress, 0.5);
    EXPECT_FALSE(response->IsDone);
    Server.SecondHalf.set_value();
    Client.Wait();
    EXPECT_EQ(response->Body, Server.Half + Server.Half);
}

TEST_F(WebTest, HeadExpectsNoBody) {
    const WebResponse response = Ask({.Url = "/halves", .Method = "HEAD"});
    EXPECT_EQ(response.Error, "");
    EXPECT_EQ(response.Status, 200);
}

TEST_F(WebTest, WaitTimesOut) {
    EXPECT_TRUE(Client.Wait(0));
    const auto response = Client.Send({.Url = Server.Url + "/halves"});
    EXPECT_FALSE(Client.Wait(0.01));
    Server.SecondHalf.set_value();
    EXPECT_TRUE(Client.Wait());
    EXPECT_EQ(response->Body, Server.Half + Server.Half);
}

TEST_F(WebTest, AbortsDroppedRequests) {
    Send({.Url = "/silent"});
    EXPECT_TRUE(Client.Wait(0));
}

TEST(EscapeUri, UnescapingRestoresAnyText) {
    EXPECT_EQ(EscapeUri("a/b?ö &%"), "a%2Fb%3F%C3%B6%20%26%25");
    for (const char* text : {"", "a-b_c.d~", "a/b?ö &%", "%41"})
        EXPECT_EQ(UnescapeUri(EscapeUri(text)), text);
    for (const char* text : {"%", "%4", "%zz", "%4x"})
        EXPECT_EQ(UnescapeUri(text), text);
}

TEST_F(WebTest, RejectsUnsafeRequests) {
    const WebRequest unsafe[]{
        {.Url = "http://example.com/"},
        {.Url = "http://localhost.example.com/"},
        {.Url = "http://127.0.0.1:80@example.com/"},
        {.Url = "file:///etc/passwd"},
        {.Url = Server.Url + "/echo\r\nX-Checksum: 0"},
        {.Url = Server.Url + "/echo", .Headers = {{"X-Session-Id", "7\r\nX-Checksum: 0"}}},
    };
    for (const WebRequest& request : unsafe) {
        const auto response = Client.Send(request);
        EXPECT_TRUE(response->IsDone);
        EXPECT_NE(response->Error, "");
    }
}

}  // namespace bingo
