#include "tools/tour/Inspection.h"

#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "platform/drawing/Window.h"
#include "ui/BingoPopup.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

class InspectionTest : public GameTest {
  protected:
    InspectionTest() { ShownOn = &_window.Screen(); }
    ~InspectionTest() override { Game.reset(); }  // must end before its window

  private:
    Window _window{"", {.IsHeadless = true}, ThisDevice};
};

TEST_F(InspectionTest, FindsExactlyThePlantedFaults) {
    const std::string go = R"(Image="button-go" Size="200,80")";
    const auto inList = [](const std::string& rows) {
        return R"(<Panel ClipSize="300,200" With="ScrollView">)" + rows + "</Panel>";
    };
    const struct {
        std::string Planted, Fault;
    } cases[] = {
        {R"(<Label Caption="Sound and safe"/>)", ""},
        {R"(<Label Caption="Btn_Nothing"/>)", "is a raw key"},
        {R"(<Label Caption="Only [count] left"/>)", "is a raw key"},
        {R"(<Label Caption="Room {0}"/>)", "is a raw key"},
        {R"(<Label Caption="You win a  today"/>)", "is a raw key"},
        {R"(<Sprite Image="nothing" Size="50,50"/>)", R"(no sprite "nothing")"},
        {R"(<Texture Image="nothing_either"/>)", R"(no sprite "nothing_either")"},
        {R"(<Object With="SoundWhileShown" SoundId="silence"/>)", R"(no sound "silence")"},
        {R"(<Label Caption="Small" FontSize="17"/>)", "as small as 17"},
        {R"(<Label Caption="Scaled" Scale="0.5"/>)", "as small as 12"},
        {R"(<Label Caption="This has to shrink a good deal" Size="200,24"/>)", "as small as"},
        {R"(<Sprite Name="Plate" Border="20" )" + go +
             R"(><Label Caption="Much too long for its plate"/></Sprite>)",
         "leaves Planted/Plate"},
        {R"(<Label Caption="At the edge" Position="630,0"/>)", "leaves the screen"},
        {R"(<Label Caption="One"/><Label Caption="Other" Position="10,0"/>)", R"(runs into "One")"},
        {"<Button " + go + "/>", ""},
        {R"(<Button Position="600,0" )" + go + "/>", "leaves the screen"},
        {"<Button " + go + R"(/><Widget Size="300,100" IsTouchable="true"/>)", "can't be reached"},
        {inList(R"(<Button Position="0,-900" Caption="Far" )" + go + "/>"), ""},
        {inList(R"(<Label Position="0,-900" Caption="Btn_Nothing"/>)"), "is a raw key"},
        {inList(R"(<Button Position="200,-900" )" + go + "/>"), "leaves its window"},
        {inList("<Button " + go + R"(/><Widget Size="300,100" IsTouchable="true"/>)"), "can't be reached"},
    };
    Start({.Progress = 1});
    BingoPopup::ShowConfirmation("Confirm_Title", "Popup_Quit_Confirmation_Text");
    ASSERT_TRUE(WaitFor<PopupConfirm>());
    Top<PopupConfirm>()->Object().FindDescendant("LabelDescription")->SetActive(false);

    Inspection inspection(*this);
    for (const auto& [planted, fault] : cases) {
        SCOPED_TRACE(planted);
        // In front of the popup but not part of it, like the guide.
        SceneObject& root =
            Template("planted", R"(<UiRoot Name="Planted" Order="1000">)" + planted + "</UiRoot>")
                .Instantiate(Game->Stage().Root);
        Step();
        if (fault.empty())
            EXPECT_THAT(inspection.FindFaults(false), testing::IsEmpty());
        else
            EXPECT_THAT(inspection.FindFaults(false), testing::ElementsAre(testing::HasSubstr(fault)));
        root.Destroy();
    }
}

}  // namespace
}  // namespace bingo
