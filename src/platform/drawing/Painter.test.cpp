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

    // What the last frame shows of a channel on black ground, in pixels.
    struct Ink {
        float Area = 0;
        Vector2 Middle;
    };
    Ink InkOf(std::int32_t Colour::* channel) const {
        Ink ink;
        for (int y = 0; y < 400; ++y)
            for (int x = 0; x < 640; ++x) {
                const Colour colour = Colour::Rgb(*Renderer.Picture().At(x, y) & 0xFFFFFF);
                const float share = float(colour.*channel) / 255;
                ink.Area += share;
                ink.Middle += Vector2{float(x) + 0.5f, float(y) + 0.5f} * share;
            }
        ink.Middle = ink.Middle * (1 / ink.Area);
        return ink;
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

TEST_F(PainterTest, LettersGrowWithTheirText) {
    SceneObject& panel = Build(R"(
<Panel>
  <Area Size="2000,2000" Tint="#000000"/>
  <Label Caption="Bingo" FontSize="200"/>
</Panel>)");
    SceneObject& text = panel.FindBelow<Label>()->Object();
    Picture();
    const float whole = InkOf(&Colour::Red).Area;
    for (const float scale : {0.5f, 0.18f, 0.14f, 0.1f, 0.25f}) {
        const float expected = whole * scale * scale;
        text.Scale = {scale, scale};
        Brush.Begin();
        Draw(Stage);
        EXPECT_NEAR(InkOf(&Colour::Red).Area, expected, expected * 0.12f) << "while it grows to " << scale;
        Picture();
        EXPECT_NEAR(InkOf(&Colour::Red).Area, expected, expected * 0.12f) << "at rest at " << scale;
    }
    const Pixels shrunk = Picture();
    text.Scale = {1, 1};
    text.Find<Label>()->FontSize = 50;
    EXPECT_TRUE(Picture() == shrunk);
}

TEST_F(PainterTest, OutlinesAreEvenAndShadowsLower) {
    SceneObject& panel = Build(R"(
<Panel>
  <Area Size="2000,2000" Tint="#000000"/>
  <Label Caption="I" FontSize="200" Tint="#FF0000" Outline="#00FF00" Shadow="#0000FF"/>
</Panel>)");
    Label& text = *panel.FindBelow<Label>();
    for (const float x : {0.0f, 0.5f, 1.0f, 1.5f}) {  // each a quarter of a pixel further
        text.Object().Position = {x, 0};
        Picture();
        const Vector2 letter = InkOf(&Colour::Red).Middle;
        const Vector2 outline = InkOf(&Colour::Green).Middle;
        EXPECT_NEAR(letter.X, 320 + x / 2, 0.5f);
        EXPECT_NEAR(letter.Y, 200, 1);
        EXPECT_NEAR(outline.X, letter.X, 0.2f) << x;
        EXPECT_NEAR(outline.Y, letter.Y, 0.2f) << x;
        EXPECT_GT(InkOf(&Colour::Blue).Middle.Y, letter.Y + 30);
    }
    const float letter = InkOf(&Colour::Red).Area;
    const float outline = InkOf(&Colour::Green).Area;
    text.Tint.Alpha = 51;
    Picture();
    EXPECT_NEAR(InkOf(&Colour::Red).Area, letter / 5, letter / 50);
    EXPECT_LT(InkOf(&Colour::Green).Area, outline / 2);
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
    for (const bool isScrolledIn : {false, true}) {
        Painter other{Renderer,
                      [this](const std::string& name) { return BuiltIn.Load<TextAsset>("art/" + name); }};
        other.Sketch("card-panda");
        const PicturePtr card = other.GetSprite("card-panda");
        const auto drawAt = [&](float x) {
            other.Begin();
            const Matrix place{1, 0, 0, 1, {x + 0.4f, 0.4f}};  // less than half a pixel away
            other.Draw(*card, place,
                       {-card->Size().X / 2, -card->Size().Y / 2, card->Size().X, card->Size().Y}, {}, {});
            return Renderer.Picture();
        };
        for (int frame = 0; isScrolledIn && frame < 2; ++frame)
            drawAt(1000);  // beside the screen, where it is already prepared
        const Pixels first = drawAt(0);
        EXPECT_NE(*first.At(320, 200), 0xFF18215E);
        EXPECT_EQ(first == sharp, isScrolledIn);
        EXPECT_TRUE(drawAt(0) == sharp);
    }
}

// Otherwise a long session would fill the memory. A dropped sprite is blurred for a frame when it returns.
TEST_F(PainterTest, DropsUnseenSpritesOnlyForSpace) {
    const auto draw = [](const std::string& name) {
        return std::make_shared<const TextAsset>(
            name, R"(<svg width="2000" height="2000"><circle cx="1000" cy="1000" r="300"/></svg>)");
    };
    Painter other{Renderer, draw};
    const auto show = [&](bingo::Picture& picture, int frames) {
        for (; frames > 0; --frames) {
            other.Begin();
            other.Draw(picture, {}, {-1000, -1000, 2000, 2000}, {}, {});
        }
        return Renderer.Picture();
    };
    other.Sketch("map");
    const PicturePtr map = other.GetSprite("map");
    const Pixels sharp = show(*map, 2);
    SvgPicture news(draw("news"));
    show(news, 70);
    EXPECT_TRUE(show(*map, 1) == sharp) << "there is space for two";

    for (const char* const name : {"wheel", "store", "team", "calendar"})
        show(*other.GetSprite(name), 20);
    EXPECT_FALSE(show(*map, 1) == sharp) << "there is no space for six";
    EXPECT_TRUE(show(*map, 1) == sharp);
}

// Small sprites share a sheet. Where one is turned, its neighbours there must not show at its edges.
TEST_F(PainterTest, TurnedSpritesHaveCleanEdges) {
    Painter other{Renderer, [](const std::string& colour) {
                      const std::string svg =
                          R"(<svg width="40" height="40"><rect width="40" height="40" fill=")" + colour;
                      return std::make_shared<const TextAsset>("square.svg", svg + R"("/></svg>)");
                  }};
    other.Begin();
    other.Draw(*other.GetSprite("#F00"), {}, {-20, -20, 40, 40}, {}, {});
    other.Fill({}, {-700, -400, 1400, 800}, Colour::Rgb(0));
    other.Draw(*other.GetSprite("#0F0"), {0.6f, 0.8f, -0.8f, 0.6f, {}}, {-20, -20, 40, 40}, {}, {});
    EXPECT_NEAR(InkOf(&Colour::Green).Area, 400, 10);
    EXPECT_EQ(InkOf(&Colour::Red).Area, 0);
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

    plate.Find<Sprite>()->Size = {20, 300};  // narrower than a corner
    EXPECT_NE(At({10, -150}), Night);
    EXPECT_EQ(At({30, -150}), Night);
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
    EXPECT_EQ(At({-46, -46}), Night) << "its corners are round";
}

