#include <chrono>
#include <cstdio>

#include "foundation/CountAllocations.h"
#include "platform/scene/Template.h"
#include "platform/scene/Tweens.h"
#include "platform/widgets/Particles.h"

// Measures a busy screen on a silent canvas: 150 sprites, 150 labels, 20 tweens and 500 particles.
namespace bingo {

template <class Work>
void Measure(const char* what, const Work& work) {
    constexpr int Rounds = 2000;
    for (int i = 0; i < 50; ++i)
        work();  // warm-up: makes the texts and grows the lists
    const int before = Allocations;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Rounds; ++i)
        work();
    const std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    std::printf("%-30s %.3f ms, %g allocations\n", what, spent.count() / Rounds,
                double(Allocations - before) / Rounds);
}

void Run() {
    Clock time;
    Scene scene(time);
    const Template row("Row.xml", R"(
<Object>
  <Sprite Image="plate" Size="80,60"><Sprite Image="icon"/><Label Caption="12,480" FontSize="30"/></Sprite>
  <Object Position="0,100"><Label Caption="bingos left" Tint="#3B1E5E"/></Object>
</Object>)");
    const Template ready("Ready.xml", R"(
<Object With="TweenScale" To="1.03" Method="EaseInOut" Repeat="PingPong"/>)");
    const Template confetti("Confetti.xml", R"(
<Particles Images="leaf star" Rate="500" Lifetime="1" Speed="100,300" Gravity="0,-300" Spin="-180,180"
           AlphaOverLife="0 1, 0.8 1, 1 0"/>)");

    SceneObject& screen = scene.Root.AddChild("Screen");
    screen.Add<UiRoot>();
    for (int i = 0; i < 75; ++i)
        row.Instantiate(screen);
    Measure("150 sprites, 150 labels: frame", [&] { scene.Step(); });
    Measure("                          draw", [&] { Draw(scene); });
    Measure("                         touch", [&] { scene.Touch.Hit({0, 0}); });
    for (int i = 0; i < 20; ++i)
        ready.Instantiate(screen);
    confetti.Instantiate(screen);
    Measure("and 20 tweens, 500 particles", [&] {
        scene.Step();
        Draw(scene);
    });
    Measure("making and ending a popup", [&] {
        row.Instantiate(screen).Destroy();
        scene.Step();
    });
}

}  // namespace bingo

int main() {
    bingo::Run();
}
