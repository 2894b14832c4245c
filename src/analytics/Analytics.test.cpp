// What the game writes to analytics.jsonl, and what it reads from the files next to it.
#include <gmock/gmock.h>

#include "analytics/BingoFirebase.h"
#include "analytics/adverts/BingoFyber.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Crypto.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/StoredTextTest.h"
#include "main/GameTest.h"
#include "match/MatchConfig.h"
#include "online/records/BnStart.h"
#include "platform/sdk/StandIn.h"
#include "platform/system/CredentialStore.h"
#include "player/BingoOnlineManager.h"
#include "player/ClientManager.h"
#include "server/AllServices.h"
#include "tutorial/tips/PopupGameplayTip.h"
#include "ui/FeedbackTools.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"

namespace bingo {

using testing::HasSubstr;
using testing::Not;

struct AnalyticsTest : GameTest {
    Result EnterBirthYear(std::string_view year) {
        std::string taps = "wait Digit_1\n";
        for (const char digit : year)
            taps += fmt::format("tap Digit_{}\n", digit);
        return Play(taps + "wait ButtonEnter\ntap ButtonEnter");
    }
    std::string Recorded() const { return ReadFile(Data.Path() / StandInHost::RecordName).value_or(""); }

    // Returns the recorded calls without what varies between runs: the user's id, times and repeated lines.
    std::string Transcript() const {
        std::string transcript, last;
        const std::string recorded = Recorded(), userId = ToText(UserId());
        for (const std::string_view json : Split(recorded, '\n')) {
            if (json.empty())
                continue;
            const auto call = FromJson<Value>(json);
            std::string line;
            for (const char* key : {"sdk", "call", "id", "name", "value"})
                if (!call[key].IsNull())
                    line += (line.empty() ? "" : " ") +
                            (call[key].ValueOr("") == userId ? "USER-ID" : call[key].ValueOr(""));
            if (const auto* const parameters = call["parameters"].As<Map<std::string, Value>>())
                for (const auto& [key, value] : *parameters)
                    line += " " + key + "=" + (key == "elapsed" ? "…" : value.ValueOr(ToJson(value)));
            if (std::exchange(last, line) != line)
                transcript += line + '\n';
        }
        return transcript;
    }

