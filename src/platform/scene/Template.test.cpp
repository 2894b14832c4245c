#include "platform/scene/Template.h"

#include "platform/scene/SceneTest.h"
#include "platform/scene/Tweens.h"
#include "platform/widgets/Controls.h"

namespace bingo {

class Popup : public Component {
  public:
    void Close() { Object().Destroy(); }
    void Mute() { Sound.clear(); }
    std::string Sound;
};
FIELDS(Popup, Sound, CALL(Close), CALL(Mute))

class RoomPopup : public Popup {
  public:
    Ref<Label> Title;
    Ref<SceneObject> Background;
    Ref<Label> Missing;
    List<Ref<Label>> Dots;
};
FIELDS(RoomPopup, BASE(Popup), Title, Background, Missing, Dots)

// Refers to the list around it.
class RowForwarder : public Component {
  public:
    Ref<Panel> Target;
    Ref<SceneObject> Dots;
};
FIELDS(RowForwarder, Target, Dots)

const char* const RoomPopupXml = R"(
<Panel With="RoomPopup" Sound="open" Background="Sky">
  <Label Name="Title" Caption="Rooms"/>
  <Object Name="Dots"><Label Caption="1"/><Sprite/><Label Caption="2"/></Object>
  <Panel Name="List">
    <Sprite Name="Row" With="RowForwarder" Target="List"><Label Name="Title" Caption="Row"/></Sprite>
  </Panel>
  <Button Name="Close" Size="50,50" Click="Close"/>
  <Sprite Name="Sky" Active="false"/>
</Panel>)";

using TemplateTest = SceneTest;

