#pragma once
#include "platform/widgets/Controls.h"
#include "platform/widgets/Scrolling.h"
#include "ui/UIScreen.h"

namespace bingo {

// The popups that the whole game uses; BingoPopup shows them. Their texts are keys of the localization.
// Whatever button is pressed, the popup closes first, and what its caller gave for that button runs once.

// One that owes its callers an answer. When it is shown while it is open, the later caller is answered first,
// and then it says again what it said for the one before.
class AnsweringPopup : public Popup {
  protected:
    using Callback = std::function<void()>;

    void Ask(Callback show, std::vector<Callback> answers);  // in Init
    void Answer(std::size_t index);
    void ForgetAnswers();

    void OnReturn(UIScreen&) override;
    void OnPop() override;

  private:
    struct Caller {
        Callback Show;
        std::vector<Callback> Answers;
    };
    std::vector<Caller> _callers;  // one for each time that it lies on the stack
};

// Something went wrong.
class PopupError : public AnsweringPopup {
  public:
    Ref<Label> LabelTitle, LabelDescription, LabelButton;
    Ref<Label> LabelCode;  // for those who ask the player what he saw

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& code,
              const std::string& buttonKey, std::function<void()> callback);
    void OnButtonCallback() { Answer(0); }
    void OnBack() override { OnButtonCallback(); }
};

// News with one button, and a cross that may mean something else.
class PopupMessage : public AnsweringPopup {
  public:
    Ref<Label> LabelTitle, LabelDescription, ButtonLabel;

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& buttonKey,
              std::function<void()> callbackButton, std::function<void()> callbackCancel);
    void OnButtonCallback() { Answer(0); }
    void OnButtonCancel() { Answer(1); }
    void OnBack() override { OnButtonCancel(); }
};

// A question with two answers. The back key is none of them.
class PopupConfirm : public AnsweringPopup {
  public:
    Ref<Label> LabelTitle, LabelDescription, Button1Label, Button2Label;
    Ref<SceneObject> ButtonClose;  // only if there is something to do when it is pressed

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& button1Key,
              const std::string& button2Key, std::function<void()> callback1, std::function<void()> callback2,
              std::function<void()> callbackCancel);
    void OnButtonCallback1() { Answer(0); }
    void OnButtonCallback2() { Answer(1); }
    void SelectCancel() { Answer(2); }
    void Reset() { ForgetAnswers(); }  // no answer is heard any more
};

// The game is busy. Only whoever shows it can close it.
class PopupWait : public Popup {
  public:
    Ref<Label> TitleField, BodyField;
    Ref<SceneObject> Ribbon;  // of the title

    void Init(const std::string& titleKey, const std::string& messageKey);
    void OnBack() override {}
};

// What a developer wants to know of a failure.
class PopupException : public Popup {
  public:
    Ref<Label> LabelStackTrace;
    Ref<ScrollView> Scroll;  // in which that lies
    Ref<Button> ButtonEmail;

    void SetStackTrace(const std::exception& error);
    void SetStackTrace(const std::string& message, const std::string& stackTrace);
    void SelectEmail();  // sends it to the support

  protected:
    void OnPush() override;
};

// Waits until an address answers, and closes by itself.
class PopupReachability : public Popup {
  public:
    Ref<bingo::Label> Label;

    // Shows it. Without an address it asks the one that the game knows best.
    static PopupReachability& Create(const std::string& messageKey, std::function<void()> callback,
                                     std::string ipAddress = {});
    void Init(const std::string& messageKey, std::function<void()> callback, std::string ipAddress = {});

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    std::function<void()> _callback;
    std::string _ipAddress;
};

// On a button: opens the screen of that pool. This game's templates use BtnOpenPopup.
class PopupOpenButton : public Component {
  public:
    std::string PoolKey;
    void OnClick() override;
};

}  // namespace bingo
