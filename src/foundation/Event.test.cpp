#include "foundation/Event.h"

#include <gtest/gtest.h>

#include <string>

namespace bingo {

struct Ball {
    int Value = 0;
};

class Hud {
  public:
    explicit Hud(Event<Ball>& onPulled) : _onPulled(onPulled) {}
    void OnBall(const Ball& ball) { Log += std::to_string(ball.Value) + " "; }
    void OnLastBall(const Ball& ball) {
        Log += "last " + std::to_string(ball.Value) + " ";
        _onPulled.Remove({this, &Hud::OnLastBall});
        _onPulled.Add({this, &Hud::OnBall});
    }
    std::string Log;

  private:
    Event<Ball>& _onPulled;
};

TEST(Event, RemoveTakesTheLastEqualHandler) {
    Event<Ball> onPulled;
    Hud hud(onPulled);
    Hud other(onPulled);
    onPulled.Add({&hud, &Hud::OnBall});
    onPulled.Add({&other, &Hud::OnBall});
    onPulled.Add({&hud, &Hud::OnBall});
    onPulled.Raise({7});
    EXPECT_EQ(hud.Log, "7 7 ");

    onPulled.Remove({&hud, &Hud::OnBall});
    onPulled.Remove({&hud, &Hud::OnLastBall});  // never added
    onPulled.Raise({8});
    EXPECT_EQ(hud.Log, "7 7 8 ");
    EXPECT_EQ(other.Log, "7 8 ");
}

TEST(Event, RaiseSkipsListenersAddedMeanwhile) {
    Event<Ball> onPulled;
    Hud hud(onPulled);
    onPulled.Add({&hud, &Hud::OnLastBall});
    onPulled.Raise({1});
    onPulled.Raise({2});
    EXPECT_EQ(hud.Log, "last 1 2 ");
}

TEST(Event, LambdaListensUntilItIsRemoved) {
    Event<Ball> onPulled;
    int sum = 0;
    const auto addUp = [&](const Ball& ball) { sum += ball.Value; };
    onPulled.Add(&addUp);
    onPulled.Raise({5});
    onPulled.Remove(&addUp);
    onPulled.Raise({6});
    EXPECT_EQ(sum, 5);
    EXPECT_TRUE(onPulled.IsEmpty());
}

TEST(Event, SkipsDestroyedComponents) {
    struct Listener : Entity {
        void OnTick() { ++*Ticks; }
        int* Ticks = nullptr;
    };
    Event<> onTick;
    int ticks = 0;
    auto listener = std::make_unique<Listener>();
    listener->Ticks = &ticks;
    onTick.Add({listener.get(), &Listener::OnTick});
    onTick.Raise();
    listener.reset();
    onTick.Raise();
    EXPECT_EQ(ticks, 1);
}

TEST(Event, RaiseSkipsPlainObjectsRemovedMeanwhile) {
    auto onPulled = std::make_unique<Event<Ball>>();
    auto hud = std::make_unique<Hud>(*onPulled);
    const auto endAll = [&](const Ball&) {
        onPulled->Remove({hud.get(), &Hud::OnBall});
        hud.reset();
        onPulled.reset();
    };
    int calls = 0;
    const auto count = [&](const Ball&) { ++calls; };
    onPulled->Add(&endAll);
    onPulled->Add({hud.get(), &Hud::OnBall});
    onPulled->Add(&count);
    onPulled->Raise({1});  // the sanitizer would report a call into the HUD
    EXPECT_EQ(calls, 1);
}

TEST(Event, RaiseCallsComponentsRemovedMeanwhile) {
    struct Listener : Entity {
        void OnTick() { ++Ticks; }
        int Ticks = 0;
    } listener;
    Event<> onTick;
    const auto remove = [&] { onTick.Remove({&listener, &Listener::OnTick}); };
    onTick.Add(&remove);
    onTick.Add({&listener, &Listener::OnTick});
    onTick.Raise();
    onTick.Raise();
    EXPECT_EQ(listener.Ticks, 1);
}

}  // namespace bingo
