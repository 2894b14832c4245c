#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "app/assets/ResourceFacade.h"
#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "map/PopupPostGameplay.h"
#include "match/BingoGame.h"
#include "match/MatchConfig.h"
#include "match/popup/GameplayPopups.h"
#include "online/clients/StaticData.h"
#include "tutorial/story/PopupStory.h"
#include "tutorial/story/ShowStory.h"
#include "tutorial/tips/PopupGameplayTip.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"
#include "ui/PopupSystem.h"

namespace bingo {

using BingoFlowTools::StorySeenKey;
using testing::ElementsAre;
using testing::HasSubstr;

class StoryTest : public GameTest {
  protected:
    void StartWithUnseenStories(int progress = 0) {
        Start({.Progress = progress});
        BingoService::Preferences->Unset(StorySeenKey);
    }
    void RunStory(std::int64_t roomId, std::int32_t trigger) {
        HasEnded = false;
        BingoService::Async->Enqueue([=] { return BingoFlowTools::ShowStory(roomId, trigger); },
                                     [this] { HasEnded = true; });
    }
    Result WaitForEnd() {
        return PlayUntil([&] { return HasEnded && !IsBlocked(); }, 10);
    }
    // Covers a popup as soon as it is open. The player can't close it, so it must close itself even there.
    template <class Screen>
    Result ClosesWhenCovered() {
        const Result isOpen = WaitFor<Screen>();
        if (!isOpen)
            return isOpen;
        const Screen& popup = *Top<Screen>();
        BingoPopup::ShowMessage("Warning_MatchReport");
        return PlayUntil([&] { return !popup.IsPushed(); }, 20);
    }
    static bool IsBlocked() { return BingoService::Popup->InteractionBlocker->IsBlocking(); }
    static int LastSeen() { return BingoService::Preferences->Get(StorySeenKey, 0); }

