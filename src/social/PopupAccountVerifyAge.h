#pragma once
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

// Asks for the year of birth on a keypad, or that of a keyboard, and stores it for the age check. Only an
// answer closes it.
class PopupAccountVerifyAge : public Popup {
  public:
    Ref<Label> LabelInput;  // says what to type, until he has begun
    List<Ref<Label>> Digits;
    List<Ref<SceneObject>> Lines;  // one below each digit
    Ref<SceneObject> Caret;        // lies on that of the next one

    void OnButtonInput();  // the key is named "Digit_7"
    void OnButtonClear();
    void OnButtonEnter();
    void OnBack() override {}  // else a child would pass for an adult

    void OnEnabled() override;

  protected:
    void OnPush() override { OnButtonClear(); }  // not on return: a refused year stays to be looked at

  private:
    void OnKey(const Key& key);
    void AddDigit(char digit);
    void ShowInput();

    std::string _input;
};

}  // namespace bingo
