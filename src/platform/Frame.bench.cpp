// What a whole frame of a busy match costs the processor: 1280×800 with 150 sprites, 150 labels, 20 running
// tweens and 500 particles. With a display that has a graphics card it is measured as well.
#include <fmt/core.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <new>

#include "platform/Particles.h"
#include "platform/Template.h"
#include "platform/Tweens.h"
#include "platform/Window.h"

static int Allocations = 0;
void* operator new(std::size_t size) {
    ++Allocations;
    if (void* const memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

namespace bingo {
namespace {

double ThreadMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// Two cards of 25 squares with three numbers each, stamps on all of them, and icons round about.
void BuildMatch(Scene& scene) {
    const auto add = [&](const char* xml, Vector2 place) {
        Template("Match.xml", xml).Instantiate(scene.Root).Position = place;
    };
    add(R"(<Sprite Image="room-garden"/>)", {});
    for (const float middle : {-240.0f, 240.0f}) {
        add(R"(<Sprite Image="card-panda" Size="462,0"/>)", {middle, 0});
        for (int i = 0; i < 25; ++i) {
            const Vector2 place{middle + 88 * float(i % 5 - 2), 88 * float(i / 5 - 2)};
            add(R"(<Sprite Image="square" Size="88,88">
                     <Sprite Image="stamp" Size="80,80"/>
                     <Label Caption="38" FontSize="58" Tint="#3B1E5E"/>
                     <Label Position="0,-30" Caption="12" FontSize="22" Shadow="#160D3C"/>
                     <Label Position="0,30" Caption="75" FontSize="22" Shadow="#160D3C"/>
                   </Sprite>)",
                place);
        }
    }
    for (int i = 0; i < 47; ++i)
        add(R"(<Sprite Image="ball-b"/>)", {float(i % 12) * 100 - 550, i < 24 ? 320.0f : -320.0f});
}

void AddMotion(Scene& scene) {
    for (int i = 0; i < 20; ++i)
        Template("Ready.xml",
                 R"(<Sprite Image="power-ready" With="TweenScale" To="1.03" Repeat="PingPong"/>)")
            .Instantiate(scene.Root)
            .Position = {float(i % 10) * 120 - 540, i < 10 ? 200.0f : -200.0f};
    Template("Confetti.xml", R"(
<Particles Images="confetti-star confetti-leaf confetti-curl confetti-flower" Size="1280,800" Burst="500"
           Rate="500" Lifetime="1" Speed="100" PictureRotation="0,360" Spin="-180,180"/>)")
        .Instantiate(scene.Root);
}

void Measure(const ScreenOptions& options) {
    const auto start = std::chrono::steady_clock::now();
    Device device;
    Window window("Benchmark", options, device);
    Clock time;
    Scene scene(time);
    scene.Screen = &window.Screen();
    const auto frame = [&] {
        scene.Step();
        window.Draw(scene);
    };
    const auto best = [&] {
        double best = 1e9;  // the machine may have other work to do
        for (int i = 0; i < 300; ++i) {
            const double before = ThreadMilliseconds();
            frame();
            best = std::min(best, ThreadMilliseconds() - before);
        }
        return best;
    };

    BuildMatch(scene);
    frame();
    const std::chrono::duration<double, std::milli> untilShown = std::chrono::steady_clock::now() - start;
    fmt::print("{}: first frame after {:.0f} ms", device.GraphicsName, untilShown.count());
    const double still = best();
    const int before = Allocations;
    frame();
    fmt::print(", unchanged frame {:.2f} ms with {} allocations\n", still, Allocations - before);
    AddMotion(scene);
    fmt::print("{}: whole frame {:.2f} ms\n", device.GraphicsName, best());
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    try {
        Measure({});
    } catch (const std::exception& error) {
        fmt::print("{}\n", error.what());
    }
    Measure({.Shot = "frame.png"});
}
