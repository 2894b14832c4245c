#include "platform/sdk/StandIn.h"

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "platform/scene/Template.h"

namespace bingo {
namespace {

// The dialog's template. It isn't in content/ and has no picture: a stand-in must not look like the game.
constexpr auto DialogLook = R"(
<UiRoot Name="StandInDialog" Order="1000" With="StandInDialog">
  <Area Name="Shade" With="RectAnchors" Tint="#000000A0" IsTouchable="true"/>
  <Area Name="Card" Size="760,420" Tint="#F2F3F5"/>
  <Area Name="Head" Size="760,80" Tint="#3A4250">
    <Label Name="Title" Size="580,60" Font="Bold" FontSize="36" HasColourCodes="false"/>
    <Label Name="Message" Position="0,-140" Size="680,170" Font="Bold" FontSize="30" Tint="#20242C"
           HasColourCodes="false"/>
    <Button Name="Cross" Position="340,0" Size="80,80" Caption="×" FontSize="60" Sink="0" Click="OnCancel"
            Active="false"/>
    <Object Name="Choices" Position="0,-310"/>
  </Area>
  <Button Name="ChoiceModel" Size="220,72" Sink="2" Depth="1" FontSize="30" Click="OnChoice" Active="false">
    <Area Size="220,72" Tint="#3A4250"/>
  </Button>
</UiRoot>)";

constexpr int ChoicesPerRow = 3;
constexpr Vector2 ChoiceCell{240, 88};
constexpr float HeightOfOneRow = 420;
constexpr float HeadHeight = 80;

Routine<> WaitUntil(const Clock& clock, double realTime) {
    while (clock.RealTime() < realTime)
        co_await NextStep();
}

}  // namespace

void StandInHost::Later(std::function<void()> callback, double seconds) const {
    const Clock& clock = Stage.Time;
    Stage.Routines.Enqueue([&clock, due = clock.RealTime() + seconds] { return WaitUntil(clock, due); },
                           [callback = std::move(callback)] { Guard(callback); });
}

void StandInHost::Record(const char* sdk, const char* call,
                         std::initializer_list<std::pair<std::string, Value>> facts) const {
    Map<std::string, Value> line;
    line["time"] = DateToText(Stage.Time.UtcNow());
    line["sdk"] = sdk;
    line["call"] = call;
    for (const auto& [name, value] : facts)
        line[name] = value;

    const std::filesystem::path file = Folder / RecordName;
    try {
        if (exists(file) && file_size(file) >= RecordBytesMax)
            remove(file);
        AppendFile(file, ToJson(line) + '\n');
    } catch (const std::exception& error) {
        LogWarning(error.what());  // a full disk isn't the game's fault
    }
}

FIELDS(StandInDialog, Card, Head, Title, Message, Cross, Choices, ChoiceModel, CALL(OnCancel), CALL(OnChoice))

StandInDialog& StandInDialog::Show(Scene& scene, const std::string& title, const std::string& text) {
    scene.Touch.Cancel();  // otherwise a finger already down could go on dragging what lies below
    SceneObject& root = Template("StandInDialog", DialogLook).Instantiate(scene.Root);
    root.SurvivesSceneChange = true;
    auto& dialog = *root.Find<StandInDialog>();
    dialog.Head->Position.Y = (HeightOfOneRow - HeadHeight) / 2;
    dialog.Title->Caption = title;
    dialog.SetText(text);
    return dialog;
}

void StandInDialog::SetText(const std::string& text) {
    Message->Caption = text;
}

void StandInDialog::AddChoice(const std::string& name, const std::string& caption, Answer answer) {
    SceneObject& added = ChoiceModel->CloneInto(*Choices);
    added.Name = name;
    added.Find<Button>()->Caption = caption;
    added.SetActive(true);
    _answers.push_back(std::move(answer));

    const int count = int(_answers.size());
    for (int i = 0; i < count; ++i) {
        const int row = i / ChoicesPerRow;
        const int countInRow = std::min(ChoicesPerRow, count - row * ChoicesPerRow);
        const float column = float(i % ChoicesPerRow) - float(countInRow - 1) / 2;
        Choices->Children()[i]->Position = {column * ChoiceCell.X, float(-row) * ChoiceCell.Y};
    }
    const int moreRows = (count - 1) / ChoicesPerRow;
    Card->Size.Y = HeightOfOneRow + float(moreRows) * ChoiceCell.Y;
    Head->Position.Y = (Card->Size.Y - HeadHeight) / 2;
}

void StandInDialog::SetCancel(Answer answer) {
    _cancel = std::move(answer);
    Cross->SetActive(bool(_cancel));
}

void StandInDialog::Close() {
    Object().SetActive(false);
    Object().Destroy();
}

void StandInDialog::CloseWith(Answer answer) {
    Close();
    if (answer)
        Guard(answer);
}

void StandInDialog::OnCancel() {
    if (_cancel && IsRunning())
        CloseWith(_cancel);
}

void StandInDialog::OnChoice() {
    for (std::size_t i = 0; i < _answers.size(); ++i)
        if (IsRunning() && Choices->Children()[i].get() == &Button::Clicked()->Object())
            CloseWith(_answers[i]);
}

void StandInDialog::OnEnabled() {
    ListenTo(Object().Owner().Keys.Pressed, {this, &StandInDialog::OnKey});
}

void StandInDialog::OnKey(const Key& key) {
    if (key != BackKey)
        return;
    Object().Owner().Keys.Swallow(key);
    OnCancel();
}

}  // namespace bingo
