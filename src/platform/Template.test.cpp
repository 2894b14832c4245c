#include "platform/Template.h"

#include "platform/Controls.h"
#include "platform/SceneTest.h"

namespace bingo {

class Popup : public Component {
  public:
    void Close() { Object().Destroy(); }
    std::string Sound;
};
FIELDS(Popup, Sound, CALL(Close))

class RoomPopup : public Popup {
  public:
    Ref<Label> Title;
    Ref<SceneObject> Background;
    Ref<Label> Missing;
    List<Ref<Label>> Dots;
};
FIELDS(RoomPopup, BASE(Popup), Title, Background, Missing, Dots)

// Passes a drag on to the list above it.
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
    EXPECT_EQ(popup.Title->Caption, "Rooms");  // not that of the row
    EXPECT_EQ(popup.Background->Name, "Sky");
    EXPECT_FALSE(popup.Missing);
    ASSERT_EQ(popup.Dots.size(), 2u);
    EXPECT_EQ(popup.Dots[1]->Caption, "2");

    const SceneObject& row = *object.FindDescendant("Row");
    const RowForwarder& forwarder = *row.Find<RowForwarder>();
    EXPECT_EQ(&forwarder.Target->Object(), row.Parent());
    EXPECT_FALSE(forwarder.Dots);  // those of the popup are not meant
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(TemplateTest, ClickCallsTheTemplateAndThenTheCode) {
    const Ref<SceneObject> object = &Template("Rooms.xml", RoomPopupXml).Instantiate(Stage.Root);
    int clicks = 0;
    const auto count = [&] { ++clicks; };
    object->FindDescendant("Close")->Find<Button>()->Click.Add(&count);
    Tap(Stage, {0, 0});
    Stage.Step();
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(object);
}

TEST_F(TemplateTest, ObjectsAreClonedAfterTheirTemplateIsGone) {
    SceneObject& object = Template("Rooms.xml", RoomPopupXml).Instantiate(Stage.Root);
    SceneObject& row = *object.FindDescendant("Row");
    const SceneObject& copy = row.CloneInto(*row.Parent());
    EXPECT_EQ(copy.Name, "Row");
    EXPECT_EQ(copy.FindDescendant("Title")->Find<Label>()->Caption, "Row");
    EXPECT_EQ(copy.Find<RowForwarder>()->Target, row.Find<RowForwarder>()->Target);
    EXPECT_TRUE(Logged.Texts.empty());

    EXPECT_THROW(Stage.Root.AddChild("Code").CloneInto(Stage.Root), std::logic_error);
}

TEST_F(TemplateTest, MistakeNamesItsPlaceAndTheRestComesUp) {
    const std::pair<const char*, const char*> cases[] = {
        {"<Labl/>", "<Labl>: there is no component Labl"},
        {"<Label Siz=\"1,2\"/>", "<Label>: no component takes Siz=\"1,2\""},
        {"<Label FontSize=\"big\"/>", "<Label>: FontSize can't be \"big\", only a number"},
        {"<Label With=\"RowForwarder\" Target=\"Lst\"/>", "<Label>: Target can't be \"Lst\""},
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
