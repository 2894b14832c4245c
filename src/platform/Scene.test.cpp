#include "platform/Scene.h"

#include "platform/SceneTest.h"

namespace bingo {

std::string Log;

struct IMeter {
    virtual ~IMeter() = default;
    virtual int Heat() = 0;
};

class Clerk : public Component, public IMeter {
  public:
    void OnCreated() override { Log += "created "; }
    void OnEnabled() override { Log += "enabled "; }
    void OnStarted() override { Log += "started "; }
    void OnFixedStep() override { Log += "step "; }
    void OnFrame() override { Log += "frame "; }
    void OnLateFrame() override { Log += "late "; }
    void OnDisabled() override { Log += "disabled "; }
    void OnDestroyed() override { Log += Neighbour ? "destroyed " : "TOO LATE "; }
    int Heat() override { return 3; }
    Ref<Clerk> Neighbour;
};
FIELDS(Clerk, Neighbour)

TEST_F(SceneTest, HooksComeInTheirOrder) {
    Log.clear();
    Stage.Routines.Start([]() -> Routine<> {
        Log += "routine ";
        co_return;
    });
    Clerk& clerk = Stage.Root.AddChild("Clerk").Add<Clerk>();
    clerk.Neighbour = &clerk;
    Stage.Step();
    clerk.Object().Destroy();
    Stage.Step();
    EXPECT_EQ(Log,
              "created enabled started step routine frame late "
              "step frame late disabled destroyed ");
}

TEST_F(SceneTest, ReferencesReadAsNullOnceTheirTargetIsDestroyed) {
    SceneObject& object = Stage.Root.AddChild("Clerk");
    object.Add<Clerk>();
    const Ref<Clerk> clerk = object.Find<Clerk>();
    const Ref<Component> base = clerk;
    const Ref<IMeter> meter = object.Find<IMeter>();
    EXPECT_EQ(meter->Heat(), 3);

    object.Destroy();
    EXPECT_TRUE(clerk);  // until the end of the frame
    Stage.Step();
    EXPECT_FALSE(clerk || base || meter);
    try {
        clerk->Heat();
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "Ref<bingo::Clerk> is null or its target destroyed");
    }
}

class Shy : public Component {
  public:
    void OnCreated() override { Object().SetActive(false); }
    void OnEnabled() override { Log += "WRONG "; }
};
FIELDS(Shy)

class Clumsy : public Component {
  public:
    void OnFixedStep() override { throw std::runtime_error("dropped a ball"); }
};
FIELDS(Clumsy)

TEST_F(SceneTest, HookMayHideItsObjectOrThrow) {
    Log.clear();
    Stage.Root.AddChild("Shy").Add<Shy>();
    Stage.Root.AddChild("Clumsy").Add<Clumsy>();
    Stage.Root.AddChild("Clerk").Add<Clerk>();
    Stage.Step();
    EXPECT_EQ(Log, "created enabled started step frame late ");
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"dropped a ball"});
}

std::string ChildNames(const SceneObject& parent) {
    std::string names;
    for (auto& child : parent.Children())
        names += child->Name;
    return names;
}

TEST_F(SceneTest, SetParentKeepsOrderAndRefusesItsOwnDescendants) {
    SceneObject& left = Stage.Root.AddChild("left");
    SceneObject& right = Stage.Root.AddChild("right");
    for (const char* name : {"a", "b", "c"})
        left.AddChild(name);
    SceneObject& b = *left.FindDescendant("b");

    b.SetParent(left);
    EXPECT_EQ(ChildNames(left), "abc");
    b.SetParent(right);
    b.SetParent(left);
    EXPECT_EQ(ChildNames(left), "acb");

    EXPECT_THROW(left.SetParent(b), std::logic_error);
    EXPECT_THROW(left.SetParent(left), std::logic_error);
    EXPECT_THROW(Stage.Root.SetParent(left), std::logic_error);
    EXPECT_EQ(b.Parent(), &left);
}

// Goes back to its pool as soon as it is hidden.
class Pooled : public Component {
  public:
    void OnDisabled() override {
        Log += Object().Name;
        Object().SetParent(*Pool);
    }
    Ref<SceneObject> Pool;
};
FIELDS(Pooled, Pool)

TEST_F(SceneTest, ChildrenMayLeaveWhileTheirParentEnds) {
    Log.clear();
    SceneObject& pool = Stage.Root.AddChild("pool");
    SceneObject& list = Stage.Root.AddChild("list");
    for (const char* name : {"a", "b", "c"})
        list.AddChild(name).Add<Pooled>().Pool = &pool;
    list.Destroy();
    Stage.Step();
    EXPECT_EQ(Log, "abc");
    EXPECT_EQ(ChildNames(pool), "abc");
    EXPECT_EQ(ChildNames(Stage.Root), "pool");
}

TEST_F(SceneTest, RoutinesEndBeforeTheObjectsTheyHold) {
    // Closes its popup when the flow ends, however it ends.
    struct WaitingPopup {
        ~WaitingPopup() { Log += Object ? "closed" : "TOO LATE"; }
        Ref<SceneObject> Object;
    };
    Log.clear();
    {
        Scene scene{Time};
        const Ref<SceneObject> popup = &scene.Root.AddChild("popup");
        scene.Routines.Start([popup]() -> Routine<> {
            const WaitingPopup waiting{popup};
            for (;;)
                co_await NextStep();
        });
        scene.Step();
    }
    EXPECT_EQ(Log, "closed");
}

TEST_F(SceneTest, OnlyWholeStepsMoveTheTime) {
    for (int i = 0; i < 90; ++i)
        Stage.Step();
    EXPECT_EQ(Time.FixedTime(), 3.0);

    Stage.Frame(0.02);
    EXPECT_EQ(Time.FixedTime(), 3.0);
    Stage.Frame(0.02);
    EXPECT_EQ(Time.FixedTime(), 91 / 30.0);
    Stage.Frame(600);  // the player was away
    EXPECT_LT(Time.FixedTime(), 3.5);
}

}  // namespace bingo
