#include "platform/drawing/Painter.h"

#include <random>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/drawing/Image.h"
#include "platform/drawing/SoftwareRenderer.h"
#include "platform/scene/SceneTest.h"

namespace bingo {

// A painter that draws into memory at half the scene's size: a unit is half a pixel.
class PainterTest : public SceneTest {
  protected:
    PainterTest() { Stage.Screen = &Brush; }

    // Returns the picture once all sprites are sharp.
    const Pixels& Picture() {
        for (int i = 0; i < 3; ++i) {
            Brush.Begin();
            Draw(Stage);
            Brush.End();
        }
        return Renderer.Picture();
    }
    Colour At(Vector2 place) {
        const std::uint32_t pixel = *Picture().At(int(320 + place.X / 2), int(200 - place.Y / 2));
        return Colour::Rgb(pixel & 0xFFFFFF);
    }

    SoftwareRenderer Renderer{640, 400};
    Pack BuiltIn{BuiltInPack()};
    Painter Brush{Renderer,
                  [this](const std::string& name) { return BuiltIn.Load<TextAsset>("art/" + name); }};
};

constexpr Colour Night = Colour::Rgb(0x18215E);  // the background

TEST_F(PainterTest, DrawsAPopup) {
    SceneObject& popup = Build(R"(
<Panel>
  <Sprite Image="panel"/>
  <Label Caption="[DC3F45]Äpfel[-]" FontSize="300"/>
  <Area Position="0,-150" Size="100,20" Tint="#27AE55"/>
</Panel>)");
    EXPECT_EQ(At({-600, 0}), Night);
    EXPECT_GT(At({-300, 200}).Red, 250);  // cream
    EXPECT_EQ(At({0, -150}), Colour::Rgb(0x27AE55));
    const std::uint32_t red = 0xFFDC3F45;
    EXPECT_GT(std::ranges::count(Picture().Data, red), 1000);

    popup.SetActive(false);
    EXPECT_EQ(std::ranges::count(Picture().Data, 0xFF18215E), 640 * 400);
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(PainterTest, GrownSpritesBecomeSharp) {
    SceneObject& card = Build(R"(<Sprite Image="card-panda"><Label Caption="38" FontSize="100"/></Sprite>)");
    card.Scale = {1.2f, 1.2f};
    const Pixels sharp = Picture();
    for (float scale = 0.1f; scale < 1.5f; scale += 0.05f) {
        card.Scale = {scale, scale};
        Brush.Begin();
        Draw(Stage);
    }
    card.Scale = {1.2f, 1.2f};
    EXPECT_TRUE(Picture() == sharp);
}

TEST_F(PainterTest, ResizingNeverHidesASprite) {
    Painter busy{Renderer, [this](const std::string& name) { return BuiltIn.Load<TextAsset>("art/" + name); },
                 3};
    const PicturePtr badge = busy.GetSprite("badge");
    std::minstd_rand random(7);
    constexpr Matrix Turned{0.6f, 0.8f, -0.8f, 0.6f, {}};
    for (int i = 0; i < 500; ++i) {
        for (auto hidden = random() % 4; hidden > 0; --hidden)
            busy.Begin();
        busy.Begin();
        for (auto copies = 1 + random() % 10; copies > 0; --copies) {
            const float side = 8 * std::exp2(float(random() % 40) / 6);
            busy.Draw(*badge, random() % 2 ? Turned : Matrix(), {-side / 2, -side / 2, side, side}, {},
                      Colour());
        }
        ASSERT_NE(*Renderer.Picture().At(320, 200), 0xFF18215E) << i;
    }
}

TEST_F(PainterTest, SketchStandsInUntilSpriteIsSharp) {
    Build(R"(<Sprite Image="card-panda"/>)");
    const Pixels sharp = Picture();
    Painter other{Renderer,
                  [this](const std::string& name) { return BuiltIn.Load<TextAsset>("art/" + name); }};
    other.Sketch("card-panda");
    const PicturePtr card = other.GetSprite("card-panda");
    const auto draw = [&] {
        other.Begin();
        other.Draw(*card, {}, {-card->Size().X / 2, -card->Size().Y / 2, card->Size().X, card->Size().Y}, {},
                   {});
        return Renderer.Picture();
    };
    const Pixels first = draw();
    EXPECT_NE(*first.At(320, 200), 0xFF18215E);
    EXPECT_FALSE(first == sharp);
    EXPECT_TRUE(draw() == sharp);
}

TEST_F(PainterTest, SlicedSpritesKeepTheirCorners) {
    SceneObject& plate = Build(R"(<Sprite Image="plate" Position="0,0" Pivot="TopLeft"/>)");
    const Pixels natural = Picture();
    plate.Find<Sprite>()->Size = {500, 300};
    plate.Find<Sprite>()->Border = 40;
    const Pixels& sliced = Picture();
    for (int y = 0; y < 20; ++y)
        EXPECT_TRUE(std::equal(natural.At(320, 200 + y), natural.At(340, 200 + y), sliced.At(320, 200 + y)));
    EXPECT_NE(At({480, -280}), Night);
}

TEST_F(PainterTest, DrawsShadesAndPartsOfASprite) {
    SceneObject& square =
        Build(R"(<Sprite Image="square-called" Shade="Grey" FillAmount="0.5" FillFrom="Bottom"/>)");
    const Colour grey = At({0, -10});
    EXPECT_EQ(grey.Red, grey.Green);
    EXPECT_EQ(grey.Red, grey.Blue);
    EXPECT_EQ(At({0, 10}), Night);

    square.Find<Sprite>()->Shade = Shade::Silhouette;
    square.Find<Sprite>()->Tint = Colour::Rgb(0x4650A8);
    EXPECT_EQ(At({0, -10}), Colour::Rgb(0x4650A8));
}

TEST_F(PainterTest, ClipsNestedPanels) {
    Build(R"(
<Panel ClipSize="200,200">
  <Panel Position="100,0" ClipSize="200,100"><Area Size="2000,2000"/></Panel>
</Panel>)");
    EXPECT_EQ(At({50, 0}), Colour());
    for (const Vector2 outside : {Vector2{-10, 0}, Vector2{110, 0}, Vector2{50, 60}})
        EXPECT_EQ(At(outside), Night);
}

TEST_F(PainterTest, ShowsMissingSpritesAndLogsThemOnce) {
    Build(R"(<Object><Sprite Image="unicorn"/><Sprite Image="unicorn" Position="200,0"/></Object>)");
    EXPECT_EQ(At({0, 45}), Colour::Rgb(0xD0BDFB));
    Build(R"(<Sprite Image="unicorn" Position="0,200" Size="200,100" Border="10"/>)");
    EXPECT_EQ(At({90, 245}), Colour::Rgb(0xD0BDFB));
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"There is no sprite \"unicorn\""});
}

