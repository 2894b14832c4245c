#include "platform/widgets/Widgets.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

using WidgetsTest = SceneTest;

TEST_F(WidgetsTest, SortByRootPanelDepthAndSceneOrder) {
    Build(R"(
<Object>
  <UiRoot Order="1"><Sprite Image="hud"/></UiRoot>
  <UiRoot>
    <Panel Depth="5"><Sprite Image="popup"/></Panel>
    <Sprite Image="second" Depth="2"/>
    <Sprite Image="first"/>
    <Sprite Image="third" Depth="2"/>
    <Panel Depth="-1"><Sprite Image="ground" Depth="9"/></Panel>
    <Sprite Image="hidden" Active="false"/>
  </UiRoot>
</Object>)");
    EXPECT_EQ(DrawAll(), R"(
ground 0,0 100x100
first 0,0 100x100
second 0,0 100x100
third 0,0 100x100
popup 0,0 100x100
hud 0,0 100x100)");
}

TEST_F(WidgetsTest, MoveTurnAndFadeWithTheirParents) {
    Build(R"(
<Object Position="100,50" Scale="2" Alpha="0.5">
  <Sprite Image="a" Position="10,0" Rotation="90" Size="60,20" Tint="#FF0000">
    <Sprite Image="b" Position="30,0" Size="10"/>
  </Sprite>
</Object>)");
    EXPECT_EQ(DrawAll(), R"(
a 120,50 40x120 #FF000080
b 120,110 20x20 #FFFFFF80)");
}

TEST_F(WidgetsTest, RootScalesTheScreenToItsDesignHeight) {
    SceneObject& root =
        Build("<UiRoot DesignHeight=\"400\"><Sprite Image=\"a\" Position=\"50,0\"/></UiRoot>");
    EXPECT_EQ(root.Find<UiRoot>()->Size(), (Vector2{640, 400}));
    EXPECT_EQ(DrawAll(), "\na 100,0 200x200");
}

TEST_F(WidgetsTest, SpritesAreFilledSlicedAndKeepProportions) {
    Screen.PictureSizes["bar"] = {200, 50};
    const std::pair<const char*, const char*> cases[] = {
        {R"(Size="0,100")", "bar 0,0 400x100"},
        {R"(Size="100,100" KeepsProportions="true")", "bar 0,0 100x25"},
        {R"(Size="300,100" Border="20")", "bar 0,0 300x100 border 20"},
        {R"(FillAmount="0.25")", "bar -75,0 50x50 part 0,0 0.25x1"},
        {R"(FillAmount="0.25" FillFrom="Right")", "bar 75,0 50x50 part 0.75,0 0.25x1"},
        {R"(FillAmount="0.5" FillFrom="Bottom")", "bar 0,-13 200x25 part 0,0 1x0.5"},
        {R"(FillAmount="0.5" FillFrom="Top")", "bar 0,13 200x25 part 0,0.5 1x0.5"},
        {R"(FillAmount="0")", ""},
        {R"(Pivot="BottomLeft")", "bar 100,25 200x50"},
        {R"(Shade="Grey")", "bar grey 0,0 200x50"},
    };
    for (const auto& [attributes, drawn] : cases) {
        SceneObject& sprite = Build(std::string("<Sprite Image=\"bar\" ") + attributes + "/>");
        EXPECT_EQ(DrawAll(), *drawn ? std::string("\n") + drawn : "") << attributes;
        sprite.Destroy();
        Stage.Step();
    }
}

TEST_F(WidgetsTest, PanelClipsOnlyItsOwnWidgets) {
    Build(R"(
<Object>
  <Panel ClipSize="300,200" ClipOffset="0,-20">
    <Sprite Image="row"/>
    <Panel ClipSize="50" Depth="1"><Sprite Image="inner"/></Panel>
  </Panel>
  <Sprite Image="free"/>
</Object>)");
    EXPECT_EQ(DrawAll(), R"(
clip 0,-20 300x200
row 0,0 100x100
end
free 0,0 100x100
clip 0,-20 300x200
clip 0,0 50x50
inner 0,0 100x100
end
end)");
}

TEST_F(WidgetsTest, LabelWrapsShrinksAndRecoloursCheaply) {
    SceneObject& object = Build(R"(<Label Caption="0123456789" FontSize="20" Tint="#3B1E5E"/>)");
    Label& label = *object.Find<Label>();
    EXPECT_EQ(DrawAll(), "\n\"0123456789\" 0,0 100x20 #3B1E5EFF");

    label.Tint = {255, 0, 0, 128};
    EXPECT_EQ(DrawAll(), "\n\"0123456789\" 0,0 100x20 #FF000080");
    label.Tint.Alpha = 255;
    object.Alpha = 0.5f;
    DrawAll();
    EXPECT_EQ(Screen.TextsMade, 1);

    label.Size = {50, 0};
    EXPECT_EQ(label.TextSize(), (Vector2{50, 40}));
    label.Size = {50, 20};  // two lines must fit the height of one
    EXPECT_LE(label.TextSize().Y, 20);

    label.Caption = "Wilhelmina";
    EXPECT_LT(label.TextSize().Y, 15);
    label.MinFontSize = 15;
    EXPECT_EQ(DrawAll(), "\n\"Wil...\" 0,0 45x15 #FF000080");
    label.Caption = std::string(20'000, 'W');  // mustn't take seconds
    Screen.TextsMade = 0;
    EXPECT_EQ(DrawAll(), "\n\"WWW...\" 0,0 45x15 #FF000080");
    EXPECT_LT(Screen.TextsMade, 30);
    label.Caption = "0123456789";

    label.Alignment = TextAlignment::Left;
    label.Size = {300, 100};
    EXPECT_EQ(DrawAll(), "\n\"0123456789\" -100,0 100x20 #FF000080");
    label.Caption.clear();
    EXPECT_EQ(DrawAll(), "");
}

TEST_F(WidgetsTest, StayWithinTheirPicture) {
    Build(R"(<Sprite Image="bar" FillAmount="1.5"/>)");
    Build(R"(<Texture Image="dots" Size="200,100" Uv="-0.25,3,2,1"/>)");
    Build(R"(<Texture Image="none" Size="200,100" Uv="0,0,0,0"/>)");
    Build("<Mesh/>").Find<Mesh>()->Triangles = {0, 1, 2};
    EXPECT_EQ(DrawAll(), R"(
bar 0,0 100x100
dots -88,0 25x100 part 0.75,0 0.25x1
dots -25,0 100x100
dots 63,0 75x100 part 0,0 0.75x1)");
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{"Mesh has no vertex 0"});
}

TEST_F(WidgetsTest, TexturesKeepAPictureSetWhileHidden) {
    SceneObject& face = Build(R"(<Texture Image="anonymous" Active="false"/>)");
    face.Find<Texture>()->Picture = Stage.Screen->GetSprite("fox");
    face.SetActive(true);
    EXPECT_EQ(DrawAll(), "\nfox 0,0 100x100");
}

}  // namespace bingo
