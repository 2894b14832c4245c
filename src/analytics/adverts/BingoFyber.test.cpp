#include "analytics/adverts/BingoFyber.h"

#include <gmock/gmock.h>

#include "analytics/SdksTest.h"
#include "analytics/adverts/PopupAd.h"
#include "app/AudioManager.h"
#include "main/GameTest.h"
#include "online/records/BnCommon.h"
#include "platform/sdk/StandIn.h"
#include "player/User.h"
#include "server/AllServices.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AdvertTest : GameTest {
    struct VolumeRecorder : AudioManagerPassthrough {
        void SetVolume(const std::string& category, float volume) override { Volumes[category] = volume; }
        std::map<std::string, float> Volumes;
    };

    ~AdvertTest() override { Kill(); }
    static BingoFyber& Adverts() { return *BingoService::Fyber; }

    void StartWithoutMusic() {
        Start({.Progress = 1});
        BingoService::Audio = &Audio;
        BingoAudioPreferences::SetVolume("Music", 0);
    }
    Routine<> AskAndNote() { Answers.push_back(co_await Adverts().BeginAdWatchFlow()); }
    void Ask() {
        BingoService::Async->Enqueue([this] { return AskAndNote(); });
    }
    Result WaitForCard() { return Play("wait \"Stand-in ad\""); }
    void ExpectMessage(const char* messageKey) {
        ASSERT_TRUE(WaitFor<PopupMessage>());
        EXPECT_TRUE(Shows(BingoService::Localization->Get(messageKey)));
        EXPECT_THAT(Answers, IsEmpty());
        PressBack();
        ExpectEnd(false);
    }
    void ExpectEnd(bool isWatched) {
        PlayFor(2);
        EXPECT_THAT(std::exchange(Answers, {}), ElementsAre(isWatched));
        EXPECT_EQ(Audio.Volumes, (std::map<std::string, float>{{"Music", 0}, {"Sfx", 1}, {"Voice", 1}}));
        EXPECT_TRUE(OpenRoom(1));
        PressBack();
    }

    VolumeRecorder Audio;
    AdvertSdkTest Sdk;
    std::vector<bool> Answers;
};

