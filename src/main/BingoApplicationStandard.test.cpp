#include "app/AudioManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/settings/ServiceConfig.h"
#include "app/time/ServiceTick.h"
#include "app/time/ServiceTime.h"
#include "flows/BingoFlowSetLocale.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "ui/FlowTools.h"

namespace bingo {

TEST_F(GameTest, KeepsLanguageAndVolumeOverARestart) {
    Start();
    EXPECT_EQ(BingoService::Tick->Frame, Time.Steps());
    BingoFlowTools::Start(BingoFlowSetLocale{"fr-CA"});
    BingoAudioPreferences::SetVolume("Music", 0);
    PlayFor(0.5);

    Launch();
    EXPECT_TRUE(Play("wait \"Le jardin s'éveille\""));
    EXPECT_TRUE(WaitForMap());
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Music"), 0);
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Sfx"), 1);
    Game.reset();
    EXPECT_EQ(Logged.Texts, std::vector<std::string>());
}

TEST_F(GameTest, TicksBeforeRoutinesEvenIfAListenerThrows) {
    Game = Open();
    std::string order;
    const auto onTick = [&](const double&) {
        order += "tick ";
        throw std::runtime_error("no meter");
    };
    const auto onSecond = [&](const ServiceTime::OnTimeUpdated&) { order += "second "; };
    BingoService::Tick->OnTick.Add(&onTick);
    BingoService::EventBus->AddListener<ServiceTime::OnTimeUpdated>(&onSecond);
    BingoService::Async->Enqueue([&]() -> Routine<> {
        order += "routine";
        co_return;
    });
    Game->Stage().Step();
    EXPECT_EQ(order, "tick second routine");
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"no meter"});
}

TEST_F(GameTest, BackKeyLeavesTheGame) {
    Start();
    Game->Stage().Keys.Press(BackKey);
    PlayFor(0.1);
    Game->Stage().Keys.Release(BackKey);
    PlayFor(1);
    EXPECT_FALSE(Tap(Find("Level1"))) << "the question lies over it";
    EXPECT_TRUE(Tap(Find("Button2")));
    PlayFor(1);
    EXPECT_TRUE(Game->Stage().HasQuit());
}

TEST_F(GameTest, ReadsConfigCsvFromTheDataFolder) {
    WriteFile(Data / "Config.csv", "key,client\nversion.Name,mine\n");
    Start();
    EXPECT_EQ(BingoService::Config->Query("version.Name", ""), "mine");
    EXPECT_EQ(BingoService::Config->Query("version.Code", ""), "1");
}

}  // namespace bingo
