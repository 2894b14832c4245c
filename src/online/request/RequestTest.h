#pragma once
#include <gtest/gtest.h>

#include "online/request/RequestFactory.h"
#include "platform/system/WebTest.h"

namespace bingo {

// Services whose responses are written by the test:
//
//     client.CollectGift({7}).Execute();
//     EXPECT_EQ(Sent().Body, R"({"giftInstanceIds":[7]})");
//     Respond(R"({"results":["Success"]})");
class RequestTest : public testing::Test {
  protected:
    RequestTest() { Factory.ServerRootUrl = "https://services.example"; }

    // Returns the current request. Later ones wait for its response.
    const WebRequest& Sent() {
        Async.Step();
        return Web.Exchanges.at(_answered).Request;
    }
    void Respond(std::string body, int status = 200, HeaderMap headers = {}) {
        Sent();
        Web.Exchanges.at(_answered++).Respond(status, std::move(body), std::move(headers));
        Async.Step();
    }
    void Unplug() {
        Sent();
        Web.Exchanges.at(_answered++).Fail("Couldn't connect to server");
        Async.Step();
    }

    void Skip() { ++_answered; }  // leaves the request without a response

    Clock Time;
    RoutineRunner Async;
    WebClientTest Web;
    CallHelper Calls{Async, Web};
    RequestFactory Factory{Calls, Time, "test-secret"};

  private:
    std::size_t _answered = 0;
};

}  // namespace bingo
