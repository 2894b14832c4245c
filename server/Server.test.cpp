#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>
#include <thread>

#include "foundation/LogTest.h"
#include "online/records/Iap.h"
#include "platform/sdk/Receipt.h"
#include "server/AllServices.h"
#include "server/HttpServer.h"
#include "server/RemoteServerTest.h"

namespace bingo {

// The real server, which the tests kill, replace or obstruct. The player has won room 1 before, so that all
// later wins there pay the same.
class ServerFailureTest : public testing::Test, protected RemoteServerTest {
  protected:
    struct Standing {
        int Diamonds, Treats, Games;
        bool operator==(const Standing&) const = default;
        friend void PrintTo(const Standing& standing, std::ostream* out) {
            *out << fmt::format("{} diamonds, {} treats, {} games", standing.Diamonds, standing.Treats,
                                standing.Games);
        }
    };

    void SetUp() override {
        // The server inherits this: writes beyond its file limit then fail, instead of ending it.
        std::signal(SIGXFSZ, SIG_IGN);
        Start();
        ASSERT_TRUE(LogIn());
        ASSERT_TRUE(ReportWin(StartMatch().value()));
    }

    Standing Look() {
        const BnSyncResponse sync = Ask(BnSyncRequest()).value();
        const GetInventoryResponse& items = *sync.ItemTxGetInventoryResponse;
        return {GetQuantityByItemDefID(items, BnItemDefId::SOFT_CURRENCY),
                GetQuantityByItemDefID(items, BnItemDefId::TREATS), sync.BnUser->gamesPlayed};
    }
    Standing AfterStart(Standing before) const {
        return {before.Diamonds - Price, before.Treats, before.Games};
    }
    Standing AfterWin(Standing before) const {
        return {before.Diamonds + Reward, before.Treats - 1, before.Games + 1};
    }

    const int Price = -ServerContent::Shipped()->FindRoom(1)->Costs.at(2).at(0).outChangeQuantity;
    const int Reward = ServerContent::Shipped()->FindRoom(1)->LaterWin.At(BnItemDefId::SOFT_CURRENCY);
    LogTest Logged;
};

TEST_F(ServerFailureTest, SendsNothingToAnotherProgramOnItsPort) {
    const std::string url = Server.Query("client.ServerUrl", "");
    ::kill(Server.ProcessId(), SIGKILL);
    Services services("another secret", Time, {});
    int requestCount = 0;
    std::optional<HttpServer> other;
    while (!other) {  // until the killed server's port is free
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Guard([&] {
            other.emplace(services, std::stoi(url.substr(url.rfind(':') + 1)), [&] { ++requestCount; });
        });
    }
    EXPECT_FALSE(Ask(BnSyncRequest()));
    EXPECT_EQ(requestCount, 0);
    other.reset();
    EXPECT_TRUE(Ask(BnSyncRequest()));
}

// The game restarts the server, and nothing is lost or counted twice. For more rounds, use --gtest_repeat.
TEST_F(ServerFailureTest, CountsRequestsOnceWhenKilled) {
    Services services("secret", Time, {.File = File});
    AddAllServices(services);
    const std::int64_t userId = Ask(BnSyncRequest())->BnUser->user_id;
    for (const std::int64_t item : {BnItemDefId::SOFT_CURRENCY, BnItemDefId::TREATS})
        services.Items.SetQuantity(userId, item, 10'000);  // a fast machine plays hundreds of matches
    Standing expected = Look();
    for (int round = 0; round < 12; ++round) {
        std::atomic<bool> isKilled = false;
        std::jthread killer([&, process = Server.ProcessId()] {
            std::this_thread::sleep_for(std::chrono::microseconds(SystemRandom().Range(50'000)));
            ::kill(process, SIGKILL);
            isKilled = true;
        });
        for (int matchesAfter = 0; matchesAfter < 2;) {
            const auto match = StartMatch();
            ASSERT_TRUE(match && match->Tuning && ReportWin(*match))
                << ToText(Failure.value_or(ApplicationCode::None)) << testing::PrintToString(Logged.Texts);
            expected = AfterWin(AfterStart(expected));
            if (isKilled)
                ++matchesAfter;
        }
        ASSERT_EQ(Look(), expected);
    }
}

TEST_F(ServerFailureTest, CreditsAReceiptOnceDespiteParallelRequests) {
    constexpr auto Pack = "com.zarn.bingo.diamonds100";
    const int before = Look().Diamonds;
    const PurchaseRequest paid{Pack, SignReceipt({"an order", Pack, 0.99, "USD"}, ReceiptSecret)};
    std::map<std::string, int> verdicts;
    for (const VerifyPurchaseResponse& response : AskAtOnce(VerifyPurchaseRequest{.requests = {paid}}, 6))
        ++verdicts[response.results.at(0).result];
    EXPECT_EQ(verdicts, (std::map<std::string, int>{{"SUCCESS", 1}, {"PREVIOUSLY_REDEEMED", 5}}));
    EXPECT_EQ(Look().Diamonds, before + 100);
}

TEST_F(ServerFailureTest, RefusesWhileTheDiskIsFull) {
    const auto limitFiles = [&](rlim_t bytes) {
        const rlimit limit{bytes, RLIM_INFINITY};
        ASSERT_EQ(::prlimit(Server.ProcessId(), RLIMIT_FSIZE, &limit, nullptr), 0);
    };
    const BnMatchStartResponse match = StartMatch().value();
    const Standing before = Look();

    limitFiles(file_size(std::filesystem::path(File.string() + "-wal")) + 5000);  // too small for the report
    EXPECT_FALSE(ReportWin(match));
    EXPECT_EQ(Failure, ApplicationCode::HttpServerInternalError);
    EXPECT_EQ(Look(), before);

    limitFiles(RLIM_INFINITY);
    ReportWin(match);  // refused if the game has already resent the first report
    Start();
    EXPECT_EQ(Look(), AfterWin(before));
}

}  // namespace bingo
