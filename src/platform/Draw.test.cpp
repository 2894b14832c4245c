#include "platform/Painter.h"
#include "platform/SceneTest.h"
#include "platform/SoftwareRenderer.h"

namespace bingo {

// Draws into memory, as it works without a display.
class DrawTest : public SceneTest {
  protected:
    DrawTest() { Stage.Screen = &Brush; }

    void DrawTwice() {  // so that all is drawn in the size in which it rests
        for (int i = 0; i < 2; ++i) {
            Brush.Begin();
            Draw(Stage);
            Brush.End();
        }
    }
    std::uint32_t Pixel(int x, int y) const { return *Renderer.Picture().At(x, y); }

    SoftwareRenderer Renderer{640, 400};
    Pack BuiltIn{BuiltInPack()};
    Painter Brush{Renderer,
                  [this](const std::string& name) { return BuiltIn.Load<TextAsset>("art/" + name); }};
};

const char* const PopupXml = R"(
<Panel>
  <Sprite Image="panel"/>
  <Label Name="Title" Position="0,130" Caption="Äpfel &amp; [D52B50]Bingo[-]!" FontSize="60" Tint="#3B1E5E"/>
  <Button Position="-130,-130" Image="button-go" Caption="Ok" Shadow="#12703A"/>
  <Button Position="130,-130" Image="button-stop" Caption="Cancel" Shadow="#8C1F33"/>
</Panel>)";

TEST_F(DrawTest, DrawsWithoutADisplay) {
    SceneObject& popup = Build(PopupXml);
    DrawTwice();
    const std::uint32_t ground = Pixel(5, 5);
    EXPECT_NE(Pixel(320, 200), ground);

    popup.SetActive(false);
    DrawTwice();
    EXPECT_EQ(Pixel(320, 200), ground);
    EXPECT_TRUE(Logged.Texts.empty());
}

}  // namespace bingo
