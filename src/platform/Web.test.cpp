#include "platform/Web.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <chrono>
#include <mutex>
#include <set>
#include <thread>

namespace bingo {

using namespace std::chrono_literals;

// A server on this machine.
class TestServer {
  public:
    TestServer() {
        _server.Post("/echo", [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard lock(_mutex);
            _ports.insert(request.remote_port);
            response.set_header("X-Session", request.get_header_value("x-session-id"));
            response.set_content(request.body, "application/json");
        });
        _server.Get("/slow",
                    [](const httplib::Request&, httplib::Response&) { std::this_thread::sleep_for(300ms); });
        _server.set_tcp_nodelay(true);
        _server.set_keep_alive_max_count(1000);
        _server.set_keep_alive_timeout(1);
        Url = "http://127.0.0.1:" + std::to_string(_server.bind_to_any_port("127.0.0.1"));
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running())
            std::this_thread::yield();
    }
    ~TestServer() {
        _server.stop();
        _thread.join();
    }
    std::size_t CountConnections() {
        const std::lock_guard lock(_mutex);
        return _ports.size();
    }
    std::string Url;

  private:
    httplib::Server _server;
    std::mutex _mutex;
    std::set<int> _ports;
    std::thread _thread;
};

class WebTest : public testing::Test {
  protected:
    void Send(WebRequest request) {
        request.Url = Server.Url + request.Url;
        ++_open;
        Client.Send(std::move(request), [this](WebResponse& response) {
            --_open;
            Answers.push_back(response);
        });
    }
    void WaitForAnswers() {
        while (_open > 0) {
            Client.Poll();
            std::this_thread::sleep_for(200us);
        }
    }
    WebResponse Ask(WebRequest request) {
        Send(std::move(request));
        WaitForAnswers();
        return Answers.back();
    }

    TestServer Server;
    WebClient Client;
    std::vector<WebResponse> Answers;

  private:
    int _open = 0;
};

TEST_F(WebTest, SendsBodyAndHeadersAndReadsTheAnswer) {
    WebResponse answer =
        Ask({.Url = "/echo", .Method = "POST", .Body = "[1]", .Headers = {{"X-Session-Id", "7"}}});
    EXPECT_EQ(answer.Status, 200);
    EXPECT_EQ(answer.Body, "[1]");
    EXPECT_EQ(answer.Headers["x-session"], "7");
}

TEST_F(WebTest, KeepsConnectionsAndLimitsThem) {
    for (int i = 0; i < 20; ++i)
        Ask({.Url = "/echo", .Method = "POST"});
    EXPECT_EQ(Server.CountConnections(), 1u);
    for (int i = 0; i < 50; ++i)
        Send({.Url = "/echo", .Method = "POST"});
    WaitForAnswers();
    EXPECT_LE(Server.CountConnections(), 6u);
    EXPECT_EQ(Answers.size(), 70u);
}

TEST_F(WebTest, TellsNoAnswerFromABadOne) {
    EXPECT_EQ(Ask({.Url = "/nothing"}).Status, 404);
    const WebResponse late = Ask({.Url = "/slow", .TimeoutSeconds = 0.05});
    EXPECT_EQ(late.Status, 0);
    EXPECT_EQ(late.Error, "Timeout was reached");
}

}  // namespace bingo