TEST_F(PainterTest, ClipsNestedPanels) {
    Build(R"(
<Object>
  <Panel ClipSize="200,200">
    <Panel Position="100,0" ClipSize="200,100"><Area Size="2000,2000"/></Panel>
    <Panel Position="300,0" ClipSize="200,100"><Area Size="2000,2000"/></Panel>
  </Panel>
  <Area Position="0,200" Size="20,20"/>
</Object>)");
    for (const Vector2 inside : {Vector2{50, 0}, Vector2{0, 200}})
        EXPECT_EQ(At(inside), Colour());
    for (const Vector2 outside : {Vector2{-10, 0}, Vector2{110, 0}, Vector2{50, 60}, Vector2{300, 0}})
        EXPECT_EQ(At(outside), Night);
}

TEST_F(PainterTest, ShowsMissingSpritesAndLogsThemOnce) {
    Build(R"(
<Object>
  <Sprite Image="unicorn"/>
  <Sprite Image="unicorn" Position="150,0" Pivot="Left"/>
</Object>)");
    EXPECT_EQ(At({0, 45}), Colour::Rgb(0xD0BDFB));
    const std::uint32_t* const name = Picture().At(295, 200);
    EXPECT_LT(std::count(name, name + 50, 0xFFD0BDFB), 40) << "The name is missing";
    EXPECT_TRUE(std::equal(name, name + 50, Picture().At(395, 200)));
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
    texture.Uv = {0, 0, 1, 1};
    for (const Vector2 scale : {Vector2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
        texture.Object().Scale = scale;
        EXPECT_EQ(At(scale * Vector2{25, -25}), Colour::Rgb(0x27AE55)) << scale.X << ' ' << scale.Y;
    }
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

    constexpr std::string_view WithoutSize =
        R"(<svg viewBox="0 0 40 20"><rect width="40" height="20"/></svg>)";
    EXPECT_EQ(PictureAsset("news.svg", WithoutSize).Picture->Size(), (Vector2{40, 20}));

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

    std::fill_n(green.Data.begin(), 40 * 20, 0xFFFFFFFF);  // its upper half
    path.Picture = std::make_shared<Image>(green);
    path.Tint = Colour::Rgb(0xFF0000);
    EXPECT_EQ(At({50, 0}), Colour::Rgb(0xFF0000)) << "The path begins at the lower end of its picture";
    EXPECT_EQ(At({-50, 0}), Colour::Rgb(0x270000));
}

}  // namespace bingo
