#include "app/AppTest.h"

namespace bingo {

struct BallTest : Component {};
FIELDS(BallTest)

class SceneObjectPoolTest : public AppTest {
  protected:
    SceneObject& Tray = Stage.Root.AddChild("Tray");
};

TEST_F(SceneObjectPoolTest, HandsOutItsObjectsInTurn) {
    AddPool("Ball", "<Object/>", 3);
    SceneObject* const first = Pool->SetObject("Ball", Tray);
    first->Position = {5, 5};
    SceneObject* const second = Pool->SetObject("Ball", Tray, false);
    EXPECT_TRUE(first->IsActive());
    EXPECT_FALSE(second->IsActive());

    SceneObject* const third = Pool->TakeObject("Ball");
    EXPECT_EQ(third->Parent(), &Stage.Root);
    EXPECT_FALSE(third->IsActive());

    EXPECT_EQ(Pool->SetObject("Ball", Stage.Root), first) << "although it is still in use";
    EXPECT_EQ(first->Position, Vector2());
    EXPECT_EQ(Pool->ReturnAll("Ball"), 3);
    EXPECT_EQ(Tray.Children().size(), 0u);
    EXPECT_EQ(Pool->SetObject("Ball", Tray), second);
}

TEST_F(SceneObjectPoolTest, LimitsTheNumberOfObjects) {
    AddPool("Ball", "<Object/>", 1, 1'000'000);
    EXPECT_EQ(Pool->ReturnAll("Ball"), 1000);
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"pool Ball: 1000000 objects are too many; using 1000"});
}

TEST_F(SceneObjectPoolTest, CreatesTheDefinedNumberAhead) {
    AddPool("Ball", "<Object/>", 2, 5);
    EXPECT_EQ(Pool->GetPool("Ball")->Capacity, 5u);
    EXPECT_EQ(Pool->ReturnAll("Ball"), 5);
    AddPool("Ball", "<Panel/>", 9, 9);
    EXPECT_EQ(Pool->ReturnAll("Ball"), 5) << "the first definition counts";

    AddPool("Tile", "<Object/>", 5, 2);
    const SceneObject* const first = Pool->TakeObject("Tile");
    EXPECT_NE(Pool->TakeObject("Tile"), first);
    EXPECT_EQ(Pool->TakeObject("Tile"), first) << "a pool that was filled does not grow";
}

TEST_F(SceneObjectPoolTest, ResetDestroysObjectsButNotClones) {
    AddPool("Ball", "<Object/>", 2, 2);
    const Ref<SceneObject> ball = Pool->SetObject("Ball", Tray);
    const Ref<SceneObject> clone = Pool->SetClone("Ball", Tray);
    Pool->Reset();
    EXPECT_FALSE(Pool->ReturnObject(*ball));
    EXPECT_FALSE(Pool->GetPool("Ball"));
    Stage.Step();
    EXPECT_FALSE(ball);
    EXPECT_TRUE(clone);
    EXPECT_TRUE(Stage.Root.FindChild("SceneObjectPool")->Children().empty());
}

TEST_F(SceneObjectPoolTest, ReplacesDestroyedObjects) {
    AddPool("Ball", "<Object/>");
    Pool->SetObject("Ball", Tray);
    Tray.Destroy();
    Stage.Step();
    SceneObject* const again = Pool->SetObject("Ball", Stage.Root);
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->IsActive());
}

TEST_F(SceneObjectPoolTest, UnknownPoolLogsAWarning) {
    Ref<BallTest> held;
    Pool->SafeSetObject(held, "Ball", Tray);
    EXPECT_FALSE(held);
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"There is no pool of scene objects named Ball"});

    EXPECT_EQ(Pool->ReturnAll("Ball"), 0);
    EXPECT_EQ(Logged.Texts.size(), 1u);
}

