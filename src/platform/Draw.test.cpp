#include "platform/Painter.h"
#include "platform/SceneTest.h"
#include "platform/Template.h"

namespace bingo {

// Draws into memory, as it works without a display.
class DrawTest : public SceneTest {
  protected:
    DrawTest() {
        TTF_Init();
        _surface = SDL_CreateRGBSurfaceWithFormat(0, 640, 400, 32, SDL_PIXELFORMAT_ARGB8888);
        _renderer = SDL_CreateSoftwareRenderer(_surface);
    }
    ~DrawTest() override {
        SDL_DestroyRenderer(_renderer);
        SDL_FreeSurface(_surface);
        TTF_Quit();
    }

    void Draw(Painter& painter) {
        SDL_SetRenderDrawColor(_renderer, 27, 42, 91, 255);
        SDL_RenderClear(_renderer);
        painter.Draw(Stage.Root);
        SDL_RenderPresent(_renderer);
    }
    Uint32 Pixel(int x, int y) const {
        const auto* row = static_cast<const char*>(_surface->pixels) + y * _surface->pitch;
        return reinterpret_cast<const Uint32*>(row)[x];
    }

    SDL_Surface* _surface;
    SDL_Renderer* _renderer;
};

const char* const PopupXml = R"(
<Panel>
  <Sprite Image="panel" Size="600,400"/>
  <Label Name="Title" Position="0,130" Caption="Äpfel &amp; Bingo" FontSize="60" Tint="#FFD34E"/>
  <Button Position="-130,-130" Size="220,80" Image="button-go" Caption="Ok"/>
  <Button Position="130,-130" Size="220,80" Image="button-stop" Caption="Cancel"/>
</Panel>)";

TEST_F(DrawTest, DrawsWithoutADisplay) {
    Painter painter(_renderer, 800, SOURCE_DIR "/content/art",
                    "/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf");
    SceneObject& popup = Template("Popup.xml", PopupXml).Instantiate(Stage.Root);
    Draw(painter);
    IMG_SavePNG(_surface, "popup.png");  // to look at
    const Uint32 ground = Pixel(5, 5);
    const Uint32 panel = Pixel(320, 200);
    EXPECT_EQ(ground, 0xFF1B2A5Bu);
    EXPECT_NE(panel, ground);

    popup.SetActive(false);
    Draw(painter);
    EXPECT_EQ(Pixel(320, 200), ground);
    EXPECT_TRUE(Logged.Texts.empty());
}

}  // namespace bingo
