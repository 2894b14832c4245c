#include "online/records/BnStart.h"

#include "online/records/HealthCheck.h"
#include "server/ServerTest.h"

namespace bingo {

using namespace ShippedItems;
using BnStartTest = ServerTest;

TEST_F(BnStartTest, TheHealthCheckReflectsTheTables) {
    Content->Tables.MinClientVersion = 7;
    Content->Tables.HealthCheckConfig.clear();
    Content->Tables.HealthCheckConfig["Url_Help"] = "garden";
    EXPECT_EQ(Ask(HealthcheckRequest{.clientVersion = "6"}).clientSupport, "NeedsUpgrade");
    const HealthcheckResponse health = Ask(HealthcheckRequest{.clientVersion = "7"});
    EXPECT_EQ(health.clientSupport, "Ok");
    EXPECT_EQ(ToJson(health.config), R"({"Keys":["Url_Help"],"Values":["garden"]})");

    Content->Tables.IsInMaintenance = true;
    EXPECT_THAT([&] { Ask(HealthcheckRequest()); },
                testing::Throws<Refusal>(
                    testing::Field(&Refusal::Code, ApplicationCode::HttpServerServiceUnavailable)));
}

TEST_F(BnStartTest, SendsTheInventoryAndMissingTables) {
    const BnStartRequest request{.clientType = ClientType::Editor,
                                 .staticDataRequest = std::make_shared<BnStaticDataRequest>()};
    const BnStartResponse first = Ask(request);
    ASSERT_TRUE(first.staticDataResponse->StaticData);
    EXPECT_EQ(first.userData->user_id, Player.Id);
    EXPECT_EQ(first.itemTxSystemStartResponse->userItemInstances.size(),
              Content->Tables.StartingItems.size());

    request.staticDataRequest->Version = first.staticDataResponse->StaticData->version;
    const BnStartResponse second = Ask(request);
    EXPECT_FALSE(second.staticDataResponse->StaticData);
    EXPECT_EQ(second.userData->editorLoginCount, 2);

    const BnSyncResponse sync = Ask(BnSyncRequest());
    EXPECT_EQ(ToJson(sync.BnUser), ToJson(second.userData));
    EXPECT_EQ(GetQuantityByItemDefID(*sync.ItemTxGetInventoryResponse, Diamonds), 240);
}

TEST_F(BnStartTest, RespondsToEachPart) {
    BnStartRequest request;
    for (const MemberEntry& part : TypeOf<BnStartRequest>().Fields)
        if (part.Type->Kind == PrimitiveType::Nullable)
            part.Type->Elements->Add(part.In(&request), {});
    const BnStartResponse response = Ask(request);
    for (const MemberEntry& part : TypeOf<BnStartResponse>().Fields)
        EXPECT_EQ(part.Type->Elements->IsAbsent(part.In(&response)),
                  part.Name == "socialPlatformStatUserResponse")  // has no service
            << part.Name;
}

TEST_F(BnStartTest, ReturnsTheItemsOfRescuedCharacters) {
    // The panda is only found, the badger was rescued long ago.
    Server.Items.Change(Player.Id, {{Panda, 1}, {Badger, 1, 1}, {Blanket, 2}});
    Ask(BnStartRequest());
    EXPECT_EQ(Owned(BambooShoot), 0);
    EXPECT_EQ(Owned(Blanket), 2);
    EXPECT_EQ(Owned(Lamp), 1);
}

}  // namespace bingo