TEST_F(TemplateTest, BindsReferencesByName) {
    SceneObject& object = Template("Rooms.xml", RoomPopupXml).Instantiate(Stage.Root);
    const RoomPopup& popup = *object.Find<RoomPopup>();
    EXPECT_EQ(popup.Sound, "open");
    EXPECT_EQ(popup.Title->Caption, "Rooms");  // not the Title of the row
    EXPECT_EQ(popup.Background->Name, "Sky");
    EXPECT_FALSE(popup.Missing);
    ASSERT_EQ(popup.Dots.size(), 2u);
    EXPECT_EQ(popup.Dots[1]->Caption, "2");

    const SceneObject& row = *object.FindDescendant("Row");
    const RowForwarder& forwarder = *row.Find<RowForwarder>();
    EXPECT_EQ(&forwarder.Target->Object(), row.Parent());
    EXPECT_FALSE(forwarder.Dots);  // the popup's Dots aren't below the row
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(TemplateTest, ClickReachesTemplateAndCode) {
    const Ref<SceneObject> object = &Template("Rooms.xml", RoomPopupXml).Instantiate(Stage.Root);
    int clicks = 0;
    const auto count = [&] { ++clicks; };
    object->FindDescendant("Close")->Find<Button>()->Click.Add(&count);
    Tap(Stage, {0, 0});
    Stage.Step();
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(object);
}

TEST_F(TemplateTest, ClonesObjectsWithoutTheirTemplate) {
    SceneObject& object = Template("Rooms.xml", RoomPopupXml).Instantiate(Stage.Root);
    SceneObject& row = *object.FindDescendant("Row");
    const SceneObject& copy = row.CloneInto(*row.Parent());
    EXPECT_EQ(copy.Name, "Row");
    EXPECT_EQ(copy.FindDescendant("Title")->Find<Label>()->Caption, "Row");
    EXPECT_EQ(copy.Find<RowForwarder>()->Target, row.Find<RowForwarder>()->Target);
    EXPECT_FALSE(object.FindChild("Sky")->CloneInto(object).IsActive());
    EXPECT_TRUE(Logged.Texts.empty());

    EXPECT_THROW(Stage.Root.AddChild("Code").CloneInto(Stage.Root), std::logic_error);
}

// A tab and what it shows.
struct TabGroup {
    std::string Name;
    Ref<SceneObject> Content;
    List<std::int32_t> Prices;
};
FIELDS(TabGroup, Name, Content, Prices)

class TabSet : public Component {
  public:
    List<TabGroup> Tabs;
};
FIELDS(TabSet, Tabs)

TEST_F(TemplateTest, ElementsFillListFields) {
    const SceneObject& object = Build(R"(
<Object With="TabSet">
  <Tab Name="Treats" Content="TreatPage" Prices="5, 10, 50"/>
  <Tab Name="Diamonds"><Object Name="Stray"/></Tab>
  <Object Name="TreatPage"/>
  <Object Name="Content"/>
</Object>)");
    const List<TabGroup>& tabs = object.Find<TabSet>()->Tabs;
    ASSERT_EQ(tabs.size(), 2u);
    EXPECT_EQ(tabs[0].Name, "Treats");
    EXPECT_EQ(tabs[0].Prices, (List<std::int32_t>{5, 10, 50}));
    EXPECT_EQ(tabs[0].Content->Name, "TreatPage");
    EXPECT_EQ(tabs[1].Content->Name, "Content");
}

class UseTest : public SceneTest {
  protected:
    UseTest() {
        Template::SetLibrary([this](const std::string& name) -> std::shared_ptr<const Template> {
            const auto file = _files.find(name);
            return file != _files.end() ? std::make_shared<Template>(name + ".xml", file->second) : nullptr;
        });
    }
    ~UseTest() override { Template::SetLibrary({}); }

    std::map<std::string, std::string> _files{
        {"Price", R"(<Sprite Image="plate" Size="120,50"><Label Name="Amount" Caption="0"/></Sprite>)"},
        {"Offer", R"(<Use Template="Price" Image="offer" Tint="#ff0000" Size="90,50"/>)"},
        {"Endless", "<Object>\n<Use Template=\"Endless\"/><Use Template=\"Endless\"/></Object>"}};
};

TEST_F(UseTest, InsertsATemplateWithChanges) {
    SceneObject& shop = Build(R"(
<Panel With="Popup">
  <Use Template="Offer" Name="First" Size="200,50" Amount.Caption="80" Tint.Alpha="128"
       With="TweenAlpha" TweenAlpha.Duration="3">
    <Button Name="Buy" Click="Close"/>
  </Use>
</Panel>)");
    const SceneObject& first = *shop.FindChild("First");
    EXPECT_EQ(first.Find<Sprite>()->Image, "offer");
    EXPECT_EQ(first.Find<Sprite>()->Size.X, 200);
    EXPECT_EQ(first.Find<Sprite>()->Tint, (Colour{255, 0, 0, 128}));
    EXPECT_EQ(first.FindChild("Amount")->Find<Label>()->Caption, "80");
    EXPECT_EQ(first.Find<Tween>()->Duration, 3);
    EXPECT_EQ(first.Children().back()->Name, "Buy");  // in front of the template's own children

    EXPECT_EQ(first.CloneInto(shop).FindChild("Amount")->Find<Label>()->Caption, "80");
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(UseTest, ChangedClicksReplaceTheOldOnes) {
    _files["Corner"] = R"(<Object><Button Name="Cross" Size="100" Click="Close"/></Object>)";
    const Ref<Popup> popup =
        Build(R"(<Panel With="Popup" Sound="open"><Use Template="Corner" Cross.Click="Mute"/></Panel>)")
            .Find<Popup>();
    Tap(Stage, {0, 0});
    Stage.Step();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->Sound, "");
}

TEST_F(TemplateTest, AttributesReachReferencedObjects) {
    const SceneObject& room = Build(R"(
<Object With="RoomPopup" Title.Caption="Attic"><Label Name="Title"/></Object>)");
    EXPECT_EQ(room.Find<RoomPopup>()->Title->Caption, "Attic");
}

TEST_F(UseTest, ReportsMistakesWithTheirOwnFile) {
    _files["Price"] = R"(<Sprite Imag="plate" With="RowForwarder" Target="Lst"/>)";
    Build(
        "<Object>\n<Use Template=\"Price\" Size=\"big\" With=\"Pric\"/>\n<Use Template=\"Prize\"/></Object>");
    EXPECT_EQ(Logged.Texts, (std::vector<std::string>{
                                "Test.xml, line 2, <Use>: there is no component Pric",
                                "Price.xml, line 1, <Sprite>: no component takes Imag=\"plate\"",
                                "Test.xml, line 2, <Use>: Size can't be \"big\"",
                                "Test.xml, line 3, <Use>: there is no template Prize",
                                "Price.xml, line 1, <Sprite>: Target can't be \"Lst\"",
                            }));

    Logged.Texts.clear();
    Build(R"(<Use Template="Endless"/>)");
    EXPECT_EQ(Logged.Texts,
              std::vector<std::string>{"Endless.xml, line 2, <Use>: a template can't use itself: Endless"});
}

TEST_F(UseTest, LeavesOutOnlyTemplatesThatUseThemselves) {
    _files["Loop"] = R"(<Object><Use Template="Price"><Use Template="Loop"/></Use></Object>)";
    for (const std::string first :
         {R"(<Use Template="Loop"/>)", R"(<Use Template="Price"><Use Template="Loop"/></Use>)"}) {
        Logged.Texts.clear();
        const SceneObject* const last =
            Build("<Object>" + first + R"(<Use Template="Price" Name="Last"/></Object>)").FindChild("Last");
        EXPECT_TRUE(last && last->FindChild("Amount")) << first;
        EXPECT_EQ(Logged.Texts,
                  std::vector<std::string>{"Loop.xml, line 1, <Use>: a template can't use itself: Loop"});
    }
}

TEST_F(TemplateTest, LimitsTheDepth) {
    std::string opening, closing;
    for (int i = 0; i < 20'000; ++i) {
        opening += "<Widget>";
        closing += "</Widget>";
    }
    EXPECT_EQ(Build(opening + closing).FindAllBelow<Widget>().size(), 100u);
    EXPECT_EQ(Logged.Texts, std::vector<std::string>{
                                "Test.xml, line 1, <Widget>: objects more than 100 deep are left out"});
}

TEST_F(UseTest, LimitsTheNumberOfObjects) {
    _files["Level8"] = "<Widget/>";
    for (int level = 0; level < 8; ++level) {
        std::string uses;
        for (int i = 0; i < 10; ++i)
            uses += "<Use Template=\"Level" + std::to_string(level + 1) + "\"/>";
        _files["Level" + std::to_string(level)] = "<Widget>" + uses + "</Widget>";
    }
    EXPECT_EQ(Build(R"(<Use Template="Level0"/>)").FindAllBelow<Widget>().size(), 10'000u);
    ASSERT_EQ(Logged.Texts.size(), 1u);
    EXPECT_TRUE(Logged.Texts[0].ends_with("more than 10000 objects: the rest is left out"));
}

TEST_F(TemplateTest, ReportsMistakesAndBuildsTheRest) {
    const std::pair<const char*, const char*> cases[] = {
        {"<Labl/>", "<Labl>: there is no component Labl"},
        {"<Label Siz=\"1,2\"/>", "<Label>: no component takes Siz=\"1,2\""},
        {"<Label FontSize=\"big\"/>", "<Label>: FontSize can't be \"big\", only a number"},
        {"<Label Alignment=\"Middle\"/>", "<Label>: Alignment can't be \"Middle\", only Left Centre Right"},
        {"<Label Active=\"no\"/>", "<Label>: Active can't be \"no\", only true or false"},
        {"<Label Title.Alpha=\"1\"/>", "<Label>: no component takes Title.Alpha=\"1\""},
        {"<Label With=\"RowForwarder\" Target=\"Lst\"/>", "<Label>: Target can't be \"Lst\""},
        {"<Label Caption=\"a\" Caption=\"b\"/>", "<Label>: duplicate Caption; Caption=\"b\" is ignored"},
        {"<Use/>", "<Use>: the attribute Template is missing"},
        {"<Button Click=\"OnClsoe\"/>", "<Button>: Click can't be \"OnClsoe\""},
    };
    for (const auto& [element, message] : cases) {
        Logged.Texts.clear();
        const std::string xml = std::string("<Panel>\n") + element + "\n<Label Name=\"Rest\"/></Panel>";
        const SceneObject& object = Template("Rooms.xml", xml).Instantiate(Stage.Root);
        EXPECT_EQ(Logged.Texts, std::vector<std::string>{std::string("Rooms.xml, line 2, ") + message});
        EXPECT_TRUE(object.FindDescendant("Rest")->Find<Label>());
    }

    try {
        Template("Rooms.xml", "<Panel>\n<Label\n</Panel>");
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "Rooms.xml, line 3: Error parsing start element tag");
    }
}

}  // namespace bingo
