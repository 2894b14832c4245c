#include "app/scene/BingoSceneTools.h"

#include "app/AppTest.h"
#include "app/scene/BingoScene.h"

namespace bingo {

using BingoSceneToolsTest = AppTest;

TEST_F(BingoSceneToolsTest, ShowsOneSceneAtATime) {
    Resources->Add("Templates/Roots/Root", "<UiRoot/>");
    const auto add = [&](const char* scene) {
        return &BingoSceneTools::SetupSceneItem("Templates/Roots/Root", scene);
    };
    const SceneObject* const roots[]{add("FrontEnd_Map"), add("FrontEnd_Map"), add("Gameplay"), add("")};
    const auto shown = [&](const char* scene) {
        BingoSceneTools::ShowScene(scene);
        std::string marks;
        for (const SceneObject* root : roots)
            marks += root->IsActive() ? '+' : '-';
        return marks;
    };
    EXPECT_EQ(shown("Gameplay"), "--++") << "the last one belongs to every scene";
    EXPECT_EQ(shown("FrontEnd_Map"), "++-+");
    EXPECT_EQ(shown(""), "---+");
    EXPECT_THROW(BingoSceneTools::SetupSceneItem("Templates/Roots/Other"), std::runtime_error);
}

TEST_F(BingoSceneToolsTest, LoadSceneAddsOrReplaces) {
    Resources->Add("Templates/Scenes/Shop", R"(<Object Name="Shop"/>)");
    Resources->Add("Templates/Root", R"(<Object Name="Map"/>)");
    BingoSceneTools::SetupSceneItem("Templates/Root", "FrontEnd_Map");
    EXPECT_FALSE(BingoSceneTools::LoadScene("FrontEnd_Map", false).Advance()) << "it is already loaded";

    const auto load = [&](const char* name, bool isAdditive) {
        Stage.Routines.Enqueue([=] { return BingoSceneTools::LoadScene(name, isAdditive); });
        PlayFor(0.2);
        std::string names;
        for (const auto& object : Stage.Root.Children())
            names += object->Name + " ";
        return names;
    };
    EXPECT_EQ(load("Shop", true), "SceneObjectPool Map Shop ");
    EXPECT_EQ(load("Shop", true), "SceneObjectPool Map Shop Shop ");
    EXPECT_EQ(load("Shop", false), "SceneObjectPool Map Shop ");
    EXPECT_EQ(load("Attic", false), "SceneObjectPool Map Shop ") << "a failed load unloads nothing";
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"There is no template Templates/Scenes/Attic"});
}

TEST(BingoSceneTools, NodeStateFollowsProgress) {
    EXPECT_EQ(BingoSceneTools::GetNodeState(5, 5), NodeState::Complete);
    EXPECT_EQ(BingoSceneTools::GetNodeState(5, 6), NodeState::Current);
    EXPECT_EQ(BingoSceneTools::GetNodeState(5, 7), NodeState::Disabled);
}

TEST(BingoScene, FourCardsNeedSixInches) {
    struct {
        int Width, Height;
        double Dpi;
        bool IsFourCard;
    } const screens[]{{1080, 1920, 320, true}, {1080, 1920, 480, false}, {960, 640, 240, false},
                      {360, 480, 100, true},   {345, 460, 0, false},     {346, 461, 0, true}};
    for (const auto& screen : screens) {
        Device device{.ScreenWidth = screen.Width, .ScreenHeight = screen.Height, .ScreenDpi = screen.Dpi};
        BingoScene scene(device);
        EXPECT_EQ(scene.IsFourCard(), screen.IsFourCard) << screen.Width << " at " << screen.Dpi;
        device.ScreenDpi = 1000;
        EXPECT_EQ(scene.IsFourCard(), screen.IsFourCard) << "it stays the same while playing";
    }
}

}  // namespace bingo
