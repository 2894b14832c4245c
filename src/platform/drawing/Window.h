#pragma once
#include <SDL_events.h>

#include "platform/drawing/Painter.h"
#include "platform/scene/Scene.h"
#include "platform/system/Device.h"

namespace bingo {

// The options of programs with a screen:
//
//     --size 960x640                in points of the desktop; in pixels without a window
//     --dpi 160                     in place of the screen's own resolution
//     --headless                    no window, no sound, and as fast as possible
//     --shot FILE.png --at 2.5      like --headless, but saves a picture at 2.5 seconds, then ends
struct ScreenOptions {
    int Width = 1280, Height = 800;
    double Dpi = 0;  // 0: that of the display
    bool IsHeadless = false;
    std::string Shot;
    double At = 0;
    bool HasSize = false;             // --size was given
    std::vector<std::string> Others;  // all other arguments

    // Removes an option and its value from Others, and returns the value: options.TakeOther("--taps")
    std::optional<std::string> TakeOther(std::string_view name);

    static ScreenOptions Read(int count, char** arguments);  // throws if an option is invalid

    // Enlarges the window on displays above 1920x1080, unless --size was given: some desktops leave the
    // scaling to the program.
    void GrowWith(int displayWidth, int displayHeight);
};

// The screen of a program, and the loop that runs its scene:
//
//     Window window("Bingo", ScreenOptions::Read(count, arguments), device);
//     Clock clock(window.Pace());
//     Scene scene(clock);
//     scene.Screen = &window.Screen();
//     …
//     window.Run(scene);
class Window {
  public:
    // Sets the device's facts about the screen, again whenever its size changes. Throws if no window can be
    // opened.
    Window(const std::string& title, ScreenOptions options, Device& device);
    ~Window();

    Painter& Screen() { return *_painter; }
    bool IsVisible() const { return !_options.IsHeadless && _options.Shot.empty(); }
    Clock::Pace Pace() const { return IsVisible() ? Clock::Pace::RealTime : Clock::Pace::WithSteps; }

    // Runs until the scene quits, or the picture of --shot is taken. beforeFrame is for other work in each
    // frame, such as web requests.
    void Run(Scene& scene, const std::function<void()>& beforeFrame = {});
    void Handle(const SDL_Event& event, Scene& scene);               // passes it to the scene, as Run does
    void Draw(Scene& scene);                                         // draws one frame
    void TakeShot(Scene& scene, const std::filesystem::path& file);  // only without a window

  private:
    void Open(const std::string& title);
    void NoteScreen();
    void HandleEvents(Scene& scene);
    void HandleWindowEvent(const SDL_WindowEvent& event, Scene& scene);
    void SetPaused(bool isPaused, Scene& scene);
    Vector2 ToScene(int x, int y) const;

    ScreenOptions _options;
    Device& _device;
    Pack _builtIn;
    SDL_Window* _window = nullptr;  // null unless IsVisible
    std::unique_ptr<IRenderer> _renderer;
    std::unique_ptr<Painter> _painter;
    double _shortestFrame = 0;  // in seconds
    bool _isPaused = false;
    bool _isTyping = false;
};

}  // namespace bingo
