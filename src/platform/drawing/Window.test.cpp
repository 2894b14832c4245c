#include "platform/drawing/Window.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/scene/Template.h"
#include "platform/system/ScreenSaver.h"
#include "platform/widgets/Controls.h"

namespace bingo {

using testing::ElementsAre;

ScreenOptions Read(std::vector<const char*> arguments) {
    arguments.insert(arguments.begin(), "bingo");
    return ScreenOptions::Read(int(arguments.size()), const_cast<char**>(arguments.data()));
}

TEST(ScreenOptions, ReadsItsOptionsAndKeepsTheRest) {
    const ScreenOptions options =
        Read({"-run", "--size", "960x640", "3", "--shot", "a.png", "--at", "2.5", "--dpi", "160"});
    EXPECT_EQ(options.Width, 960);
    EXPECT_EQ(options.Height, 640);
    EXPECT_EQ(options.Shot, "a.png");
    EXPECT_EQ(options.At, 2.5);
    EXPECT_EQ(options.Dpi, 160);
    EXPECT_THAT(options.Others, ElementsAre("-run", "3"));
}

TEST(ScreenOptions, ReportsInvalidOptions) {
    const std::pair<std::vector<const char*>, const char*> cases[] = {
        {{"--size", "wide"}, "--size can't be \"wide\""},
        {{"--size", "960"}, "--size can't be \"960\""},
        {{"--size", "0x640"}, "--size can't be \"0x640\""},
        {{"--at", "soon"}, "--at can't be \"soon\""},
        {{"--shot"}, "--shot needs a value"},
    };
    for (const auto& [arguments, message] : cases)
        EXPECT_THAT([&] { Read(arguments); }, testing::ThrowsMessage<std::runtime_error>(message));
}

TEST(ScreenOptions, OnlyTheDefaultSizeGrows) {
    ScreenOptions options = Read({});
    options.GrowWith(1366, 768);
    EXPECT_EQ(options.Width, 1280);
    options.GrowWith(3840, 2160);
    EXPECT_EQ(options.Width, 2560);
    EXPECT_EQ(options.Height, 1600);

    options = Read({"--size", "960x640"});
    options.GrowWith(3840, 2160);
    EXPECT_EQ(options.Width, 960);
}

TEST(Window, SavesAPictureOfTheGivenSecond) {
    const ThrowAwayFolder folder;
    Device device;
    Window window("Test", {.Width = 320, .Height = 200, .Dpi = 160, .Shot = folder / "shot.png", .At = 2},
                  device);
    EXPECT_EQ(device.ScreenWidth, 320);
    EXPECT_EQ(device.ScreenDpi, 160);
    Clock time(window.Pace());
    Scene scene(time);
    scene.Screen = &window.Screen();
    Template("Test.xml", R"(<Area Size="4000,4000" Tint="#27AE55"/>)").Instantiate(scene.Root);
    const LogTest log;
    window.Run(scene, [] { throw std::runtime_error("no network"); });  // which doesn't end the game
    EXPECT_EQ(log.Texts.size(), 60u);
    EXPECT_EQ(time.FixedTime(), 2);

    const std::optional<Pixels> shot = ReadPicture(ReadFile(folder / "shot.png").value());
    ASSERT_TRUE(shot);
    EXPECT_EQ(std::ranges::count(shot->Data, 0xFF27AE55), 320 * 200);
}

TEST(Window, ReportsAFullDisk) {
    EXPECT_THAT(
        [] { WritePng("/dev/full", Pixels(8, 8)); },
        testing::ThrowsMessage<std::system_error>(testing::StartsWith("/dev/full can't be written: ")));
}

// A component that records the events that reach it.
class WindowListener : public Component {
  public:
    void OnFrame() override {
        const Keyboard& keys = Object().Owner().Keys;
        Calls += keys.WasPressed(BackKey) ? "back " : "";
        Calls += keys.WasReleased(BackKey) ? "released " : "";
    }
    void OnHover(bool isOver) override { Calls += isOver ? "over " : "out "; }
    void OnPress(bool isDown) override { Calls += isDown ? "down " : "up "; }
    void OnDrag(Vector2) override { Calls += "drag "; }
    void OnClick() override { Calls += "click "; }
    void OnFocus(const bool& hasFocus) { Calls += hasFocus ? "focus " : "blur "; }
    void OnTyped(const std::string& text) { Calls += text + ' '; }
    std::string Calls;
};
FIELDS(WindowListener)

// Returns the first window that is open.
SDL_Window* Opened() {
    SDL_Window* opened = nullptr;
    for (Uint32 id = 1; !opened; ++id)
        opened = SDL_GetWindowFromID(id);
    return opened;
}

TEST(Window, FillsItsNewSizeAtOnce) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Device device;
    Window window("Test", {.Width = 640, .Height = 400}, device);
    unsetenv("SDL_VIDEODRIVER");
    Clock time(window.Pace());
    Scene scene(time);
    scene.Screen = &window.Screen();
    Template("Test.xml", R"(<Area Size="4000,4000" Tint="#27AE55"/>)").Instantiate(scene.Root);
    Vector2 pressed;
    const auto onPressed = [&](const Finger& finger) { pressed = finger.Point; };
    scene.Touch.Pressed.Add(&onPressed);
    SDL_SetWindowSize(Opened(), 1000, 500);
    window.Run(scene, [&] {
        EXPECT_EQ(device.ScreenWidth, 1000);
        EXPECT_EQ(scene.Screen->Size(), (Vector2{1600, 800}));
        window.Handle(
            {.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 750, .y = 125}}, scene);
        EXPECT_EQ(pressed, (Vector2{400, 200}));
        scene.Quit();
    });
    const auto* const shown = static_cast<const std::uint32_t*>(SDL_GetWindowSurface(Opened())->pixels);
    EXPECT_EQ(shown[1000 * 500 - 1] & 0xFFFFFF, 0x27AE55u);
}

TEST(Window, PausesUntilItIsShownAgain) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Device device;
    Window window("Test", {.Width = 640, .Height = 400}, device);
    unsetenv("SDL_VIDEODRIVER");
    Clock time(window.Pace());
    Scene scene(time);
    std::vector<bool> pauses;
    const auto onPause = [&](const bool& isPaused) { pauses.push_back(isPaused); };
    scene.OnPaused.Add(&onPause);
    const auto handle = [&](SDL_WindowEventID event) {
        window.Handle({.window = {.type = SDL_WINDOWEVENT, .event = Uint8(event)}}, scene);
    };
    SDL_HideWindow(Opened());
    handle(SDL_WINDOWEVENT_MINIMIZED);
    handle(SDL_WINDOWEVENT_MAXIMIZED);  // GNOME and KDE report this, too, if the window was maximised
    EXPECT_THAT(pauses, ElementsAre(true));
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    window.Run(scene, [] { ADD_FAILURE() << "The hidden game goes on"; });
    SDL_ShowWindow(Opened());
    handle(SDL_WINDOWEVENT_SHOWN);
    EXPECT_THAT(pauses, ElementsAre(true, false));
}

