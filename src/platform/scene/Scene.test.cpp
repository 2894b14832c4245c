#include "platform/scene/Scene.h"

#include "foundation/CountAllocations.h"
#include "platform/scene/SceneTest.h"
#include "platform/widgets/Controls.h"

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

TEST_F(SceneTest, CallsHooksInOrder) {
    Log.clear();
    Stage.Routines.Enqueue([]() -> Routine<> {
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

TEST_F(SceneTest, ReferencesToDestroyedObjectsAreNull) {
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

// Listens to Call, and may hide its object when Call is raised.
class Ear : public Component {
  public:
    static inline Event<> Call;
    void OnEnabled() override {
        ListenTo(Call, {this, &Ear::OnCall});
        Call.Raise();
        ListenTo(Call, {this, &Ear::OnCall});
    }
    void OnCall() {
        Log += "heard ";
        Object().SetActive(!HidesWhenCalled);
    }
    bool HidesWhenCalled = false;
};
FIELDS(Ear)

TEST_F(SceneTest, ComponentListensOnlyWhileEnabled) {
    Log.clear();
    Ear& ear = Stage.Root.AddChild("Ear").Add<Ear>();
    ear.Object().SetActive(false);
    Ear::Call.Raise();
    EXPECT_EQ(Log, "heard ");
    EXPECT_TRUE(Ear::Call.IsEmpty());

    ear.HidesWhenCalled = true;
    ear.Object().SetActive(true);
    EXPECT_EQ(Log, "heard heard ");
    EXPECT_TRUE(Ear::Call.IsEmpty()) << "hidden by its own handler during OnEnabled";
}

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

TEST_F(SceneTest, SetParentKeepsOrderAndRefusesDescendants) {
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

TEST_F(SceneTest, RunsOnlyBelowActiveParents) {
    Log.clear();
    SceneObject& pool = Stage.Root.AddChild("pool");
    pool.SetActive(false);
    SceneObject& card = pool.AddChild("card");
    card.Add<Clerk>();
    EXPECT_EQ(Log, "");
    card.SetParent(Stage.Root);
    EXPECT_EQ(Log, "created enabled ");
    card.SetParent(pool);
    EXPECT_EQ(Log, "created enabled disabled ");
}

// Returns its object to the pool as soon as the object is hidden.
class Pooled : public Component {
  public:
    void OnDisabled() override {
        Log += Object().Name;
        Object().SetParent(*Pool);
    }
    Ref<SceneObject> Pool;
};
FIELDS(Pooled, Pool)

TEST_F(SceneTest, ChildrenMayLeaveADestroyedParent) {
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

TEST_F(SceneTest, RoutinesEndBeforeObjects) {
    // Logs whether its popup still exists when the routine ends.
    struct WaitingPopup {
        ~WaitingPopup() { Log += Object ? "closed" : "TOO LATE"; }
        Ref<SceneObject> Object;
    };
    Log.clear();
    {
        Scene scene{Time};
        const Ref<SceneObject> popup = &scene.Root.AddChild("popup");
        scene.Routines.Enqueue([popup]() -> Routine<> {
            const WaitingPopup waiting{popup};
            for (;;)
                co_await NextStep();
        });
        scene.Step();
    }
    EXPECT_EQ(Log, "closed");
}

TEST_F(SceneTest, TimeAdvancesInWholeSteps) {
    for (int i = 0; i < 90; ++i)
        Stage.Step();
    EXPECT_EQ(Time.FixedTime(), 3.0);

    Stage.Frame(0.02);
    EXPECT_EQ(Time.FixedTime(), 3.0);
    Stage.Frame(0.02);
    EXPECT_EQ(Time.FixedTime(), 91 / 30.0);
    Stage.Frame(600);  // the player was away
    EXPECT_LT(Time.FixedTime(), 3.5);
    EXPECT_LT(Time.FrameSeconds, 0.5);
}

TEST_F(SceneTest, TimeScaleSlowsStepsAndFrames) {
    Time.TimeScale = 0.5;
    PlayFor(1);
    EXPECT_EQ(Time.FrameCount, 60);
    EXPECT_EQ(Time.FrameSeconds, Clock::StepSeconds / 2);
}

TEST_F(SceneTest, SceneFindsOnlyActiveObjects) {
    Build(R"(
<Object Name="Root_Map">
  <Object Name="Hidden" Active="false"><Sprite Name="Node" Tag="ball"/></Object>
  <Object Name="World"><Label Name="Node"/><Label Name="Other" Tag="ball"/></Object>
</Object>)");
    EXPECT_EQ(Stage.Find("Node")->Parent()->Name, "World");
    EXPECT_EQ(Stage.Find("Root_Map/World/Node"), Stage.Find("Node"));
    EXPECT_EQ(Stage.Find("World/Node"), Stage.Find("Node"));
    EXPECT_FALSE(Stage.Find("Root_Map/Hidden/Node"));
    EXPECT_FALSE(Stage.Find("Root_Map/Node"));
    EXPECT_EQ(Stage.FindWithTag("ball")->Name, "Other");
    EXPECT_EQ(Stage.FindComponent<Label>()->Object().Name, "Node");
    EXPECT_FALSE(Stage.FindComponent<Sprite>());
    EXPECT_TRUE(Stage.Root.FindBelow<Sprite>());
    EXPECT_EQ(Stage.Root.FindAllBelow<Widget>().size(), 3u);
}

// Logs the operations called by name.
class Receiver : public Component {
  public:
    void Open() { Log += Object().Name + " "; }
    void Switch(bool isOn) { Log += isOn ? "on " : "off "; }
};
FIELDS(Receiver, CALL(Open), CALL(Switch))

TEST_F(SceneTest, CallsOperationsByName) {
    Log.clear();
    SceneObject& inner = *Build(R"(
<Object Name="outer" With="Receiver"><Object Name="inner" With="Receiver Receiver"/></Object>)")
                              .FindChild("inner");
    EXPECT_TRUE(inner.SendMessage("Open"));
    EXPECT_TRUE(inner.SendMessageUpwards("Open"));
    EXPECT_TRUE(inner.Parent()->SendMessage("Switch", true));
    EXPECT_FALSE(inner.SendMessage("Close"));
    EXPECT_FALSE(inner.SendMessage("Switch"));  // needs an argument
    EXPECT_EQ(Log, "inner inner inner inner outer on ");
}

TEST_F(SceneTest, CallsLaterUnlessCancelledOrDestroyed) {
    Log.clear();
    Receiver& receiver = Build(R"(<Object Name="a" With="Receiver"/>)").FindOrAdd<Receiver>();
    const Handler<> open = *receiver.FindOperation("Open");
    Stage.CallLater(open, 0.5);
    Stage.CallLater({&receiver, &Receiver::Open}, 1);
    Time.Skip(std::chrono::hours(1));  // the player was away: the game continues where it was
    PlayFor(0.4);
    EXPECT_EQ(Log, "");
    PlayFor(0.2);
    EXPECT_EQ(Log, "a ");
    Stage.CancelCalls(open);
    PlayFor(1);
    EXPECT_EQ(Log, "a ");

    Stage.CallLater(open, 1);
    receiver.Object().Destroy(0.5);
    const Ref<Receiver> reference = &receiver;
    PlayFor(0.4);
    EXPECT_TRUE(reference);
    PlayFor(1);
    EXPECT_FALSE(reference);
    EXPECT_EQ(Log, "a ");
}

TEST_F(SceneTest, ClearKeepsSurvivingObjects) {
    Build(R"(<Object Name="Music" SurvivesSceneChange="true"/>)");
    Build(R"(<Object Name="Map"/>)");
    Stage.Clear();
    Stage.Step();
    EXPECT_EQ(ChildNames(Stage.Root), "Music");
}

TEST_F(SceneTest, QuitStopsRoutinesAtOnce) {
    int steps = 0;
    Stage.Routines.Enqueue([&]() -> Routine<> {
        for (;;) {
            ++steps;
            co_await NextStep();
        }
    });
    Stage.Step();
    int quitCount = 0;
    const auto onQuitting = [&] { ++quitCount; };
    Stage.OnQuit.Add(&onQuitting);
    Stage.Quit();
    Stage.Quit();
    PlayFor(1);
    EXPECT_EQ(steps, 1);
    EXPECT_EQ(quitCount, 1);
}

// Counts the steps and frames that see the back key pressed.
class BackKeyWatch : public Component {
  public:
    void OnFixedStep() override { InSteps += Object().Owner().Keys.WasPressed(BackKey); }
    void OnFrame() override { InFrames += Object().Owner().Keys.WasPressed(BackKey); }
    int InSteps = 0;
    int InFrames = 0;
};
FIELDS(BackKeyWatch)

TEST_F(SceneTest, KeyPressReachesOneFrameAndOneStep) {
    const BackKeyWatch& watch = Stage.Root.AddChild("Watch").Add<BackKeyWatch>();
    Stage.Frame(0.001);  // too short for a step
    for (int i = 0; i < 5; ++i) {
        Stage.Keys.Press(BackKey);  // repeated while held down
        Stage.Frame(0.001);
    }
    EXPECT_EQ(watch.InFrames, 1);
    EXPECT_EQ(watch.InSteps, 0);
    Stage.Frame(0.2);
    EXPECT_EQ(watch.InFrames, 1);
    EXPECT_EQ(watch.InSteps, 1);
}

TEST_F(SceneTest, ConvertsLocalAndWorldPlaces) {
    SceneObject& object = *Build(R"(
<Object Position="100,0" Rotation="90" Scale="2"><Object Name="a" Position="10,0"/></Object>)")
                               .FindChild("a");
    EXPECT_NEAR(object.WorldPosition().X, 100, 1e-4);
    EXPECT_NEAR(object.WorldPosition().Y, 20, 1e-4);
    EXPECT_NEAR(object.ToLocal({100, 40}).X, 10, 1e-4);
    object.SetWorldPosition({100, -20});
    EXPECT_NEAR(object.Position.X, -10, 1e-4);
    object.SetWorldRotation(0);
    EXPECT_EQ(object.Rotation, -90);
    object.ResetPlace();
    EXPECT_EQ(object.WorldPosition(), (Vector2{100, 0}));
}

TEST_F(SceneTest, IdleScreenAllocatesNothing) {
    Stage.Screen = &SilentCanvas();
    Build(R"(
<UiRoot>
  <Panel ClipSize="400,300" With="ScrollView"><Label Caption="12,480" Shadow="#41197F"/></Panel>
  <Button Image="button-go" Caption="Play" With="SideAnchor" Side="BottomRight"/>
  <Sprite Image="star" With="TweenScale" To="1.03" Repeat="PingPong"/>
  <TextInput Hint="The name that your friends know"/>
  <TextInput Name="Secret" Value="longer than a short string" IsMasked="true"/>
</UiRoot>)");
    Stage.Find("Secret")->Find<TextInput>()->SetSelected(true);
    const auto playOn = [&] {
        for (int i = 0; i < 10; ++i) {
            Stage.Step();
            Draw(Stage);
        }
    };
    playOn();
    const int before = Allocations;
    EXPECT_GT(before, 0);
    playOn();
    EXPECT_EQ(Allocations, before);
}

}  // namespace bingo
