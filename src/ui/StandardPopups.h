#pragma once
#include "platform/widgets/Controls.h"
#include "platform/widgets/Scrolling.h"
#include "ui/UIScreen.h"

namespace bingo {

// The popups that the whole game uses; BingoPopup shows them. Their texts are keys of the localization.
// Whatever button is pressed, the popup closes first, and what its caller gave for that button runs once.

// Something went wrong.
class PopupError : public Popup {
  public:
    Ref<Label> LabelTitle, LabelDescription, LabelButton;
    Ref<Label> LabelCode;  // for those who ask the player what he saw

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& code,
              const std::string& buttonKey, std::function<void()> callback);
    void OnButtonCallback();
    void OnBack() override { OnButtonCallback(); }

  protected:
    void OnPop() override { _callback = {}; }

  private:
    std::function<void()> _callback;
};

// News with one button, and a cross that may mean something else.
class PopupMessage : public Popup {
  public:
    Ref<Label> LabelTitle, LabelDescription, ButtonLabel;

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& buttonKey,
              std::function<void()> callbackButton, std::function<void()> callbackCancel);
    void OnButtonCallback();
    void OnButtonCancel();
    void OnBack() override { OnButtonCancel(); }

  protected:
    void OnPop() override { _callbackButton = _callbackCancel = {}; }

  private:
    std::function<void()> _callbackButton, _callbackCancel;
};

// A question with two answers. The back key is none of them.
class PopupConfirm : public Popup {
  public:
    Ref<Label> LabelTitle, LabelDescription, Button1Label, Button2Label;
    Ref<SceneObject> ButtonClose;  // only if there is something to do when it is pressed

    void Init(const std::string& titleKey, const std::string& messageKey, const std::string& button1Key,
              const std::string& button2Key, std::function<void()> callback1, std::function<void()> callback2,
              std::function<void()> callbackCancel);
    void OnButtonCallback1();
    void OnButtonCallback2();
    void SelectCancel();
    void Reset() { _callback1 = _callback2 = _callbackCancel = {}; }  // no answer is heard any more

  protected:
    void OnPop() override { Reset(); }

  private:
    std::function<void()> _callback1, _callback2, _callbackCancel;
};

// The game is busy. Only whoever shows it can close it.
class PopupWait : public Popup {
  public:
    Ref<Label> TitleField, BodyField;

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

// On a button: opens the screen of that pool.
class PopupOpenButton : public Component {
  public:
    std::string PoolKey;
    void OnClick() override;
};

}  // namespace bingo
