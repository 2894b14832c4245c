// The first to read: a popup from its template to its end.
#include "platform/Controls.h"
#include "platform/SceneTest.h"
#include "platform/Template.h"

namespace bingo {

class MessagePopup : public Component {
  public:
    void OnOk() { Title->Caption = "Thank you"; }
    void OnCancel() { Object().Destroy(); }

    Ref<Label> Title;
    Ref<Label> Message;
};
FIELDS(MessagePopup, Title, Message, CALL(OnOk), CALL(OnCancel))

const char* const MessagePopupXml = R"(
<Panel With="MessagePopup" Depth="10">
  <Sprite Name="Background" Image="panel" Size="600,400"/>
  <Label Name="Title" Position="0,130" Caption="Confirm_Title" FontSize="40" Tint="#FFD34E"/>
  <Label Name="Message" Size="500,200"/>
  <Button Name="Ok" Position="-130,-130" Size="220,80" Image="green" Caption="Ok" Click="OnOk"/>
  <Button Name="Cancel" Position="130,-130" Size="220,80" Image="red" Caption="Cancel" Click="OnCancel"/>
</Panel>)";

using Example = SceneTest;

TEST_F(Example, PopupAnswersAndCloses) {
    const Template popupTemplate("Popup_Message.xml", MessagePopupXml);
    const Ref<MessagePopup> popup = popupTemplate.Instantiate(Stage.Root).Find<MessagePopup>();
    Stage.Step();

    Tap(Stage, {-130, -130});
    EXPECT_EQ(popup->Title->Caption, "Thank you");

    Tap(Stage, {130, -130});
    Stage.Step();
    EXPECT_FALSE(popup);
}

}  // namespace bingo