TEST_F(PainterTest, WidgetsShowChangesOfTheirImage) {
    const auto image = std::make_shared<Image>(20, 20);
    Texture& texture = *Build(R"(<Texture Size="100,100"/>)").Find<Texture>();
    texture.Picture = image;
    texture.Uv = {0.5f, 0, 0.5f, 0.5f};  // the lower right quarter
    EXPECT_EQ(At({0, 0}), Night);

    Pixels block(10, 10);
    std::ranges::fill(block.Data, 0xFF27AE55);
    image->Write(10, 0, block);
    EXPECT_EQ(At({0, 0}), Colour::Rgb(0x27AE55));
    image->Write(0, 10, block);
    EXPECT_EQ(image->Read().Data[0], 0xFF27AE55);
    EXPECT_THROW(image->Write(11, 0, block), std::out_of_range);
}

TEST_F(PainterTest, LoadsPicturesAndRejectsDamagedOnes) {
    const auto frog = BuiltIn.Load<ImageAsset>("art/frog-happy");
    ASSERT_TRUE(frog);
    EXPECT_EQ(frog->Picture->Size(), (Vector2{160, 160}));
    EXPECT_FALSE(BuiltIn.Load<ImageAsset>("Data/Config"));
    EXPECT_EQ(Logged.Texts.size(), 1u);

    const ThrowAwayFolder folder;
    WritePng(folder / "a.png", Picture());
    const std::string file = ReadFile(folder / "a.png").value();
    EXPECT_TRUE(Image::FromFile(file));
    EXPECT_FALSE(Image::FromFile(file.substr(0, 300)));
    EXPECT_FALSE(Image::FromFile("<html>"));
    EXPECT_FALSE(Image::FromFile(""));
}

TEST_F(PainterTest, PictureAssetsAreAsSharpAsSprites) {
    SceneObject& sprite = Build(R"(<Sprite Image="frog-happy" Size="500,500"/>)");
    const Pixels sharp = Picture();
    sprite.SetActive(false);
    Build(R"(<Texture Size="500,500"/>)").Find<Texture>()->Picture =
        BuiltIn.Load<PictureAsset>("art/frog-happy")->Picture;
    EXPECT_TRUE(Picture() == sharp);
}

// A window may have any shape, but everything designed for a 4:3 screen stays visible.
TEST_F(PainterTest, NarrowWindowsKeepTheSides) {
    Build(R"(<Area Size="4000,4000"/>)");
    Renderer.Resize(400, 600);
    const Pixels& picture = Picture();
    EXPECT_NEAR(Brush.Size().X, 1066.7f, 0.1f);
    EXPECT_EQ(*picture.At(0, 300), 0xFFFFFFFF);
    EXPECT_EQ(*picture.At(200, 100), 0xFF18215E);
    EXPECT_EQ(Brush.ToScene({200, 300}), Vector2());
}

TEST_F(PainterTest, MeshRepeatsItsPicture) {
    Mesh& path = *Build("<Mesh/>").Find<Mesh>();
    path.Picture = Brush.GetSprite("treat");
    path.Vertices = {{{-300, -50}, {0, -1}, {}},
                     {{-300, 50}, {1, -1}, {}},
                     {{300, -50}, {0, 2}, {}},
                     {{300, 50}, {1, 2}, {}}};
    path.Triangles = {0, 2, 3, 0, 3, 1};
    const Colour middle = At({-200, 0});
    EXPECT_NE(middle, Night);
    for (const float x : {0.0f, 200.0f}) {
        EXPECT_NEAR(At({x, 0}).Red, middle.Red, 8) << x;
        EXPECT_NEAR(At({x, 0}).Blue, middle.Blue, 8) << x;
        EXPECT_EQ(At({x - 96, 46}), Night) << x;
    }

    Pixels green(40, 40);
    std::ranges::fill(green.Data, 0xFF27AE55);
    path.Picture = std::make_shared<Image>(green);
    EXPECT_EQ(std::ranges::count(Picture().Data, 0xFF27AE55), 300 * 50) << "Seams show";
}

}  // namespace bingo
