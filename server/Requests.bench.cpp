// Requests to the server on this machine, with 10,000 accounts in its file.
#include <malloc.h>

#include <algorithm>
#include <cstdio>

#include "online/records/HealthCheck.h"
#include "server/AllServices.h"
#include "server/RemoteServerTest.h"

namespace bingo {
namespace {

void FillWithAccounts(const std::filesystem::path& file) {
    const Clock clock;
    Services services("secret", clock, {.File = file, .Progress = 3});
    AddAllServices(services);
    services.Db.Transact([&] {
        for (int i = 0; i < 10'000; ++i)
            services.Ask(CreateUserRequest());
    });
}

// Most of the reported growth is free memory in malloc's own cache: with
// GLIBC_TUNABLES=glibc.malloc.tcache_count=0 hardly anything remains.
void Measure(const char* what, int limitMs, const auto& ask) {
    const Clock watch(Clock::Pace::RealTime);
    std::vector<double> seconds(1000);
    ask().value();
    const auto memory = ::mallinfo2().uordblks;
    for (double& taken : seconds) {
        const double start = watch.RealTime();
        ask().value();
        taken = watch.RealTime() - start;
    }
    const auto growth = std::ptrdiff_t(::mallinfo2().uordblks - memory);
    std::ranges::sort(seconds);
    std::printf("%s: median %.3f ms (limit %d ms); the heap grew by %td bytes in 1000 rounds\n", what,
                seconds[500] * 1000, limitMs, growth);
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    RemoteServerTest game;
    FillWithAccounts(game.File);
    const Clock watch(Clock::Pace::RealTime);
    game.Start();
    std::printf("the server starts in %.0f ms\n", watch.RealTime() * 1000);
    game.LogIn();

    Measure("a health check", 1, [&] { return game.Ask(HealthcheckRequest()); });
    Measure("what the player has", 1, [&] { return game.Ask(BnSyncRequest()); });
    {  // diamonds for 1,000 matches
        Services server("secret", watch, {.File = game.File});
        AddAllServices(server);
        server.Items.SetQuantity(game.Ask(BnSyncRequest())->BnUser->user_id, BnItemDefId::SOFT_CURRENCY,
                                 10'000);
    }
    Measure("a match start and its report", 5, [&] { return game.ReportWin(game.StartMatch().value()); });
}
