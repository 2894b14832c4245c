#include "platform/drawing/Window.h"

#include <SDL.h>
#include <fmt/format.h>
#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <thread>

#include "foundation/fields/Convert.h"
#include "platform/drawing/CardRenderer.h"
#include "platform/drawing/SoftwareRenderer.h"
#include "platform/system/AssetManifest.h"
#include "platform/widgets/Widgets.h"

namespace bingo {
namespace {

constexpr int MaxThreads = 4;
constexpr int MinSide = 200;  // of the window

// A renderer for windows without a usable graphics card.
class SurfaceRenderer : public SoftwareRenderer {
  public:
    explicit SurfaceRenderer(SDL_Window* window) : SoftwareRenderer(1, 1), _window(window) {}

    // Returns the surface's own size, which some versions of SDL give in points of the desktop.
    Vector2 Size() const override {
        const SDL_Surface* const surface = SDL_GetWindowSurface(_window);
        return surface ? Vector2{float(surface->w), float(surface->h)} : SoftwareRenderer::Size();
    }

    void Begin(Colour ground) override {
        Resize(int(Size().X), int(Size().Y));
        SoftwareRenderer::Begin(ground);
    }

    void End() override {
        SDL_Surface* const surface = SDL_GetWindowSurface(_window);
        if (!surface)
            return;
        // Ignoring the alpha makes this a plain copy on most displays.
        SDL_ConvertPixels(std::min(surface->w, Picture().Width), std::min(surface->h, Picture().Height),
                          SDL_PIXELFORMAT_RGB888, Picture().Data.data(), Picture().Width * 4,
                          surface->format->format, surface->pixels, surface->pitch);
        SDL_UpdateWindowSurface(_window);
    }

  private:
    SDL_Window* _window;
};

// Makes the heap return large blocks to the system. By default it learns to keep those of pictures and
// sounds, and the process holds far more memory than it uses.
void GiveBackLargeBlocks() {
    // More than a shared sheet takes, since a frame that allocates or frees one must be fast.
    constexpr int LargeBytes = 1100 * 1024;
    mallopt(M_MMAP_THRESHOLD, LargeBytes);
}

// Without a display, SDL chooses a driver that shows nothing. Accept that only if SDL_VIDEODRIVER is set.
bool HasDisplay() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return SDL_getenv("SDL_VIDEODRIVER") || driver != "offscreen";
}

bool IsOnWayland() {
    return SDL_GetCurrentVideoDriver() == std::string_view("wayland");
}

// Sets the icon that docks and window lists show.
void SetIcon(SDL_Window* window, std::string_view svg) {
    constexpr int Side = 128;
    std::optional<Pixels> icon = DrawSvg(svg, Side, Side);
    if (!icon)
        return;
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
        icon->Data.data(), icon->Width, icon->Height, 32, icon->Width * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

// Reads the number of an option. Throws unless it is a number above zero.
template <class T>
T ReadNumber(std::string_view option, std::string_view value, std::string_view number) {
    const T read = FromText<T>(number).value_or(0);
    if (read <= 0)
        throw std::runtime_error(fmt::format("{} can't be \"{}\"", option, value));
    return read;
}

std::string Clipboard() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

std::optional<Key> ToKey(SDL_Keycode code) {
    switch (code) {
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_AC_BACK:
            return BackKey;
        case SDLK_KP_0:
            return Key('0');
        default:
            if (code >= SDLK_KP_1 && code <= SDLK_KP_9)
                return Key('1' + (code - SDLK_KP_1));
            return code > 0 && code <= int(Key::Delete) ? std::optional(Key(code)) : std::nullopt;
    }
}

}  // namespace

ScreenOptions ScreenOptions::Read(int count, char** arguments) {
    ScreenOptions options;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        const std::string_view value = i + 1 < count ? arguments[i + 1] : "";
        if (option == "--shot") {
            options.Shot = value;
        } else if (option == "--at") {
            options.At = ReadNumber<double>(option, value, value);
        } else if (option == "--dpi") {
            options.Dpi = ReadNumber<double>(option, value, value);
        } else if (option == "--size") {
            const auto cross = std::min(value.find('x'), value.size());
            options.Width = ReadNumber<std::int32_t>(option, value, value.substr(0, cross));
            options.Height =
                ReadNumber<std::int32_t>(option, value, value.substr(std::min(cross + 1, value.size())));
            options.HasSize = true;
        } else if (option == "--headless") {
            options.IsHeadless = true;
            continue;
        } else {
            options.Others.emplace_back(option);
            continue;
        }
        if (value.empty())
            throw std::runtime_error(fmt::format("{} needs a value", option));
        ++i;
    }
    return options;
}

