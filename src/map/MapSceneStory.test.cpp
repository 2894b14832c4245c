#include "map/MapSceneStory.h"

#include <gmock/gmock.h>

#include "app/scene/SceneObjectTools.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "main/GameTest.h"
#include "map/BingoSceneMapStory.h"
#include "map/LevelController.h"
#include "map/MapChapter.h"
#include "map/MapView.h"
#include "map/PopupPreGameplay.h"
#include "match/display/BingoSceneGameplay.h"
#include "online/clients/StaticData.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "player/InventoryTools.h"
#include "player/User.h"

namespace bingo {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class StoryMapTest : public GameTest {
  protected:
    static constexpr float HalfScreen = Canvas::Height * 2 / 3;  // the narrowest

    static MapSceneStory& Map() { return *BingoService::SceneMapStory->Scene; }
    static LevelController& Node(std::int64_t roomId) { return *Ref(Map().FindNode(roomId)); }
    static float PlaceOf(std::int64_t roomId) { return Node(roomId).Object().WorldPosition().X; }
    static std::int64_t StarsOf(std::int64_t roomId) { return InventoryTools::GetStarItemDefId(roomId); }
    static int CountStars(std::int64_t roomId) {
        return int(std::ranges::count_if(Node(roomId).Stars, [](const Ref<SceneObject>& star) {
            return star->IsActive() && star->Scale == Vector2(1, 1);
        }));
    }
    // Builds another map from the current tables.
    static MapSceneStory& BuildMap() {
        auto& map = *BingoSceneTools::SetupSceneItem("Templates/Roots/Root_MapStory").Find<MapSceneStory>();
        map.Init();
        return map;
    }
    // Returns to the map with this progress and these items, as after a match.
    void ComeBackWith(std::int64_t progress, const Quantities& items) {
        BingoSceneTools::ShowScene("");
        Give(items);
        auto user = std::make_shared<BnUserDto>(BingoService::User->GetBnUser());
        user->level = progress;
        BingoService::User->SetBnUser(user);
        BingoSceneTools::ShowScene(BingoSceneMapStory::SceneMapStory);
    }
    // Closes the popups after a match until the map is idle.
    Result GoBackToMap() {
        const Result hasLeft = PlayUntil([] {
            BackOut();
            return Map().IsRunning();
        });
        return hasLeft ? ComeToRest() : hasLeft;
    }
    static PicturePtr MatchPicture() {
        return BingoService::SceneGameplay->Gameplay->BackgroundLoader->ImageBackground->Picture;
    }
};

TEST_F(StoryMapTest, NodesShowTheProgress) {
    Start({.Progress = 41, .Items = {{StarsOf(21), 2}}});
    const std::pair<int, const char*> lanterns[] = {
        {1, "IMG_node_lrg_chapter_01"},  {19, "IMG_node_chapter_01"}, {21, "IMG_node_chapter_02"},
        {30, "IMG_node_lrg_chapter_02"}, {41, "IMG_node_chapter_03"}, {42, "IMG_node_lrg_selected"},
        {43, "IMG_node_disabled"},       {60, "IMG_node_disabled"}};
    for (const auto& [roomId, image] : lanterns) {
        EXPECT_EQ(Node(roomId).ImageIcon->Image, image);
        EXPECT_EQ(Node(roomId).LabelTitle->Caption, std::to_string(roomId));
        EXPECT_EQ(Node(roomId).ImageBackground->IsRunning(),
                  std::string(image).find("lrg") != std::string::npos);
        EXPECT_TRUE(BingoService::ResourcePool->Load(std::string("art/") + image)) << image;
    }
    EXPECT_EQ(CountStars(21), 2);
    EXPECT_EQ(CountStars(42), 0);
    EXPECT_NEAR(PlaceOf(41), 0, 1);

    EXPECT_FALSE(Node(43).Badge->IsRunning());
    EXPECT_EQ(Node(45).ImageCollection->Shade, Shade::Silhouette);
    Give({{Node(45).CollectionItemDefId, 1}});
    BrowseCollectionItem(Node(45).CollectionItemDefId);
    ASSERT_TRUE(ComeToRest());
    EXPECT_TRUE(Node(45).ImageCollection->IsRunning());
    EXPECT_EQ(Node(45).ImageCollection->Shade, Shade::Colour);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(StoryMapTest, OnlyOpenRoomsReactToATap) {
    Start({.Progress = 2});
    ASSERT_TRUE(Play("tap Level4 \n wait 1 \n drag Level3 -100,0 \n wait 3"));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_LT(PlaceOf(2), -100);

    ASSERT_TRUE(Map().TryCentreOn(2, MapSceneStory::StrengthInstant));
    ASSERT_TRUE(Play("wait 0.1 \n tap Level3 \n wait 2"));
    ASSERT_TRUE(Top<PopupPreGameplay>());
    EXPECT_EQ(Top<PopupPreGameplay>()->RoomId, 3);
    EXPECT_NEAR(PlaceOf(3), 0, 1);
    EXPECT_FALSE(Map().TryCentreOn(BingoService::Data->GetRoomIdMax() + 1, MapSceneStory::StrengthInstant));
}

TEST_F(StoryMapTest, WinAnimatesStarsAndNextRoom) {
    Start({.Progress = 7});
    ComeBackWith(8, {{StarsOf(8), 3}});
    PlayFor(0.2);
    Map().RefreshNodes();  // mustn't cut the animation short
    EXPECT_EQ(CountStars(8), 0);
    EXPECT_EQ(Node(9).ImageIcon->Image, "IMG_node_disabled");
    EXPECT_EQ(Node(9).GetState(), NodeState::Current);
    PlayFor(2);
    EXPECT_EQ(CountStars(8), 3);
    EXPECT_EQ(Node(9).ImageIcon->Image, "IMG_node_selected");

    // Leaving the map ends the animation.
    ComeBackWith(9, {{StarsOf(9), 1}});
    PlayFor(0.2);
    ComeBackWith(9, {});
    PlayFor(1);
    EXPECT_EQ(CountStars(9), 1);
    EXPECT_EQ(Node(10).ImageIcon->Image, "IMG_node_selected");
}

TEST_F(StoryMapTest, StarsLandAfterANegativeCount) {
    Start({.Progress = 7});
    Node(7).ShowStars(-1000);  // as after a wrong response
    ComeBackWith(7, {{StarsOf(7), 2}});
    PlayFor(2);
    EXPECT_GE(CountStars(7), 2);
}

// Guards against mistakes in the places of the nodes and in the asset configuration.
TEST_F(StoryMapTest, CentresEachRoomWithTheNextInSight) {
    constexpr float HalfLantern = 70;
    Start();
    int roomId = 1;
    for (; Map().TryCentreOn(roomId, MapSceneStory::StrengthInstant); ++roomId) {
        SCOPED_TRACE(roomId);
        Step();
        EXPECT_NEAR(PlaceOf(roomId), 0, 1);
        for (const MapRange& range : Map().MapBounds->MapRanges)
            EXPECT_FALSE(range.Contains(Map().MapView->Object().Position.X));
        if (Map().FindNode(roomId + 1))
            EXPECT_THAT(PlaceOf(roomId + 1), AllOf(testing::Gt(0), testing::Lt(HalfScreen - HalfLantern)));
    }
    EXPECT_GT(roomId, 60);
    EXPECT_EQ(Map().MapBounds->MapRanges.size(), Map().MapChapterList().size() - 1)
        << "one between two chapters";
}

TEST_F(StoryMapTest, HardFlingsEndAtTheCloud) {
    Start();
    Touches& touch = Game->Stage().Touch;
    for (std::size_t fling = 0; fling < 3 * Map().MapChapterList().size(); ++fling) {
        touch.Press({600, 250}, 0);
        for (const float x : {400, 200, 0, -200}) {
            touch.Move({x, 250}, 0);
            Step();
        }
        touch.Release(0);
        PlayFor(1.5);
    }
    const MapView& view = *Map().MapView;
    EXPECT_NEAR(view.Object().Position.X, view.Clamp.Right, view.ClampOffset + 1);
    EXPECT_TRUE(Shows("Coming soon"));
    constexpr float HalfText = 160;
    EXPECT_LT(Map().Object().FindDescendant("LabelMessage")->WorldPosition().X, HalfScreen - HalfText)
        << "it is cut off on the narrowest screen";
    ASSERT_TRUE(Play("drag -300,250 300,250"));
    EXPECT_GT(view.Object().Position.X, view.Clamp.Right + 400);
}

TEST_F(StoryMapTest, ReportsWrongNumbersAndUsesTheDefault) {
    Start();
    const std::pair<const char*, const char*> mistakes[] = {
        {"map.view.clamps", "5300"},       {"map.view.clamps", "5300,far"}, {"map.view.clamps", "-5300,5300"},
        {"map.view.bounds", "20,10,x,-5"}, {"map.view.bounds", "nan,0"},    {"map.view.clampsbuffer", "wide"},
        {"map.cloud.position", "end"}};
    for (const auto& [key, value] : mistakes) {
        Logged.Texts.clear();
        BingoService::Data->UpdateCacheBnAssetConfig({{.key = key, .value = value}});
        const MapSceneStory& map = BuildMap();
        EXPECT_THAT(Logged.Texts, ElementsAre(AllOf(HasSubstr(key), HasSubstr(value))));
        EXPECT_EQ(map.MapView->Clamp.Left, MapView::Unclamped.Left);
        EXPECT_EQ(map.MapView->ClampOffset, 100);
        EXPECT_THAT(map.MapBounds->MapRanges, IsEmpty());
    }

    BingoService::Data->UpdateCacheBnAssetConfig(
        {{.key = "map.view.bounds", .value = "-1200,, -1500,-3000"}});
    EXPECT_THAT(BuildMap().MapBounds->MapRanges, ElementsAre(testing::FieldsAre(-1200, -1500)));
}

TEST_F(StoryMapTest, AddsChaptersToTheRight) {
    Start({.Progress = 41});
    Map().AddMapChapterTemplate("Bundles/Map/RoomGroup_1");
    const auto left = [](int index) { return Map().MapChapterList().at(index)->Object().WorldPosition().X; };
    EXPECT_NEAR(left(3) - left(2), left(2) - left(1), 0.1);
    EXPECT_EQ(Map().MapChapterSceneObjectList().at(0)->Position, Vector2());
}

TEST_F(StoryMapTest, HidesNodesWithoutARoom) {
    Network.Alter<BnStartRequest>(
        [](BnStartResponse& response) { response.staticDataResponse->StaticData->bnRoom.resize(5); });
    Start({.Progress = 9});
    EXPECT_FALSE(Map().FindNode(6));
    EXPECT_FALSE(Game->Stage().Find("Level6"));
    EXPECT_NEAR(PlaceOf(5), 0, 1);
}

TEST_F(StoryMapTest, MatchNeedsNoChapterPicture) {
    Start({.Progress = 20, .Items = {{BnItemDefId::SPIN, 0}}});
    ASSERT_TRUE(BeginMatch(20));
    const PicturePtr garden = MatchPicture();
    EXPECT_TRUE(garden);
    ASSERT_TRUE(EndMatch(0));

    Network.Refuse("/bundles/gamestorychapter2*").Times = NetworkTest::Always;
    ASSERT_TRUE(BeginMatch(21));
    EXPECT_FALSE(MatchPicture());
    ASSERT_TRUE(EndMatch(0));
    ASSERT_TRUE(GoBackToMap());

    Network.Mend();
    Network.Delay("/bundles/gamestorychapter2*", 25);
    const double start = Time.FixedTime();
    ASSERT_TRUE(BeginMatch(21));
    EXPECT_LT(Time.FixedTime() - start, 20);
    PlayFor(15);
    ASSERT_TRUE(EndMatch(0));

    ASSERT_TRUE(BeginMatch(21));
    EXPECT_TRUE(MatchPicture());
    EXPECT_NE(MatchPicture(), garden);
}

TEST_F(StoryMapTest, MatchesLeakNoObjects) {
    Start({.Items = {{BnItemDefId::SOFT_CURRENCY, 1000}}});
    for (const BnSceneObjectPoolDto& pool : BingoService::Data->GetSceneObjectPools()) {
        if (pool.Group == 0)
            continue;
        for (int i = 0; i < pool.Capacity; ++i)  // fill the pools, or they would grow with each match
            BingoService::Pool->TakeObject(pool.Key);
        BingoService::Pool->ReturnAll(pool.Key);
    }

    std::vector<int> counts;
    for (int trip = 0; trip < 21; ++trip) {
        ASSERT_TRUE(PlayMatch(1, 0));
        ASSERT_TRUE(GoBackToMap());
        int& count = counts.emplace_back(0);
        SceneObjectTools::Walk(Game->Stage().Root, [&](SceneObject&) { ++count; });
    }
    EXPECT_THAT(counts, testing::Each(counts.front()));
}

}  // namespace bingo