TEST(Window, FitsTheDisplayOnceRestored) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);  // has a display of 1024x768, and maximises nothing
    Device device;
    const Window window("Test", {}, device);
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_LT(device.ScreenWidth, 1024);
    EXPECT_LT(device.ScreenHeight, 768);
}

TEST(Window, DisplaySleepsUnlessKeptAwake) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Device device;
    const Window window("Test", {.Width = 640, .Height = 400}, device);
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    KeepDisplayAwake(true);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
}

TEST(Window, EditsTextsWithTheKeysOfAnyKeyboard) {
    Device device;
    Window window("Test", {.IsHeadless = true}, device);
    Clock time;
    Scene scene(time);
    std::vector<Key> pressed;
    const auto onPressed = [&](const Key& key) { pressed.push_back(key); };
    scene.Keys.Pressed.Add(&onPressed);
    for (const SDL_Keycode code :
         {SDLK_LEFT, SDLK_RIGHT, SDLK_HOME, SDLK_END, SDLK_BACKSPACE, SDLK_DELETE, SDLK_RETURN, SDLK_KP_ENTER,
          SDLK_r, SDLK_KP_0, SDLK_KP_1, SDLK_KP_9, SDLK_F1})
        window.Handle({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}}, scene);
    EXPECT_THAT(pressed, ElementsAre(Key::Left, Key::Right, Key::Home, Key::End, Key::Backspace, Key::Delete,
                                     Key::Enter, Key::Enter, Key('r'), Key('0'), Key('1'), Key('9')));
}

