#include "online/records/BnMatch.h"

#include <gtest/gtest.h>

#include <set>

#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "online/request/RequestFactory.h"
#include "server/AllServices.h"

namespace bingo {

TEST(BnMatch, DealsEachRoomOfTheStartAnew) {
    Clock time;
    Services server("test-secret", time);
    AddAllServices(server);
    server.State.Users["42"] = {.Id = "42", .AccountSecret = "secret", .SecretSalt = "salt"};
    RoutineRunner async;
    CallHelper calls(async, server);
    RequestFactory factory(calls, time, "test-secret");
    factory.ServerRootUrl = "http://127.0.0.1:8080";
    factory.StartSession("42", "secret", "", "salt", "00:00");

    std::vector<std::int64_t> rooms;
    factory.Call(BnStartRequest())
        .WithSuccessHandler([&](const BnStartResponse& start) {
            for (const BnRoomDto& room : start.staticDataResponse->StaticData->bnRoom)
                rooms.push_back(room.id);
        })
        .Execute();
    async.Step();
    ASSERT_EQ(rooms.size(), 5u);

    std::set<std::int32_t> seeds;
    for (const std::int64_t room : rooms)
        factory.Call(BnMatchStartRequest{.RoomId = room, .CardNumber = 4})
            .WithSuccessHandler([&, room](const BnMatchStartResponse& match) {
                EXPECT_EQ(match.Result, BnMatchStartResult::SUCCESS);
                EXPECT_EQ(match.Meta->RoomId, room);
                EXPECT_EQ(match.Meta->CardNumber, 4);
                seeds.insert(match.Meta->GameSeed1);
            })
            .Execute();
    for (std::size_t i = 0; i < rooms.size(); ++i)
        async.Step();
    EXPECT_EQ(seeds.size(), rooms.size());
}

}  // namespace bingo
