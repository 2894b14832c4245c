// Read this first: a popup from its template to its end.
#include "platform/scene/SceneTest.h"
#include "platform/scene/Tweens.h"

namespace bingo {

class QuitPopup : public Component {
  public:
    void OnYes() { Object().Owner().Quit(); }
    void OnNo() {
        StartTween<TweenAlpha>(Object(), 0.18f, 0).Then = [this] { Object().Destroy(); };
    }

    Ref<Label> Question;
};
FIELDS(QuitPopup, Question, CALL(OnYes), CALL(OnNo))

const char* const QuitPopupXml = R"(
<Panel Depth="10" With="QuitPopup TweenScale" From="0.8" Duration="0.35" Method="Overshoot">
  <Sprite Image="panel" Size="600,400"/>
  <Label Name="Question" Position="0,60" Size="500,200" FontSize="40" Tint="#3B1E5E"/>
  <Button Name="Yes" Position="-130,-110" Image="button-stop" Caption="Yes" Click="OnYes"/>
  <Button Name="No" Position="130,-110" Image="button-go" Caption="No" Click="OnNo"/>
</Panel>)";

using Example = SceneTest;

TEST_F(Example, PopupAsksAndCloses) {
    const Ref<QuitPopup> popup = Build(QuitPopupXml).Find<QuitPopup>();
    popup->Question->Caption = "Leave the garden?";
    PlayFor(0.5);

    EXPECT_TRUE(Tap(*popup->Object().FindChild("No")));
    PlayFor(0.3);
    EXPECT_FALSE(popup);
    EXPECT_FALSE(Stage.HasQuit());
}

}  // namespace bingo