TEST_F(SceneObjectPoolTest, MissingTemplateLeavesTheNameFree) {
    Pool->DoLoadInit({{.Key = "Ball", .AssetPath = "Builtin/Templates/Missing"}});
    EXPECT_TRUE(Pool->IsPooling());
    Stage.Step();
    EXPECT_FALSE(Pool->IsPooling());
    EXPECT_FALSE(Pool->GetPool("Ball"));
    EXPECT_FALSE(Pool->TakeObject("Ball"));
    EXPECT_EQ(Logged.Texts,
              std::vector<std::string>{"pool Ball: there is no template Builtin/Templates/Missing"});

    AddPool("Ball", "<Object/>");
    EXPECT_TRUE(Pool->TakeObject("Ball"));
}

TEST_F(SceneObjectPoolTest, ReturnsOneGroupAfterAMatch) {
    const std::pair<const char*, int> pools[]{
        {"None", 0}, {"Gameplay", 1}, {"Other", 2}, {"Both", 3}, {"All", 0xffff}};
    for (const auto& [name, group] : pools) {
        AddPool(name, "<Object/>", 1, 0, BingoSceneObjectPoolGroup(group));
        Pool->SetObject(name, Tray)->Name = name;
    }
    Pool->ReturnAllByGroup(BingoSceneObjectPoolGroup::Gameplay);
    std::string left;
    for (const auto& child : Tray.Children())
        left += child->Name + " ";
    EXPECT_EQ(left, "None Other ");
}

TEST_F(SceneObjectPoolTest, PlacesHoldAnObjectOrAClone) {
    AddPool("Ball", "<BallTest/>", 2);
    Ref<BallTest> held;
    Pool->SafeSetObject(held, "Ball", Tray);
    const Ref<BallTest> first = held;
    Pool->SafeSetObject(held, "Ball", Tray);
    EXPECT_NE(held.Get(), first.Get());
    EXPECT_FALSE(first->Object().IsActive());
    Pool->SafeUnsetObject(held);
    EXPECT_FALSE(held);
    EXPECT_EQ(Tray.Children().size(), 0u);

    Ref<BallTest> clone;
    EXPECT_TRUE(Pool->TrySafeSetObjectClone(clone, "Ball", Tray));
    EXPECT_FALSE(Pool->TrySafeSetObjectClone(clone, "Ball", Tray));
    EXPECT_FALSE(Pool->ReturnObject(clone->Object())) << "it belongs to no pool";

    std::vector<Ref<BallTest>> clones{clone};
    const auto number = [](int index, BallTest& ball) { ball.Object().Name = std::to_string(index); };
    EXPECT_EQ(Pool->SafeSetObjectClones(clones, "Ball", 3, Tray, number), 2);
    EXPECT_EQ(Pool->SafeSetObjectClones(clones, "Ball", 3, Tray), 0);
    EXPECT_EQ(clones.back()->Object().Name, "2");
    EXPECT_EQ(clones.size(), 3u);
    EXPECT_EQ(Tray.Children().size(), 3u);

    Ref<BallTest> other;
    EXPECT_TRUE(Pool->TrySafeSetObjectClone(other, *Pool->GetPool("Ball")->Template, Tray));
    EXPECT_TRUE(other->Object().IsActive());
}

TEST(CurrencyIcons, GrowWithTheQuantity) {
    const std::pair<std::int64_t, const char*> diamonds[]{
        {-5, "StoreIconHardA"},   {499, "StoreIconHardA"},   {500, "StoreIconHardB"},
        {5999, "StoreIconHardD"}, {13499, "StoreIconHardE"}, {13500, "StoreIconHardF"}};
    for (const auto& [quantity, key] : diamonds)
        EXPECT_EQ(SceneObjectPool::GetDiamondsIconKey(quantity), key) << quantity;
    EXPECT_EQ(SceneObjectPool::GetTreatsIconKey(8), "StoreIconSoftA");
    EXPECT_EQ(SceneObjectPool::GetTreatsIconKey(59), "StoreIconSoftE");
    EXPECT_EQ(SceneObjectPool::GetTreatsIconKey(60), "StoreIconSoftF");
}

}  // namespace bingo