TEST(Window, PassesInputToTheScene) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);  // opens invisible windows
    Device device;
    Window window("Test", {.Width = 640, .Height = 400}, device);
    Clock time(window.Pace());
    Scene scene(time);
    scene.Screen = &window.Screen();
    WindowListener& listener =
        *Template("Test.xml",
                  R"(<Sprite With="WindowListener" Image="badge" Position="400,200" IsTouchable="true"/>)")
             .Instantiate(scene.Root)
             .Find<WindowListener>();
    scene.OnFocussed.Add({&listener, &WindowListener::OnFocus});
    scene.Keys.Typed.Add({&listener, &WindowListener::OnTyped});
    const SceneObject& row = Template("Row.xml", R"(
<Panel With="ScrollView" ClipSize="200,100" IsHorizontal="true" IsVertical="false">
  <Widget Size="1000,100"/>
</Panel>)")
                                 .Instantiate(scene.Root);

    scene.Keys.IsTyping = true;
    SDL_SetClipboardText("pasted");
    SDL_PumpEvents();
    // Some versions of SDL report focus changes as windows come and go.
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);

    const auto button = [](SDL_EventType type, int button) {
        return SDL_Event{.button = {.type = type, .button = Uint8(button), .x = 520, .y = 100}};
    };
    const auto finger = [](SDL_EventType type, int id) {
        return SDL_Event{.tfinger = {.type = type, .fingerId = id, .x = 520 / 640.0f, .y = 0.25f}};
    };
    const SDL_Event events[] = {
        button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT),
        button(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT),
        {.motion = {.type = SDL_MOUSEMOTION, .x = 515, .y = 100}},
        button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT),
        {.motion = {.type = SDL_MOUSEMOTION, .x = 520, .y = 100}},
        button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT),
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_LEAVE}},
        {.text = {.type = SDL_TEXTINPUT, .text = "é"}},
        finger(SDL_FINGERDOWN, 1),
        finger(SDL_FINGERDOWN, 2),
        finger(SDL_FINGERMOTION, 1),
        finger(SDL_FINGERUP, 1),
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}},
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}},
        {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE}}},
        {.key = {.type = SDL_KEYUP, .keysym = {.sym = SDLK_ESCAPE}}},
        {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}},
        {.wheel = {.type = SDL_MOUSEWHEEL, .preciseX = 1, .mouseX = 320, .mouseY = 200}},
    };
    int frames = 0;
    const auto start = std::chrono::steady_clock::now();
    window.Run(scene, [&] {
        if (++frames == 2) {
            EXPECT_TRUE(SDL_IsTextInputActive());
            for (const SDL_Event& event : events)
                window.Handle(event, scene);
        }
        if (frames == 5) {
            SDL_Event quit{.type = SDL_QUIT};
            SDL_PushEvent(&quit);
        }
    });
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(50))
        << "it draws more frames than the display can show";
    EXPECT_EQ(listener.Calls,
              "over down drag up click out é down down drag up click up blur focus pasted back released ");
    EXPECT_LT(row.Position.X, 0);
}

}  // namespace bingo
