#include "gameevent/map/MapSceneEvent.h"

#include <gmock/gmock.h>

#include "app/assets/ResourceFacade.h"
#include "gameevent/EventScreensTest.h"
#include "gameevent/map/BingoSceneMapEvent.h"
#include "gameevent/panel/GameEventLeaderboardPanel.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "main/Look.h"
#include "social/faces/FaceTest.h"

namespace bingo {

using namespace std::chrono_literals;

class MapSceneEventTest : public EventScreensTest {
  protected:
    static MapSceneEvent& Map() { return *BingoService::SceneMapEvent->Scene; }
    void Display() {
        BingoService::ResourceFacade->Load(BingoSceneEventTools::GetChapterAssetName(""));
        ASSERT_TRUE(PlayUntil([] { return !BingoService::ResourceFacade->IsLoading(); }));
        Routine<bool> display = BingoService::SceneMapEvent->DisplayEvent(Publish());
        ASSERT_TRUE(PlayUntil([&] { return !display.Advance(); }));
        BingoSceneTools::ShowScene(BingoSceneMapEvent::SceneMapEvent);
        BingoService::SceneMapEvent->Leaderboard->Setup(Map().CurrentEvent());
        PlayFor(0.5);
    }
    // Describes each room: its stars, > for the next one, - for a locked one, and the faces on it.
    std::string Lanterns() {
        std::string seen;
        for (const Ref<LevelController>& node : Map().CurrentMapChapter()->MapNodeList) {
            if (!node->Object().IsActive())
                continue;
            const NodeState state = node->GetState();
            seen += state == NodeState::Complete  ? std::to_string(node->StarQuantity)
                    : state == NodeState::Current ? ">"
                                                  : "-";
            for (const auto& pin : Map().AvatarRoot->Children()) {
                const Vector2 way = pin->WorldPosition() - node->Object().WorldPosition();
                if (pin->IsActive() && std::hypot(way.X, way.Y) < 1)
                    seen += pin->Name == "Pin" ? "(me)" : "(leader)";
            }
        }
        return seen;
    }
    // Describes each row by its name, a * for the player's own, and its face: "Fox: fox. Me*: otter. "
    static std::string Rows(const GameEventLeaderboardPanel& board) {
        std::string rows;
        for (const auto* row : board.Object().FindAllBelow<GameEventLeaderboardItem>())
            if (row->Object().IsActive())
                rows += row->LabelName->Caption + (row->OwnRow->IsActive() ? "*: " : ": ") +
                        ShownFaces(row->Object()) + ". ";
        return rows;
    }
};

TEST(MapSceneEvent, SpreadsRoomsUpToTheLastNode) {
    const std::pair<int, std::vector<int>> cases[] = {
        {10, {1, 3, 4, 6, 7, 9, 10}}, {6, {2, 3, 4, 6}}, {10, {10}}, {3, {1, 2, 3}}};
    for (const auto& [nodeCount, nodes] : cases)
        for (int room = 0; room < std::ssize(nodes); ++room)
            EXPECT_EQ(MapSceneEvent::GetNodeIndex(room, int(nodes.size()), nodeCount) + 1, nodes[room]);
}

TEST_F(MapSceneEventTest, PlayersFaceFollowsTheProgress) {
    Display();
    const MapChapter* const chapter = Map().CurrentMapChapter().Get();
    EXPECT_EQ(Lanterns(), ">(me)----") << "nobody leads yet";
    EXPECT_TRUE(Shows("Nobody has finished yet"));
    Board.Entries = {{"9001", "100", "nobody"}};
    const std::pair<int, const char*> cases[] = {
        {2, "31>(me)--(leader)"}, {4, "3122>(leader)"}, {5, "31223(leader)"}, {-3, "-(me)----(leader)"}};
    for (const auto& [room, lanterns] : cases) {
        Instance = {.CurrentRoom = room, .Trophies = {3, 1, 2, 2, 3}};
        Display();
        EXPECT_EQ(Lanterns(), lanterns);
    }
    EXPECT_FALSE(Shows("Nobody has finished yet"));
    EXPECT_EQ(Map().CurrentMapChapter().Get(), chapter);
}

TEST_F(MapSceneEventTest, ShowsWhoLeadsNow) {
    ASSERT_TRUE(RestartAs("Otter"));
    const BnEventLeaderboardEntryDto own{std::to_string(UserId()), "80", "1001"}, fox{"9001", "90", "1007"};
    const struct {
        int Rank;
        List<BnEventLeaderboardEntryDto> Entries;
        const char *Pins, *Rows;
    } cases[] = {{0, {own}, "otter otter", "Me*: otter. "},
                 {1, {fox, own}, "otter fox", "Fox: fox. Me*: otter. "}};
    for (const auto& [rank, entries, pins, rows] : cases) {
        Instance = {.CurrentRoom = 1, .CurrentRank = rank};
        Board.Entries = entries;
        Publish();
        ASSERT_TRUE(TapOn("ButtonEvent") && WaitFor<PopupGameEventRules>());
        PlayFor(1);
        EXPECT_EQ(ShownFaces(*Map().AvatarRoot), pins);
        EXPECT_EQ(Rows(*BingoService::SceneMapEvent->Leaderboard), rows);
        PressBack();
        ASSERT_TRUE(TapOn("ButtonStoryMap") && ComeToRest());
    }
    const auto& popup = ShowEventPopup<PopupGameEventRankLost>(BingoService::GameEvent->GetEvent(Id));
    EXPECT_EQ(popup.LabelUserName->Caption + ": " + ShownFaces(popup.Object()), "Fox: otter fox");
}

TEST_F(MapSceneEventTest, SlowOrMissingNamesDelayNothing) {
    ASSERT_TRUE(RestartAs("Otter"));
    Board.Entries = {{"9001", "90", "1007"}};
    Network.Delay("/social/graph/", 5);
    Network.Refuse("/social/graph/");
    for (const char* const rows : {"Fox: fox. ", "Guest: fox. "}) {
        Publish();
        ASSERT_TRUE(TapOn("ButtonEvent") && WaitFor<PopupGameEventRules>(3));
        EXPECT_EQ(Rows(*Top<PopupGameEventRules>()->Leaderboard), "Guest: fox. ");
        BingoPopup::ShowMessage("GE_Warning_JoinFailed_Unknown");  // covers the rules
        PlayFor(5);
        PressBack();
        PlayFor(1);
        EXPECT_EQ(Rows(*Top<PopupGameEventRules>()->Leaderboard), rows);
        EXPECT_EQ(Rows(*BingoService::SceneMapEvent->Leaderboard), rows);
        PressBack();
        ASSERT_TRUE(TapOn("ButtonStoryMap") && ComeToRest());
    }
}

TEST_F(MapSceneEventTest, TapOpensRulesMatchOrExpiry) {
    Display();
    ASSERT_TRUE(TapOn("Level0"));
    ASSERT_TRUE(WaitFor<PopupGameEventRules>());
    PressBack();

    Instance = {.CurrentRoom = 1, .IsEntered = true};
    Display();
    ASSERT_TRUE(TapOn("Level0"));
    ASSERT_TRUE(WaitFor<PopupGameEventPreGameplay>());
    EXPECT_TRUE(Shows("Level 2"));
    PressBack();

    SkipTime(1h);
    ASSERT_TRUE(TapOn("Level1"));
    ASSERT_TRUE(WaitFor<PopupGameEventExpired>());
    PlayFor(1);
    EXPECT_TRUE(Shows("Over"));
    PressBack();
    // The server no longer lists the event, since another device has shown its end.
    BingoService::GameEvent->UpdateAllEventsCache({std::vector<BnEventDto>()});
    ASSERT_TRUE(TapOn("Level1"));
    EXPECT_TRUE(WaitFor<PopupGameEventExpired>());

    Properties.EndTime.reset();
    Instance->CurrentRoom = Properties.TotalRooms;
    Display();
    EXPECT_TRUE(Shows("Done!"));
}

TEST_F(MapSceneEventTest, SpringsBackAfterADrag) {
    Display();
    ASSERT_TRUE(Play("drag -300,250 100,250"));
    EXPECT_GT(Map().MapView->Object().Position.X, 50);
    PlayFor(2);
    EXPECT_NEAR(Map().MapView->Object().Position.X, 0, 1);
}

TEST_F(MapSceneEventTest, LongBoardReusesItsRows) {
    for (int rank = 0; rank < 50; ++rank)
        Board.Entries.push_back({std::to_string(rank == 49 ? UserId() : 9000 + rank), "100", "nobody"});
    Display();
    const GameEventLeaderboardPanel& board = *BingoService::SceneMapEvent->Leaderboard;
    EXPECT_THAT(GetShownTexts(Game->Stage()), testing::Not(testing::Contains("Me")));
    for (int drags = 0; drags < 8; ++drags)
        ASSERT_TRUE(Play("drag 382,-290 382,210\nwait 0.5"));
    EXPECT_THAT(GetShownTexts(Game->Stage()), testing::IsSupersetOf({"Me", "Guest"}));
    EXPECT_LT(board.Rows->Object().Children().size(), 12u);
}

TEST_F(MapSceneEventTest, EventButtonFollowsUnlockAndClock) {
    const auto isThere = [this] { return FindShownPlace(Game->Stage(), "ButtonEvent").has_value(); };
    Publish();
    EXPECT_TRUE(Shows("Lily Pond Race"));
    EXPECT_TRUE(Shows("01:00:00"));
    Give({{BnItemDefId::AccessGameEvents, 0}});
    EXPECT_FALSE(isThere());
    Give({{BnItemDefId::AccessGameEvents, 1}});
    EXPECT_TRUE(isThere());
    SkipTime(1h);
    PlayFor(2.1);
    EXPECT_FALSE(isThere());

    Properties.EndTime.reset();
    Publish();
    EXPECT_TRUE(Shows("Ready!"));
}

}  // namespace bingo
