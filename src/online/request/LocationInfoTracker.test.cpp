#include "online/request/LocationInfoTracker.h"

#include <gtest/gtest.h>

#include "foundation/LogTest.h"
#include "platform/system/WebTest.h"

namespace bingo {

TEST(LocationInfoTracker, ReportsWhetherTheSearchSucceeded) {
    RoutineRunner async;
    WebClientTest web;
    CallHelper calls(async, web);
    Device device;
    device.FixedReachability = Reachability::ReachableViaLocalAreaNetwork;
    LocationInfoTracker tracker(calls, device, "https://where.example");
    std::vector<bool> updates;
    const auto onUpdate = [&](bool isKnown) { updates.push_back(isKnown); };
    tracker.OnLocationUpdate.Add(&onUpdate);
    const auto find = [&](int status, std::string body) {
        tracker.FindLocation(false);
        tracker.FindLocation(false);  // ignored while the first is pending
        async.Step();
        web.Exchanges.back().Respond(status, std::move(body));
        async.Step();
    };

    LogTest log;
    find(500, "{}");
    find(200, "not here");
    find(200, "{}");
    EXPECT_EQ(updates, (std::vector{false, false, false}));
    EXPECT_TRUE(tracker.LastCountryCode.IsAbsent());

    find(200, R"({"ip":"203.0.113.7","country_code":"CA","latitude":43.5,"longitude":-79.25})");
    EXPECT_EQ(web.Exchanges.back().Request.Url, "https://where.example/json/");
    EXPECT_EQ(tracker.LastCountryCode, "CA");
    EXPECT_EQ(tracker.LastLatitude, 43.5f);
    device.FixedReachability = Reachability::NotReachable;
    tracker.FindLocation(true);
    tracker.FindLocation(false);
    EXPECT_EQ(updates, (std::vector{false, false, false, true, true, false}));
    EXPECT_EQ(web.Exchanges.size(), 4u);
}

}  // namespace bingo
