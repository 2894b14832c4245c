#pragma once
#include <filesystem>

#include "foundation/fields/Value.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// What the game provides to the stand-ins of outside services.
struct StandInHost {
    using Lookup = std::function<std::string(const std::string& key)>;
    static constexpr auto RecordName = "analytics.jsonl";
    static constexpr std::uintmax_t RecordBytesMax = 1'000'000;

    Scene& Stage;
    std::filesystem::path Folder;                                  // of the player's data
    Lookup Setting = [](const std::string&) { return ""; };        // empty if not set
    Lookup Localize = [](const std::string& key) { return key; };  // in the player's language

    // Calls a stand-in's callback later, never within this call. Exceptions are logged.
    void Later(std::function<void()> callback, double seconds = 0) const;

    // Appends a line to the file RecordName, for developers, in place of data sent to a service.
    void Record(const char* sdk, const char* call,
                std::initializer_list<std::pair<std::string, Value>> facts = {}) const;
};

// The plain dialog of the stand-ins. It lies over all popups and blockers, survives a change of scene, and
// takes all touches and the back key.
//
//     StandInDialog& dialog = StandInDialog::Show(scene, "Stand-in payment", "No money is taken.");
//     dialog.AddChoice("Pay", "Pay", onPaid);
//     dialog.SetCancel(onCancelled);
//
// The dialog closes before it calls one of the answers. Scripts find its buttons as "StandInDialog/Pay".
class StandInDialog : public Component {
  public:
    using Answer = std::function<void()>;

    static StandInDialog& Show(Scene& scene, const std::string& title, const std::string& text);
    void SetText(const std::string& text);
    void AddChoice(const std::string& name, const std::string& caption, Answer answer);  // three to a row
    void SetCancel(Answer answer);  // for the back key and the button "Cross", which is hidden without it
    void Close();                   // without an answer

    Ref<Area> Card;
    Ref<SceneObject> Head;
    Ref<Label> Title, Message;
    Ref<SceneObject> Cross, Choices, ChoiceModel;
    void OnCancel();
    void OnChoice();

    void OnEnabled() override;

  private:
    void OnKey(const Key& key);
    void CloseWith(Answer answer);

    std::vector<Answer> _answers;  // one per child of Choices
    Answer _cancel;
};

}  // namespace bingo
