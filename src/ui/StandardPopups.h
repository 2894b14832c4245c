#pragma once
#include "platform/widgets/Controls.h"
#include "platform/widgets/Scrolling.h"
#include "ui/UIScreen.h"

namespace bingo {

// Popups for the whole game, shown by BingoPopup. Only tools and tests show PopupException and
// PopupReachability.

// A popup that answers each of its callers: a button closes it, then runs its callback once. If shown while
// it is open, it answers the newest caller first, then shows the previous text again.
class AnsweringPopup : public Popup {
  protected:
    using Callback = std::function<void()>;

    void Ask(Callback show, std::vector<Callback> answers);  // call this in Init; show sets the texts
    void Answer(std::size_t index);
    void ForgetAnswers();

    void OnReturn(UIScreen&) override;
    void OnPop() override;

  private:
    struct Caller {
        Callback Show;
        std::vector<Callback> Answers;
    };
    std::vector<Caller> _callers;  // one for each time that this popup is on the stack
};

// An error message with one button.
class PopupError : public AnsweringPopup {
  public:
    Ref<Label> LabelTitle, LabelDescription, LabelButton;
    Ref<Label> LabelCode;  // for the player to quote to support

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& code,
              const std::string& buttonKey, std::function<void()> callback);
    void OnButtonCallback() { Answer(0); }
    void OnBack() override { OnButtonCallback(); }
};

// A message with one button, and a close button with a callback of its own.
class PopupMessage : public AnsweringPopup {
  public:
    Ref<Label> LabelTitle, LabelDescription, ButtonLabel;

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& buttonKey,
              std::function<void()> callbackButton, std::function<void()> callbackCancel);
    void OnButtonCallback() { Answer(0); }
    void OnButtonCancel() { Answer(1); }
    void OnBack() override { OnButtonCancel(); }
};

// A question with two answers. The back key closes it without an answer.
class PopupConfirm : public AnsweringPopup {
  public:
    Ref<Label> LabelTitle, LabelDescription, Button1Label, Button2Label;
    Ref<SceneObject> ButtonClose;  // hidden without callbackCancel

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& button1Key,
              const std::string& button2Key, std::function<void()> callback1, std::function<void()> callback2,
              std::function<void()> callbackCancel);
    void OnButtonCallback1() { Answer(0); }
    void OnButtonCallback2() { Answer(1); }
    void SelectCancel() { Answer(2); }
    void Reset() { ForgetAnswers(); }  // drops the callbacks of the question shown
};

// A notice that the game is busy. The player can't close it.
class PopupWait : public Popup {
  public:
    Ref<Label> TitleField, BodyField;
    Ref<SceneObject> Ribbon;  // behind the title

    void Init(const std::string& titleKey, const std::string& messageKey);
    void OnBack() override {}
};

// The details of an exception, for developers.
class PopupException : public Popup {
  public:
    Ref<Label> LabelStackTrace;
    Ref<ScrollView> Scroll;  // contains LabelStackTrace
    Ref<Button> ButtonEmail;

    void SetStackTrace(const std::exception& error);
    void SetStackTrace(const std::string& message, const std::string& stackTrace);
    void SelectEmail();  // mails the text to support

  protected:
    void OnPush() override;
};

// A message that closes by itself and runs its callback if an address responds. Checks only once.
class PopupReachability : public Popup {
  public:
    Ref<bingo::Label> Label;

    // Shows the popup. The default address is that of the services.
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

// Opens the screen of a pool when its button is clicked. This game's templates use BtnOpenPopup instead.
class PopupOpenButton : public Component {
  public:
    std::string PoolKey;
    void OnClick() override;
};

}  // namespace bingo