    bool HasEnded = false;
};

TEST_F(StoryTest, ShowsOnceBeforeTheTip) {
    StartWithUnseenStories();
    BingoService::Navigation->PlayMatch({.HasPlayed = true, .RoomId = 1, .CardNumber = 2});
    ASSERT_TRUE(Play("wait \"the wind blew out\"\nback\nwait 20"));
    EXPECT_TRUE(Shows("the wind blew out"));  // it waits for a tap

    StoryController& story = *Find("Story").Find<StoryController>();
    story.OnClick();
    ASSERT_TRUE(TapOn("Story"));
    PlayFor(0.5);
    EXPECT_TRUE(Shows("lost in the dark"));  // two taps within a step count as one
    ASSERT_TRUE(Play("tap Story\nwait 1\ntap Story\nwait 3"));
    EXPECT_TRUE(Shows("Every win lights"));
    EXPECT_EQ(LastSeen(), 0);
    ASSERT_TRUE(WaitFor<PopupGameplayTip>());
    EXPECT_TRUE(IsBlocked());
    EXPECT_EQ(LastSeen(), 1);
    EXPECT_FALSE(Game->Stage().Root.FindBelow<StoryController>());

    ASSERT_TRUE(WaitForFirstBall());
    ASSERT_TRUE(EndMatch(0));
    ASSERT_TRUE(TapOn("ButtonClose"));
    ASSERT_TRUE(ComeToRest());
    EXPECT_TRUE(BeginMatch(1));
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

TEST_F(StoryTest, CoveredPopupsOfAMatchStillClose) {
    StartWithUnseenStories();
    BingoService::Navigation->PlayMatch({.HasPlayed = true, .RoomId = 1, .CardNumber = 2});
    ASSERT_TRUE(Play("wait Story\ntap Story\nwait 1\ntap Story\nwait 1\ntap Story"));
    ASSERT_TRUE(PlayUntil(IsBlocked));  // it fades out
    EXPECT_TRUE(ClosesWhenCovered<PopupStory>());
    EXPECT_TRUE(ClosesWhenCovered<PopupGameplayTip>());
    EXPECT_TRUE(ClosesWhenCovered<PopupGameplayObjectives>());
    for (int messages = 3; messages > 0; --messages)
        ASSERT_TRUE(TapOn("Popup_Message/ButtonClose"));
    ASSERT_TRUE(WaitForFirstBall());
    DecideMatch(0);
    EXPECT_TRUE(ClosesWhenCovered<PopupGameplayFinish>());

    ASSERT_TRUE(TapOn("Popup_PostGameplay/ButtonClose") && TapOn("Popup_Message/ButtonClose"));
    ASSERT_TRUE(ComeToRest() && BeginMatch(1));
    DecideMatch(3);
    BingoService::Game->BingoGameStatsHandler.BingoCounter.SetLimit(1);  // left for an extra daub
    EXPECT_TRUE(ClosesWhenCovered<PopupExtraDaub>());
}

TEST_F(StoryTest, FollowsOnlyAWinAndBlocksNoTouches) {
    StartWithUnseenStories(1);
    ASSERT_TRUE(PlayMatch(2, 0));
    EXPECT_EQ(Top<PopupPostGameplay>()->Pippet->ImagePippet->Image, "IMG_PippetSad");
    ASSERT_TRUE(TapOn("ButtonClose"));
    ASSERT_TRUE(ComeToRest());
    EXPECT_EQ(LastSeen(), 0);

    ASSERT_TRUE(PlayMatch(2, 2));
    EXPECT_EQ(Top<PopupPostGameplay>()->Pippet->ImagePippet->Image, "IMG_PippetHappy");
    ASSERT_TRUE(Play("tap ButtonNext\nwait Story\nwait \"Two lanterns\"\ntap Story\nwait \"Level 3\"", 20));
    EXPECT_TRUE(PlayUntil([] { return !IsBlocked(); }, 3));
    EXPECT_EQ(LastSeen(), 2);
}

TEST_F(StoryTest, AllShippedStoriesRunToTheEnd) {
    StartWithUnseenStories();
    for (const BnRoomDto& room : BingoService::Data->GetRooms()) {
        const BnStoryDto* const story = BingoService::Data->GetStoryByRoomId(room.id);
        if (!story)
            continue;
        RunStory(room.id, 1 - story->trigger);
        ASSERT_TRUE(WaitForEnd());
        EXPECT_LT(LastSeen(), room.id);

        RunStory(room.id, story->trigger);
        ASSERT_TRUE(WaitFor<PopupStory>());
        for (int n = 1; n <= Find("Story").Find<StoryController>()->SegmentCount(); ++n) {
            PlayFor(1);
            const std::string key = fmt::format("Story_{}_{}", std::string(story->name), n);
            EXPECT_TRUE(BingoService::Localization->Has(key) && Shows(BingoService::Localization->Get(key)))
                << key;
            ASSERT_TRUE(TapOn("Story"));
        }
        ASSERT_TRUE(WaitForEnd());
    }
    EXPECT_EQ(LastSeen(), 60);
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

TEST_F(StoryTest, SkipsAndReportsUnusableStories) {
    StartWithUnseenStories();
    Network.Refuse("/bundles/*storywood*").Times = NetworkTest::Always;
    const std::pair<const char*, const char*> cases[] = {
        {"Bundles/StoryWood/Story_Wood", "can't be loaded"},
        {"Bundles/StoryNowhere/Story", "can't be loaded"},
        {"Bundles/StorySnow/Story_Misspelt", "can't be loaded"},
        {"Bundles/Map/CloudCover", "has no StoryController"},
    };
    int roomId = 0;
    for (const auto& [path, reason] : cases) {
        BingoService::Data->UpdateCacheBnStory({{.roomId = ++roomId, .assetPath = path}});
        RunStory(roomId, BnStoryTrigger::Pre);
        ASSERT_TRUE(PlayUntil([&] { return HasEnded && !IsBlocked(); }));
        EXPECT_THAT(Logged.Texts, testing::Contains(HasSubstr(fmt::format("{} {}", path, reason))));
        EXPECT_EQ(LastSeen(), roomId);
    }
    BingoService::Data->UpdateCacheBnStory(
        {{.roomId = ++roomId, .assetPath = "Bundles/StoryHome/Story_Home"}});
    RunStory(roomId, BnStoryTrigger::Pre);
    EXPECT_TRUE(WaitFor<PopupStory>());
}

// Throws after the first fade.
struct BrokenStory : QuorbleStoryController {
    void PlayNext() override { throw std::runtime_error("no picture"); }
};
FIELDS(BrokenStory)

TEST_F(StoryTest, BrokenOrEmptyStoriesCloseThemselves) {
    StartWithUnseenStories();
    SceneObject& root = Game->Stage().Root;
    for (StoryController* const story :
         std::initializer_list<StoryController*>{&root.AddChild("Broken").Add<BrokenStory>(),
                                                 &root.AddChild("Empty").Add<BingoStoryController>()}) {
        auto& popup = BingoPopup::Show<PopupStory>([&](PopupStory& popup) { popup.Init(*story); });
        EXPECT_TRUE(PlayUntil([&] { return !popup.IsPushed() && !IsBlocked(); }, 3));
    }
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("no picture")));
}

TEST_F(StoryTest, WaitsBelowPopupsAndEndsIfClosed) {
    StartWithUnseenStories();
    RunStory(1, BnStoryTrigger::Pre);
    ASSERT_TRUE(Play("wait \"the wind\"\ntap Story\nwait 0.2\ntap Story\nwait 0.2"));
    BingoPopup::ShowError("Warning_Network_Server");
    PlayFor(10);
    PressBack();
    PlayFor(2);
    EXPECT_TRUE(Shows("Every win lights"));
    ASSERT_TRUE(WaitForEnd());

    RunStory(21, BnStoryTrigger::Pre);
    ASSERT_TRUE(WaitFor<PopupStory>());
    BingoFlowTools::CloseScreens();
    EXPECT_TRUE(WaitForEnd());
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

}  // namespace bingo
