#pragma once
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

// Asks for the year of birth, typed on its keypad or the keyboard, and stores it for the age check. The
// player can't close it without a valid answer.
class PopupAccountVerifyAge : public Popup {
  public:
    Ref<Label> LabelInput;  // shows a hint until the first digit is typed
    List<Ref<Label>> Digits;
    List<Ref<SceneObject>> Lines;  // one below each digit
    Ref<SceneObject> Caret;        // on the line of the next digit

    void OnButtonInput();  // reads the digit from the button's name: "Digit_7"
    void OnButtonClear();
    void OnButtonEnter();
    void OnBack() override {}  // can't be skipped, or a child would pass for an adult

    void OnEnabled() override;

  protected:
    void OnPush() override { OnButtonClear(); }  // not in OnReturn, so that a rejected year stays visible

  private:
    void OnKey(const Key& key);
    void AddDigit(char digit);
    void ShowInput();

    std::string _input;
};

}  // namespace bingo
