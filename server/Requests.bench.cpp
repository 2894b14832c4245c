// Requests to the server on this machine, in a run that waits for answers instead of stepping on.
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "foundation/saving/FilesTest.h"
#include "online/LocalServer.h"
#include "online/records/HealthCheck.h"
#include "online/request/RequestFactory.h"

int main() {
    using namespace bingo;
    const TestFolder folder;
    Clock clock;
    RoutineRunner async;
    WebClient web;
    LocalServer server(web, clock);
    server.Start("secret", {.File = folder / "server.db"});
    CallHelper calls(async, server);
    RequestFactory factory(calls, clock, "secret");
    factory.ServerRootUrl = server.Query("client.ServerUrl", "");

    int answered = 0;
    auto request =
        factory.Call(HealthcheckRequest{.clientType = ClientType::Editor})
            .WithSuccessHandler([&](const HealthcheckResponse&) { ++answered; })
            .WithFailureHandler([](const RequestInfo& failure) -> bool {
                std::printf("A request has failed: %s\n", AsApplicationCodeString(failure.Code).c_str());
                std::exit(1);
            });
    std::vector<double> milliseconds;
    milliseconds.reserve(1000);
    const auto answerAll = [&](int count) {
        answered = 0;
        for (int i = 0; i < count; ++i)
            request.Execute();
        while (answered < count) {
            const int before = answered;
            const auto start = std::chrono::steady_clock::now();
            while (answered == before) {
                async.Step();
                web.Wait();
            }
            milliseconds.push_back(
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        }
    };

    // The first round opens the connection. What the others seem to leave lies free in malloc's own cache:
    // with GLIBC_TUNABLES=glibc.malloc.tcache_count=0 it is nothing.
    for (int round = 1; round <= 5; ++round) {
        const auto memory = ::mallinfo2().uordblks;
        milliseconds.clear();
        answerAll(1000);
        const auto growth = std::ptrdiff_t(::mallinfo2().uordblks - memory);
        std::printf("round %d: 1000 queued requests leave %td bytes behind\n", round, growth);
    }
    std::ranges::nth_element(milliseconds, milliseconds.begin() + 500);
    std::printf("%.3f ms a request in the median (at most 1)\n", milliseconds[500]);
}
