#pragma once
#include <SDL_events.h>

#include "platform/drawing/Painter.h"
#include "platform/scene/Scene.h"
#include "platform/system/Device.h"

namespace bingo {

// What the command line asks of every program with a screen:
//
//     --size 960x640                in pixels
//     --dpi 160                     as if the screen had so many
//     --headless                    no window and no sound, and as fast as it can
//     --shot FILE.png --at 2.5      the same, with a picture of that second; ends as soon as it is written
struct ScreenOptions {
    int Width = 1280, Height = 800;
    double Dpi = 0;  // 0: as it is
    bool IsHeadless = false;
    std::string Shot;
    double At = 0;
    std::vector<std::string> Others;  // what is not for the screen

    // The value of one of those, which is taken off: options.TakeOther("--taps")
    std::optional<std::string> TakeOther(std::string_view name);

    static ScreenOptions Read(int count, char** arguments);  // throws with what it can't understand
};

// The screen of a program, and the loop that moves its scene:
//
//     Window window("Bingo", ScreenOptions::Read(count, arguments), device);
//     Clock clock(window.Pace());
//     Scene scene(clock);
//     scene.Screen = &window.Screen();
//     …
//     window.Run(scene);
class Window {
  public:
    // Keeps the device's facts of the screen. Throws with the reason when no window can be opened.
    Window(const std::string& title, ScreenOptions options, Device& device);
    ~Window();

    Painter& Screen() { return *_painter; }
    bool IsWatched() const { return !_options.IsHeadless && _options.Shot.empty(); }
    Clock::Pace Pace() const { return IsWatched() ? Clock::Pace::RealTime : Clock::Pace::WithSteps; }

    // Until the scene quits. What must go on beside it, such as web requests, is called before each frame.
    void Run(Scene& scene, const std::function<void()>& beforeFrame = {});
    void Draw(Scene& scene);                                         // a frame of it
    void TakeShot(Scene& scene, const std::filesystem::path& file);  // where nobody watches

  private:
    void Open(const std::string& title);
    void NoteScreen();
    void HearEvents(Scene& scene);
    void Hear(const SDL_Event& event, Scene& scene);
    void HearWindow(const SDL_WindowEvent& event, Scene& scene);
    void SetPaused(bool isPaused, Scene& scene);
    Vector2 ToScene(int x, int y) const;

    ScreenOptions _options;
    Device& _device;
    Pack _builtIn;
    SDL_Window* _window = nullptr;  // none when a picture is taken
    std::unique_ptr<IRenderer> _renderer;
    std::unique_ptr<Painter> _painter;
    double _shortestFrame = 0;  // in seconds
    bool _isPaused = false;
    bool _isWriting = false;
};

}  // namespace bingo
