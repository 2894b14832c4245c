#include "app/InternetReachabilityTest.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>

#include "app/BingoService.h"
#include "app/settings/ServiceConfig.h"
#include "platform/scene/SceneTest.h"

namespace bingo {

using InternetReachability = SceneTest;

TEST_F(InternetReachability, CallsBackOnceAndRemovesItself) {
    Registered<ServiceConfig> config{BingoService::Config, "", ""};
    std::vector<bool> results;
    const auto onResult = [&](bool isReachable) { results.push_back(isReachable); };
    InternetReachabilityTest::Test(Stage.Root, onResult);
    Stage.OnPaused.Raise(true);
    Stage.Step();
    EXPECT_TRUE(results.empty());
    Stage.OnPaused.Raise(false);
    for (int i = 0; i < 5; ++i)
        Stage.Step();
    InternetReachabilityTest::Test(Stage.Root, onResult, "no where");
    for (int i = 0; i < 100; ++i)
        Stage.Step();
    EXPECT_THAT(results, testing::ElementsAre(true, false));
    EXPECT_TRUE(Stage.Root.Children().empty());
}

TEST_F(InternetReachability, TestsTheConfiguredServerForThreeSeconds) {
    // Accepts one connection, and doesn't respond to the next.
    const Socket server(SOCK_STREAM);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    ASSERT_EQ(::bind(server.Descriptor, reinterpret_cast<sockaddr*>(&address), size), 0);
    ::getsockname(server.Descriptor, reinterpret_cast<sockaddr*>(&address), &size);
    ::listen(server.Descriptor, 0);
    const std::string url = "https://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    Registered<ServiceConfig> config{BingoService::Config, "key,client\nclient.ServerUrl," + url, ""};
    config->Init();

    std::vector<bool> results;
    const auto onResult = [&](bool isReachable) { results.push_back(isReachable); };
    InternetReachabilityTest::Test(Stage.Root, onResult);
    PlayFor(0.5);
    InternetReachabilityTest::Test(Stage.Root, onResult);
    PlayFor(2.8);
    EXPECT_THAT(results, testing::ElementsAre(true));
    PlayFor(0.4);
    EXPECT_THAT(results, testing::ElementsAre(true, false));
}

}  // namespace bingo