std::optional<std::string> ScreenOptions::TakeOther(std::string_view name) {
    const auto option = std::ranges::find(Others, name);
    if (option == Others.end())
        return std::nullopt;
    if (option + 1 == Others.end())
        throw std::runtime_error(fmt::format("{} needs a value", name));
    const std::string value = option[1];
    Others.erase(option, option + 2);
    return value;
}

void ScreenOptions::GrowWith(int displayWidth, int displayHeight) {
    const double growth = std::min(displayWidth / 1920., displayHeight / 1080.);
    if (HasSize || growth <= 1)
        return;
    Width = int(Width * growth);
    Height = int(Height * growth);
}

Window::Window(const std::string& title, ScreenOptions options, Device& device)
    : _options(std::move(options)), _device(device), _builtIn(BuiltInPack()) {
    if (IsVisible())
        Open(title);
    else
        _renderer = std::make_unique<SoftwareRenderer>(_options.Width, _options.Height);
    NoteScreen();

    const auto findArt = [this](const std::string& name) { return _builtIn.Load<TextAsset>("art/" + name); };
    const int threads = std::clamp(int(std::thread::hardware_concurrency()) - 1, 1, MaxThreads);
    _painter = std::make_unique<Painter>(*_renderer, findArt, IsVisible() ? threads : 0);
    if (IsVisible())
        for (const std::string& file : _builtIn.Files())
            if (file.starts_with("art/"))
                _painter->Sketch(std::string(WithoutExtension(file.substr(4))));
}

Window::~Window() {
    _painter.reset();
    _renderer.reset();
    if (_window) {
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

void Window::Open(const std::string& title) {
    GiveBackLargeBlocks();
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());        // for the desktop's volume and power settings
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");        // don't report touches as mouse clicks as well
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that activates the window counts
    // On X11, SDL would ask for no compositing, and KDE would drop the shadows and effects of all windows.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // until KeepDisplayAwake forbids it
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || !HasDisplay())
        throw std::runtime_error(
            "There is no display to open a window on. Without one, --shot FILE.png --at SECONDS "
            "takes a picture");
    Uint32 flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    SDL_Rect usable{};
    const bool isTooLarge = SDL_GetDisplayUsableBounds(0, &usable) == 0 &&
                            (_options.Width >= usable.w || _options.Height >= usable.h);
    // Not with the usable part, which scaled KDE desktops report too small.
    SDL_Rect display{};
    if (SDL_GetDisplayBounds(0, &display) == 0)
        _options.GrowWith(display.w, display.h);
    if (isTooLarge) {
        if (!IsOnWayland())
            flags |= SDL_WINDOW_MAXIMIZED;  // otherwise its edges would be off the screen
        // Once the player restores it, it fits beside its title bar and the desktop's panels.
        _options.Width = std::min(_options.Width, display.w * 3 / 4);
        _options.Height = std::min(_options.Height, display.h * 3 / 4);
    }
    const auto open = [&] {
        _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                   _options.Width, _options.Height, flags);
        if (!_window)
            throw std::runtime_error(std::string("The window can't be opened: ") + SDL_GetError());
    };
    open();
    if (auto card = CardRenderer::MakeFor(_window)) {
        const CardRenderer::Facts facts = card->Describe();
        _device.GraphicsName = facts.Name;
        _device.GraphicsVendor = facts.Vendor;
        _device.GraphicsVersion = facts.Version;
        _device.MaxTextureSide = facts.MaxTextureSide;
        _renderer = std::move(card);
    } else {
        SDL_DestroyWindow(_window);  // it was created for a graphics card
        SDL_GL_ResetAttributes();
        // On Wayland, SDL can show a surface only through OpenGL, even if that is emulated.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, IsOnWayland() ? "1" : "0");
        open();
        if (!SDL_GetWindowSurface(_window))
            throw std::runtime_error(std::string("The window can't show anything: ") + SDL_GetError());
        _renderer = std::make_unique<SurfaceRenderer>(_window);
    }
    if (const auto icon = _builtIn.Load<TextAsset>("art/panda-happy"))
        SetIcon(_window, icon->Bytes);
    SDL_SetWindowMinimumSize(_window, MinSide, MinSide);
    SDL_StopTextInput();
    if (isTooLarge && IsOnWayland()) {
        // Only after a first frame: on Wayland, a window that is maximised earlier may keep its size.
        _renderer->Begin(Colour::Rgb(0));
        _renderer->End();
        SDL_MaximizeWindow(_window);
    }
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_window), &mode);
    // A little less than the display needs for a frame, since the display sets the pace where it can.
    _shortestFrame = 0.9 / (mode.refresh_rate > 0 ? mode.refresh_rate : 60);
}

// Updates the device's facts about the screen.
void Window::NoteScreen() {
    _device.ScreenWidth = int(_renderer->Size().X);
    _device.ScreenHeight = int(_renderer->Size().Y);
    _device.ScreenDpi = _options.Dpi;
    float dpi = 0;
    if (_window && _options.Dpi == 0 &&
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_window), &dpi, nullptr, nullptr) == 0)
        _device.ScreenDpi = dpi;
}