TEST_F(AdvertTest, SucceedsWhenWatchedToTheEnd) {
    StartWithoutMusic();
    Ask();
    ASSERT_TRUE(WaitForCard());
    EXPECT_EQ(Audio.Volumes["Sfx"], 0);
    EXPECT_FALSE(Play("wait StandInDialog/Finish", 4.5));
    ASSERT_TRUE(TapOn("StandInDialog/Finish"));
    ExpectEnd(true);
    EXPECT_TRUE(Adverts().IsAdAvailable());  // the next advert is ready
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(AdvertTest, FailsWhenClosedEarly) {
    StartWithoutMusic();
    Ask();
    ASSERT_TRUE(TapOn("StandInDialog/Cross"));
    ExpectMessage("Warning_Ad_Failed");

    Ask();
    ASSERT_TRUE(WaitForCard());
    PressBack();
    ExpectMessage("Warning_Ad_Failed");
}

TEST_F(AdvertTest, ExplainsWhyThereIsNoAdvert) {
    StartWithoutMusic();
    for (const auto [mode, messageKey] : {std::pair("none", "Warning_Ad_Unavailable"),
                                          {"silent", "Warning_Ad_Unavailable"},
                                          {"error", "Warning_Ad_Failed"}}) {
        SCOPED_TRACE(mode);
        ASSERT_TRUE(PlayUntil([] { return !Adverts().IsAdMediating(); }));
        Settings.Config["standin.Advert"] = mode;
        Ask();
        ExpectMessage(messageKey);
    }
}

TEST_F(AdvertTest, ReportsExceptionsOfTheSdk) {
    FakeSdks.Adverts = &Sdk;
    Sdk.ThrowsOnPlay = true;
    StartWithoutMusic();
    Ask();
    PlayFor(0.2);
    Sdk.Respond(IAdvertSdk::Offer::Available, "one");
    ExpectMessage("Warning_Unknown");
    Sdk.NativeError.Raise("deep down");
    PlayFor(1);
    EXPECT_EQ(Network.Count("/analytics/exception"), 2);

    // The next advert pays again.
    Sdk.ThrowsOnPlay = false;
    Sdk.Respond(IAdvertSdk::Offer::Available, "two");
    Ask();
    ASSERT_TRUE(PlayUntil([&] { return bool(Sdk.Finish); }));
    Sdk.Finish(IAdvertSdk::Finished);
    ExpectEnd(true);
}

TEST_F(AdvertTest, FailsOnAnExceptionInThePopup) {
    StartWithoutMusic();
    Ask();
    ASSERT_TRUE(WaitForCard());
    Top<PopupAd>()->Screen = {};  // PopupAd needs it to fade out
    ASSERT_TRUE(TapOn("StandInDialog/Cross"));
    ExpectMessage("Warning_Ad_Failed");
    EXPECT_EQ(Network.Count("/analytics/exception"), 1);

    Audio.Volumes = {{"Music", 0}, {"Sfx", 1}, {"Voice", 1}};
    Ask();  // the fade in fails, too: Screen is still missing
    ExpectMessage("Warning_Ad_Failed");
}

TEST_F(AdvertTest, PopupOverAnAdvertCanBeAnswered) {
    StartWithoutMusic();
    Ask();
    ASSERT_TRUE(WaitForCard());
    BingoPopup::ShowError("Warning_Unknown");
    ASSERT_TRUE(TapOn("StandInDialog/Finish"));
    PlayFor(1);
    PressBack();
    ExpectEnd(true);
}

TEST_F(AdvertTest, SucceedsEvenIfItsPopupWasClosed) {
    StartWithoutMusic();
    Ask();
    ASSERT_TRUE(WaitForCard());
    BingoFlowTools::LogAndShowException(std::runtime_error("elsewhere"), BingoFlowTools::AfterError::GoHome);
    ASSERT_TRUE(TapOn("StandInDialog/Finish"));
    ASSERT_TRUE(WaitFor<PopupError>());
    PressBack();
    ASSERT_TRUE(ComeToRest());
    ExpectEnd(true);
    EXPECT_THAT(Logged.Texts, ElementsAre("elsewhere"));
}

TEST_F(AdvertTest, ShowsOneAdvertAtATime) {
    StartWithoutMusic();
    Ask();
    Ask();
    ASSERT_TRUE(TapOn("StandInDialog/Finish"));
    EXPECT_THAT(std::exchange(Answers, {}), ElementsAre(false));
    ExpectEnd(true);
}

TEST_F(AdvertTest, KillingTheGameKeepsItsSound) {
    Start();
    Ask();
    ASSERT_TRUE(WaitForCard());
    Restart();
    for (const char* category : {"Sfx", "Music", "Voice"})
        EXPECT_EQ(BingoAudioPreferences::GetVolume(category), 1);
}

TEST_F(AdvertTest, DailyLimitEndsAtMidnight) {
    Settings.Config["WatchAd_DayLimit"] = "2";
    Settings.Config["WatchAd_GameLimit"] = "1";
    Time.SetLocalOffsetMinutes(300);
    Start();
    Adverts().ReportWatchedAd(1, 0);
    EXPECT_FALSE(Adverts().ReachedDailyMaximum());
    Adverts().ReportWatchedAd(1, -1);
    EXPECT_FALSE(Adverts().ReachedGameMaximum());
    SkipTime(*FromText<Date>("2027-01-06T23:59:59") - Time.UtcNow());
    EXPECT_TRUE(Adverts().ReachedDailyMaximum());
    SkipTime(std::chrono::seconds(1));
    EXPECT_FALSE(Adverts().ReachedDailyMaximum());

    for (int login = 0; login < 3; ++login)
        Adverts().SetWatchedToday(1);
    EXPECT_FALSE(Adverts().ReachedDailyMaximum()) << "the services report the same view each time";
}

TEST_F(AdvertTest, SdkRestartsPerUserAndPausesInMatches) {
    using Preloading = IAdvertSdk::Preloading;
    FakeSdks.Adverts = &Sdk;
    Settings.Config["fyber.BundlesConfig"] = R"({"adapters": [{"name": "a"}, {"name": "b"}]})";
    Start({.Progress = 1});
    EXPECT_EQ(Sdk.Configured.AdapterCount, 2);
    ASSERT_TRUE(BeginMatch(1));
    Adverts().EnableCacheDownload(true);
    EXPECT_THAT(Sdk.Changes, ElementsAre(Preloading::Start, Preloading::Pause, Preloading::Resume));

    Adverts().Init();
    BingoService::User->SetBnUser(std::make_shared<BnUserDto>(77));
    Adverts().Init();
    ASSERT_EQ(Sdk.Accounts.size(), 2u);
    EXPECT_EQ(Sdk.Accounts[0].UserId, ToText(UserId()));
    EXPECT_EQ(Sdk.Accounts[1].UserId, "77");
}

TEST_F(AdvertTest, LoadsAgainIfNoMatchStarts) {
    FakeSdks.Adverts = &Sdk;
    Start({.Progress = 1});
    ASSERT_TRUE(OpenRoom(1));
    Server().Items.SetQuantity(UserId(), BnItemDefId::SOFT_CURRENCY, 1);  // spent on another device
    ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitFor<PopupStore>());
    EXPECT_EQ(Sdk.Changes.back(), IAdvertSdk::Preloading::Resume);
}

TEST_F(AdvertTest, LoadsAgainAfterEachMatch) {
    FakeSdks.Adverts = &Sdk;
    Start({.Progress = 7});
    for (const char* const way :
         {"until CardSelectButton_2 Level8", "until CardSelectButton_2 ButtonJoin ButtonEvent"}) {
        ASSERT_TRUE(Play(way) && TapOn("CardSelectButton_2") && WaitForFirstBall());
        EXPECT_EQ(Sdk.Changes.back(), IAdvertSdk::Preloading::Pause);
        ASSERT_TRUE(EndMatch(0));
        EXPECT_TRUE(PlayUntil([&] {
            BackOut();
            return Sdk.Changes.back() == IAdvertSdk::Preloading::Resume;
        }));
    }
}

TEST_F(AdvertTest, OffersNothingUntilTheSdkHasStarted) {
    FakeSdks.Adverts = &Sdk;
    Sdk.ThrowsOnStart = true;
    Start({.Progress = 1});
    EXPECT_FALSE(Adverts().IsAvailable());
    Sdk.ThrowsOnStart = false;
    Restart();
    EXPECT_TRUE(Adverts().IsAvailable());

    Sdk.ThrowsOnStart = true;
    BingoService::User->SetBnUser(std::make_shared<BnUserDto>(77));
    EXPECT_THROW(Adverts().Init(), std::runtime_error);
    EXPECT_FALSE(Adverts().IsAvailable());
}

}  // namespace bingo
