#include "app/scene/SceneObjectTools.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

using SceneObjectToolsTest = SceneTest;

TEST_F(SceneObjectToolsTest, WalksParentsBeforeChildren) {
    SceneObject& map = Build(
        R"(<Object Name="Map"><Object Name="A"><Object Name="A1"/></Object><Object Name="B"/></Object>)");
    std::string paths;
    SceneObjectTools::Walk(map, [&](SceneObject& object) {
        paths += SceneObjectTools::GetFullPath(object) + " ";
        if (object.Name == "B")
            object.AddChild("new");
    });
    EXPECT_EQ(paths, "Map/A Map/A/A1 Map/B Map/B/new ");
}

TEST_F(SceneObjectToolsTest, CountsClonesAndDestructions) {
    const int clones = SceneObject::CountClone, destructions = SceneObject::CountDestroy;
    Build("<Object><Object/></Object>").CloneInto(Stage.Root).Destroy(5);
    EXPECT_EQ(SceneObject::CountClone, clones + 2);
    EXPECT_EQ(SceneObject::CountDestroy, destructions + 1);
}

struct DoorbellTest : Component {
    int Rings = 0;
    void Ring() { ++Rings; }
};
FIELDS(DoorbellTest)

TEST_F(SceneObjectToolsTest, DestroysASecondSingleton) {
    auto& first = Stage.Root.AddChild("first").Add<DoorbellTest>();
    const Ref second = &Stage.Root.AddChild("second").Add<DoorbellTest>();
    Ref<DoorbellTest> instance;
    EXPECT_TRUE(SceneObjectTools::Singleton(instance, first));
    EXPECT_FALSE(SceneObjectTools::Singleton(instance, first));
    EXPECT_FALSE(SceneObjectTools::Singleton(instance, *second));
    EXPECT_FALSE(SceneObjectTools::SingletonRelease(instance, *second));
    Stage.Step();
    EXPECT_FALSE(second);
    EXPECT_TRUE(SceneObjectTools::SingletonRelease(instance, first));
    EXPECT_FALSE(instance);
}

TEST_F(SceneObjectToolsTest, ReinvokePostponesThePendingCall) {
    auto& bell = Stage.Root.AddChild("bell").Add<DoorbellTest>();
    for (int i = 0; i < 2; ++i) {
        SceneObjectTools::Reinvoke(Stage, {&bell, &DoorbellTest::Ring}, 1);
        PlayFor(0.7);
    }
    EXPECT_EQ(bell.Rings, 0);
    PlayFor(2);
    EXPECT_EQ(bell.Rings, 1);
}

TEST(TransformCache, ComputesEachValueOnce) {
    TransformCache<std::string> cache;
    EXPECT_EQ(cache.Get("b12", [](const std::string& key) { return key + "!"; }), "b12!");
    EXPECT_EQ(cache.Get("b12", [](const std::string&) { return "again"; }), "b12!");
}

}  // namespace bingo
