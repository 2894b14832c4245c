#include "platform/drawing/CardRenderer.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/drawing/Painter.h"
#include "platform/drawing/SoftwareRenderer.h"
#include "platform/system/AssetManifest.h"

namespace bingo {

constexpr int Width = 640;
constexpr int Height = 400;

// Draws two frames with all that a painter can do. The second adds letters to a sheet of the first.
void DrawTwoFrames(IRenderer& renderer) {
    const Pack builtIn(BuiltInPack());
    Painter painter(renderer,
                    [&](const std::string& name) { return builtIn.Load<TextAsset>("art/" + name); });
    const PicturePtr card = painter.GetSprite("card-panda");
    const PicturePtr badge = painter.GetSprite("badge");
    const Colour veil{255, 160, 60, 128};
    const Vertex corners[] = {{{-600, -300}, {0.2f, 0.2f}, {}},
                              {{-300, -300}, {0.8f, 0.2f}, veil},
                              {{-300, -100}, {0.8f, 0.8f}, {}},
                              {{-600, -100}, {0.2f, 0.8f}, veil}};
    const std::int32_t triangles[] = {0, 1, 2, 0, 2, 3};
    for (const char* const caption : {"Bingo", "4:07"}) {
        painter.Begin();
        painter.Draw(*card, {}, {-600, 0, 300, 380}, {}, {});
        painter.Draw(*badge, {0.6f, 0.8f, -0.8f, 0.6f, {-100, 200}}, {-100, -100, 200, 200}, {}, veil);
        painter.DrawSliced(*badge, {}, {40, 40, 300, 340}, 30, {});
        painter.Draw(*painter.MakeText(caption, {.Size = 120}), {}, {360, 200, 260, 120}, {}, {});
        painter.PushClip({}, {-100, -300, 200, 200});
        painter.Draw(*card, {}, {-250, -650, 508, 620}, {}, {});  // its natural size
        painter.DrawMesh(nullptr, {1, 0, 0, 1, {500, -150}}, corners, triangles, {});
        painter.Fill({}, {-200, -400, 250, 250}, veil);
        painter.PushClip({}, {200, -300, 200, 200});  // leaves nothing of the first window
        painter.Fill({}, {-200, -400, 800, 400}, veil);
        painter.PopClip();
        painter.PopClip();
        painter.DrawMesh(badge.get(), {}, corners, triangles, {});
        painter.DrawMesh(nullptr, {1, 0, 0, 1, {800, 0}}, corners, triangles, {});
        painter.End();
    }
}

bool IsClose(std::uint32_t pixel, std::uint32_t other) {
    constexpr int Tolerance = 8;  // of 255, since each card rounds in its own way
    return std::ranges::all_of(std::array{0, 8, 16}, [&](int channel) {
        return std::abs(int(pixel >> channel & 255) - int(other >> channel & 255)) <= Tolerance;
    });
}

// Opens a window that needs no display, for an emulated card, even on machines that have both.
SDL_Window* OpenWindow() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
    // Other drivers ignore that, so only Mesa may be asked.
    setenv("__EGL_VENDOR_LIBRARY_FILENAMES", "/usr/share/glvnd/egl_vendor.d/50_mesa.json", 1);
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    return SDL_CreateWindow("Test", 0, 0, Width / 2, Height / 2, 0);
}

bool UsesEmulatedCard() {
    unsetenv("SDL_RENDER_DRIVER");
    return CardRenderer::MakeFor(OpenWindow()) != nullptr;
}

// Returns how many pixels of a graphics card differ from those of SoftwareRenderer.
int CountWrongPixels() {
    setenv("SDL_RENDER_DRIVER", "opengl", 1);
    SDL_Window* const window = OpenWindow();
    const auto card = CardRenderer::MakeFor(window);
    if (!card)
        throw std::runtime_error(SDL_GetError());
    // On a scaled desktop, a window has more pixels than points. Here a larger target stands in for one.
    SDL_Renderer* const renderer = SDL_GetRenderer(window);
    SDL_SetRenderTarget(renderer, SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888,
                                                    SDL_TEXTUREACCESS_TARGET, Width, Height));
    int width = 0;
    SDL_GetRendererOutputSize(renderer, &width, nullptr);
    if (width != Width)  // SDL 2 as a layer above SDL 3 reports that of the window
        SDL_SetWindowSize(window, Width, Height);
    DrawTwoFrames(*card);
    Pixels shown(Width, Height);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, shown.Data.data(), Width * 4);

    SoftwareRenderer memory(Width, Height);
    DrawTwoFrames(memory);
    int wrong = 0;
    for (int i = 0; i < Width * Height; ++i)
        wrong += !IsClose(shown.Data[i], memory.Picture().Data[i]);
    return wrong;
}

// Both run in new processes: SDL reads the environment only once, and the driver leaks memory.
TEST(CardRenderer, DrawsLikeTheSoftwareRenderer) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The sanitizer would report how some versions of the driver free memory.
    setenv("ASAN_OPTIONS", "alloc_dealloc_mismatch=0", /*overwrite=*/0);
    EXPECT_EXIT(std::quick_exit(UsesEmulatedCard()), testing::ExitedWithCode(0), "")
        << "An emulated card is used, although SDL_RENDER_DRIVER isn't set";
    EXPECT_EXIT(std::quick_exit(std::min(CountWrongPixels(), 255)), testing::ExitedWithCode(0), "");
}

}  // namespace bingo
