#include "app/CallHelper.h"

#include <gtest/gtest.h>

#include "foundation/Clock.h"
#include "foundation/LogTest.h"
#include "platform/system/WebTest.h"

namespace bingo {

class CallHelperTest : public testing::Test {
  protected:
    void Step(int count = 1) {
        for (int i = 0; i < count; ++i)
            Async.Step();
    }
    CallHelper::ResponseHandler Note() {
        return [this](const WebResponse& response, bool isError) {
            Responses.push_back(isError ? "error " + response.Error : response.Body);
        };
    }

    double CountSecondsOfSilentCall() {
        int steps = -1;  // the first step sends the request
        for (const auto call = Calls.Enqueue({}, Note()); !call->IsDone; Step())
            ++steps;
        return double(steps) / Clock::StepsPerSecond;
    }

    RoutineRunner Async;
    WebClientTest Web;
    CallHelper Calls{Async, Web};
    std::vector<std::string> Responses;
};

TEST_F(CallHelperTest, SendsSeveralRequestsInOrder) {
    const auto first = Calls.Enqueue({.Url = "a"}, Note());
    const auto second = Calls.Enqueue({.Url = "b"}, Note());
    EXPECT_FALSE(first->IsStarted);
    EXPECT_EQ(second->Id, 2);
    EXPECT_EQ(Calls.QueuedCount, 2);
    Step();
    EXPECT_EQ(Calls.QueuedCount, 0);
    EXPECT_TRUE(first->IsStarted);
    EXPECT_EQ(Calls.DownloadCount, 2);
    EXPECT_EQ(Web.Exchanges[0].Request.Url, "a");

    Web.Exchanges[1].Respond(404, "no such page");
    Web.Exchanges[0].Response->DownloadProgress = 0.5;
    Web.Exchanges[0].Response->UploadProgress = 0.75;
    Step();
    EXPECT_EQ(first->ProgressDownload, 0.5);
    EXPECT_EQ(first->ProgressUpload, 0.75);
    EXPECT_EQ(first->TimeCurrent, 1.0 / Clock::StepsPerSecond);
    EXPECT_TRUE(second->IsDone);
    EXPECT_FALSE(second->IsError);
    EXPECT_EQ(second->ProgressDownload, 1);

    Web.Exchanges[0].Fail("unplugged");
    Step();
    EXPECT_TRUE(first->IsError);
    EXPECT_EQ(Responses, (std::vector<std::string>{"no such page", "error unplugged"}));
    EXPECT_EQ(Calls.DownloadCount, 0);
}

TEST_F(CallHelperTest, OnlyStalledDownloadsTimeOut) {
    const auto call = Calls.Enqueue({}, Note());
    Step();
    for (int i = 1; i <= 100; ++i) {
        Web.Exchanges[0].Response->DownloadProgress = float(i) / 200;
        Step(10);  // on a slow connection, most steps bring nothing
    }
    EXPECT_FALSE(call->IsDone);
    Step(int(Calls.TimeoutSeconds * Clock::StepsPerSecond));
    EXPECT_TRUE(call->IsError);
    EXPECT_EQ(Calls.DownloadCount, 0);
    EXPECT_EQ(Responses.size(), 1u);
    Step();
    EXPECT_TRUE(Web.Exchanges[0].IsAborted());
}

TEST_F(CallHelperTest, WaitsLessUntilTheServerResponds) {
    Calls.Enqueue({}, Note());
    EXPECT_EQ(CountSecondsOfSilentCall(), 30);
    for (const double seconds : {8, 8, 8, 30, 8})
        EXPECT_EQ(CountSecondsOfSilentCall(), seconds);

    Calls.Enqueue({}, Note());
    Step();
    Web.Exchanges.back().Respond(500, "");
    Step();
    EXPECT_EQ(CountSecondsOfSilentCall(), 30);
}

TEST_F(CallHelperTest, CallsBackIfSendingFails) {
    struct BrokenClient : IWebClient {
        std::shared_ptr<const WebResponse> Send(WebRequest) override { throw std::runtime_error("broken"); }
    } broken;
    LogTest log;
    CallHelper calls(Async, broken);
    const auto call = calls.Enqueue({}, Note());
    Step();
    EXPECT_TRUE(call->IsError);
    EXPECT_EQ(Responses.size(), 1u);
    EXPECT_EQ(calls.DownloadCount, 0);
}

TEST_F(CallHelperTest, DownloadRejectsErrorPages) {
    std::vector<std::string> texts;
    const auto note = [&](std::shared_ptr<const TextAsset> file) {
        texts.push_back(file ? file->Bytes : "none");
    };
    for (int i = 0; i < 3; ++i)
        Calls.Download<TextAsset>("https://a.example/b.txt", note);
    Step();
    Web.Exchanges[0].Respond(200, "hello");
    Web.Exchanges[1].Respond(404, "<html>");
    Web.Exchanges[2].Fail("unplugged");
    Step();
    EXPECT_EQ(texts, (std::vector<std::string>{"hello", "none", "none"}));
}

}  // namespace bingo