void Window::Run(Scene& scene, const std::function<void()>& beforeFrame) {
    const auto move = [&](double seconds) {
        if (beforeFrame)
            Guard(beforeFrame);
        scene.Frame(seconds);
    };
    if (!IsVisible()) {
        const bool takesShot = !_options.Shot.empty();
        do
            move(Clock::StepSeconds);
        while (!scene.HasQuit() && (!takesShot || scene.Time.FixedTime() < _options.At));
        if (takesShot)
            TakeShot(scene, _options.Shot);
        return;
    }

    const auto now = [] {
        return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
    };
    for (double last = now(); !scene.HasQuit();) {
        HandleEvents(scene);
        const double start = now();
        const double seconds = start - std::exchange(last, start);
        if (_isPaused) {
            SDL_WaitEventTimeout(nullptr, 100);
            continue;
        }
        move(seconds);
        Draw(scene);
        if (const double left = start + _shortestFrame - now(); left > 0)
            SDL_Delay(Uint32(left * 1000));
    }
}

void Window::Draw(Scene& scene) {
    _painter->Begin();
    bingo::Draw(scene);
    _painter->End();
}

void Window::TakeShot(Scene& scene, const std::filesystem::path& file) {
    Draw(scene);
    Draw(scene);  // now all sprites are sharp
    WritePng(file, dynamic_cast<SoftwareRenderer&>(*_renderer).Picture());
}

void Window::HandleEvents(Scene& scene) {
    for (SDL_Event event; SDL_PollEvent(&event);)
        Guard([&] { Handle(event, scene); });
    if (scene.Keys.IsTyping != _isTyping) {
        _isTyping = scene.Keys.IsTyping;
        _isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
    }
}

void Window::Handle(const SDL_Event& event, Scene& scene) {
    constexpr int Mouse = 0;
    const auto finger = [&] { return int(event.tfinger.fingerId % 1000) + 1; };
    const auto touched = [&] {
        return _painter->ToScene(_renderer->Size() * Vector2{event.tfinger.x, event.tfinger.y});
    };
    switch (event.type) {
        case SDL_QUIT:
            return scene.Quit();
        case SDL_WINDOWEVENT:
            return HandleWindowEvent(event.window, scene);
        case SDL_MOUSEMOTION:
            return scene.Touch.Move(ToScene(event.motion.x, event.motion.y), Mouse);
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                scene.Touch.Press(ToScene(event.button.x, event.button.y), Mouse);
            return;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                scene.Touch.Release(Mouse);
            return;
        case SDL_MOUSEWHEEL:
            return scene.Touch.Wheel(ToScene(event.wheel.mouseX, event.wheel.mouseY),
                                     {event.wheel.preciseX, event.wheel.preciseY});
        case SDL_FINGERDOWN:
            return scene.Touch.Press(touched(), finger());
        case SDL_FINGERMOTION:
            return scene.Touch.Move(touched(), finger());
        case SDL_FINGERUP:
            return scene.Touch.Release(finger());
        case SDL_KEYDOWN:
            if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL) && _isTyping)
                return scene.Keys.Typed.Raise(Clipboard());
            if (const auto key = ToKey(event.key.keysym.sym))
                scene.Keys.Press(*key);
            return;
        case SDL_KEYUP:
            if (const auto key = ToKey(event.key.keysym.sym))
                scene.Keys.Release(*key);
            return;
        case SDL_TEXTINPUT:
            return scene.Keys.Typed.Raise(event.text.text);
        default:
            return;
    }
}

void Window::HandleWindowEvent(const SDL_WindowEvent& event, Scene& scene) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            _painter->FitView();
            return NoteScreen();
        case SDL_WINDOWEVENT_LEAVE:
            return scene.Touch.Leave();
        case SDL_WINDOWEVENT_FOCUS_LOST:
            scene.Touch.Cancel();
            return scene.OnFocussed.Raise(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return scene.OnFocussed.Raise(true);
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_RESTORED:
            // Not by the event: when a maximised window is minimised, SDL may report that it is maximised.
            return SetPaused(SDL_GetWindowFlags(_window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED), scene);
        default:
            return;
    }
}

// Pauses the game while its window is minimised.
void Window::SetPaused(bool isPaused, Scene& scene) {
    if (std::exchange(_isPaused, isPaused) != isPaused)
        scene.OnPaused.Raise(isPaused);
}

// Converts a position of the mouse. It is in points of the desktop, and a point may be several pixels.
Vector2 Window::ToScene(int x, int y) const {
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    const Vector2 share{float(x) / float(width), float(y) / float(height)};
    return _painter->ToScene(_renderer->Size() * share);
}

}  // namespace bingo
