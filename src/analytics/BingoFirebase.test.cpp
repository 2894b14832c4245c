#include "analytics/BingoFirebase.h"

#include <gmock/gmock.h>

#include "analytics/SdksTest.h"
#include "foundation/LogTest.h"
#include "online/records/MatchOutcome.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct FirebaseTest : testing::Test {
    FirebaseTest() {
        Settings.Config = {{"firebase.Enabled", "true"}, {"firebase.DatabaseUrl", "test://here"}};
    }

    LogTest Logged;
    ManualConfigProvider Settings;
    AnalyticsSdkTest Sdk;
    BingoFirebase Firebase{Settings, Sdk};
};

TEST_F(FirebaseTest, StaysOffWithoutItsSwitchOrAddress) {
    Sdk.Active["key"] = "text";
    for (const char* missing : {"firebase.DatabaseUrl", "firebase.Enabled"}) {
        ManualConfigProvider settings = Settings;
        settings.Config.erase(missing);
        BingoFirebase firebase(settings, Sdk);
        firebase.Init();
        firebase.TrackEvent("popup", 0, "", {});
        firebase.FlushEvents();
        EXPECT_TRUE(firebase.IsInitialized());
        EXPECT_FALSE(firebase.TryQuery("key"));
    }
    EXPECT_THAT(Sdk.Calls, IsEmpty());
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("firebase.DatabaseUrl")));
}

TEST_F(FirebaseTest, PassesTextsAndOmitsEmptyOnes) {
    Firebase.Init();
    Firebase.SetUserId({});
    Firebase.SetUserAttributes({{"nobody", {}}, {"level", 3}});
    Firebase.TrackEvent("won", 9, "info",
                        {{"z", true}, {"", 1}, {"a", MatchOutcome::Win}, {"empty", ""}, {"seconds", 1.5}});
    EXPECT_THAT(Sdk.Calls,
                ElementsAre("start", "fetch", "property level=3", "event won z=True a=Win seconds=1.5"));
}

TEST_F(FirebaseTest, FailedFetchKeepsOldValuesUntilTheNext) {
    Firebase.Init();
    Firebase.FlushEvents();
    EXPECT_THAT(Sdk.Calls, ElementsAre("start", "fetch"));
    Sdk.Fetched["key"] = "";
    Sdk.EndFetch();
    EXPECT_EQ(Firebase.TryQuery("key"), "");

    Sdk.Fetched["key"] = "new";
    for (const auto& [status, value] :
         {std::pair(FetchStatus::Failure, ""), {FetchStatus::Pending, ""}, {FetchStatus::Success, "new"}}) {
        Sdk.Status = status;
        Sdk.Calls.clear();
        Firebase.FlushEvents();
        EXPECT_THAT(Sdk.Calls, ElementsAre("fetch"));
        Sdk.EndFetch();
        EXPECT_EQ(Firebase.TryQuery("key"), value);
    }
}

TEST_F(FirebaseTest, OnlyEventsWorkAfterARepair) {
    Settings.Config["firebase.FixDependencies"] = "true";
    Sdk.Dependencies = DependencyStatus::UnavailableUpdating;
    Sdk.Active["key"] = "text";
    Firebase.Init();
    EXPECT_FALSE(Firebase.IsAvailable());

    Sdk.Dependencies = DependencyStatus::Available;
    Sdk.EndRepair();
    Firebase.FlushEvents();
    Firebase.TrackEvent("popup", 0, "", {});
    EXPECT_THAT(Sdk.Calls, ElementsAre("start", "event popup"));
    EXPECT_FALSE(Sdk.Push);
    EXPECT_FALSE(Firebase.TryQuery("key"));
}

TEST_F(FirebaseTest, OnlyNotificationsWithDataSetLaunchParameters) {
    Firebase.Init();
    Sdk.Push({true, ReadTextMap(R"({"data": "first"})")});
    Sdk.Push({true, ReadTextMap(R"({"jumpto": "store", "": "nameless"})")});
    Sdk.Push({false, ReadTextMap(R"({"jumpto": "unseen"})")});
    Sdk.Push({true, {}});
    EXPECT_EQ(ToJson(Firebase.LaunchParameters), R"({"jumpto":"store"})");
}

}  // namespace bingo