    double MeasureTip() {
        BingoService::Navigation->PlayMatch({.HasPlayed = true, .RoomId = 1, .CardNumber = 2});
        EXPECT_TRUE(PlayUntil(Top<PopupGameplayTip>));
        const double start = Time.FixedTime();
        EXPECT_TRUE(PlayUntil([] { return !Top<PopupGameplayTip>(); }));
        return Time.FixedTime() - start;
    }
};

TEST_F(AnalyticsTest, RecordsAFirstStartAndAWonMatch) {
    Launch({.Seed = 7});
    ASSERT_TRUE(EnterBirthYear("1984"));
    ASSERT_TRUE(TapOn("ButtonLoginGuest"));
    ASSERT_TRUE(Play("fire\nuntil ButtonNext ButtonContinue", 600));
    const std::string first = Transcript();
    EXPECT_THAT(first, testing::AllOf(HasSubstr("power_play_used"), HasSubstr("match_outcome=Win")));
    ExpectStoredText("src/analytics/transcripts/first-start.txt", first);

    Restart();
    ASSERT_TRUE(PlayMatch(2, 1));
    const std::string second = Transcript().substr(first.size());
    EXPECT_THAT(second, testing::AllOf(HasSubstr("type=LEVEL_STARTED"), HasSubstr("match_level=2")));
    EXPECT_THAT(second, Not(testing::ContainsRegex("funnel_(load_complete|bingo|post_game)")));
}

TEST_F(AnalyticsTest, EventsDontCountAsTheFirstRoom) {
    Start({.Progress = 7});
    ASSERT_TRUE(Play("until CardSelectButton_2 ButtonJoin ButtonEvent") && TapOn("CardSelectButton_2"));
    ASSERT_TRUE(WaitForFirstBall() && EndMatch(1));
    EXPECT_THAT(Transcript(),
                testing::AllOf(HasSubstr("events_joined"), Not(HasSubstr("funnel_load_complete"))));
}

TEST_F(AnalyticsTest, NoSdkGetsDataOfAChild) {
    WriteFile(Data.Path() / AnalyticsStandIn::RemoteConfigName, R"({"remote": "yes"})");
    Launch({.Notification = ReadTextMap(R"({"jumpto": "store"})")});
    ASSERT_TRUE(EnterBirthYear("2019"));
    ASSERT_TRUE(WaitForFirstBall());
    ASSERT_TRUE(EndMatch(1));

    EXPECT_FALSE(exists(Data.Path() / StandInHost::RecordName));
    EXPECT_FALSE(BingoService::Config->TryQuery("remote"));
    EXPECT_TRUE(BingoService::Firebase->LaunchParameters.empty());
    Routine<bool> watch = BingoService::Fyber->BeginAdWatchFlow();
    EXPECT_FALSE(watch.Advance());
    EXPECT_FALSE(watch.Result());
}

TEST_F(AnalyticsTest, RemoteConfigOverridesSettingsButNotTheHealthCheck) {
    constexpr auto Key = "Timing_Gameplay_Tip";
    const std::filesystem::path file = Data.Path() / AnalyticsStandIn::RemoteConfigName;
    Network.Alter<BnStartRequest>([&](BnStartResponse& response) {
        response.staticDataResponse->StaticData->bnSetting.push_back({.name = Key, .value = "6"});
    });
    Start();
    EXPECT_EQ(BingoService::Config->TryQuery(Key), "6");

    for (const char* text : {R"({"Timing_Gameplay_Tip": 9})", "{broken"}) {
        WriteFile(file, text);
        BingoService::Firebase->FlushEvents();
        PlayFor(0.1);
        EXPECT_EQ(BingoService::Config->TryQuery(Key), "9");
    }
    EXPECT_THAT(Logged.Texts, testing::ElementsAre(HasSubstr("remote-config.json")));
    EXPECT_NEAR(MeasureTip(), 9, 1);

    BingoService::Online->HealthcheckConfig.Config[Key] = "1";
    EXPECT_EQ(BingoService::Config->TryQuery(Key), "1");
}

TEST_F(AnalyticsTest, NotificationArrivesBeforeTheFocusEvent) {
    Launch({.Progress = 0, .Notification = ReadTextMap(R"({"greeting": "first"})")});
    ASSERT_TRUE(WaitForMap());
    EXPECT_EQ(ToJson(BingoService::Firebase->LaunchParameters), R"({"greeting":"first"})");

    const std::filesystem::path file = Data.Path() / AnalyticsStandIn::NotificationName;
    WriteFile(file, R"({"other": "second"})");
    std::vector<std::string> seen;
    const auto onFocus = [&](const bool&) {
        seen.push_back(ToJson(BingoService::Firebase->LaunchParameters));
    };
    Game->Stage().OnFocussed.Add(&onFocus);
    Game->Stage().OnFocussed.Raise(false);
    Game->Stage().OnFocussed.Raise(true);
    Game->Stage().OnFocussed.Remove(&onFocus);
    EXPECT_THAT(seen, testing::ElementsAre(R"({"greeting":"first"})", R"({"other":"second"})"));
    EXPECT_FALSE(exists(file));
}

TEST_F(AnalyticsTest, SendsNoSecrets) {
    Settings.Config["firebase.ApiKey"] = "the-api-key";
    Settings.Config["fyber.Token"] = "the-advert-token";
    Start();
    BingoFlowTools::LogAndShowException(std::runtime_error("so that the next start sends a survey"));
    PlayFor(1);
    Restart();

    const std::string key = *CredentialStore(Data.Path() / "credentials").Find("feedback.key");
    const std::string plain = FeedbackTools::GetFeedbackBlock(false);
    const std::string enciphered = FeedbackTools::GetFeedbackBlock(true);
    EXPECT_THAT(enciphered, testing::MatchesRegex("[0-9A-F]+"));
    EXPECT_EQ(Crypto::Decrypt(key, FromHexString(enciphered)), plain);
    EXPECT_EQ(FromJson<Value>(plain)["UserId"].ValueOr(0), UserId());
    EXPECT_EQ(FromJson<Value>(plain)["ClientDate"].ValueOr("").substr(0, 13), "2027-01-06 12");

    const std::string output =
        plain + Recorded() + ListReports(Server()) + testing::PrintToString(Logged.Texts);
    const std::string session = Network.Last("/bnstart").Request.Headers.at(Headers::XSessionToken);
    for (const std::string& secret :
         {key, session, std::string(BingoService::ClientManager->StoredUserSecret()),
          Settings.Config["client.ChecksumSecret"], Settings.Config["firebase.ApiKey"],
          Settings.Config["fyber.Token"]})
        EXPECT_THAT(output, Not(HasSubstr(secret)));
}

}  // namespace bingo
