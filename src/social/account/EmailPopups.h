#pragma once
#include "platform/widgets/Controls.h"
#include "ui/PopupBlocker.h"
#include "ui/ServiceWidgets.h"
#include "ui/UIScreen.h"

namespace bingo {

// An e-mail address and a password, as in the template "Account/EmailForm". What is invalid never leaves it,
// and it keeps no password once it is closed.
class EmailForm : public Popup {
  public:
    Ref<TextInput> LabelEmail, LabelPassword;
    Ref<ZLocalize> Heading, Line;

    void SelectPassword() { LabelPassword->SetSelected(true); }  // Enter in the first field

  protected:
    void OnPush() override;
    void OnPop() override { LabelPassword->SetValue(""); }

    // Both tidy the address in its field, and tell the player what is wrong.
    bool CheckEmail();
    bool CheckEmailAndPassword();

    void ShowKeptAddress();  // if his garden has one
    // Keeps his garden under the address, and closes unless that fails. He is asked before it takes the place
    // of another.
    void LinkEmail(std::function<void()> showSuccess);

  private:
    static Routine<> AskAndLink(Ref<EmailForm> form, std::function<void()> showSuccess);
    void SendLink(std::function<void()> showSuccess);
};

// Keeps his progress under an address.
class PopupAccountCreate : public EmailForm {
  public:
    void SelectAccountCreate();

  protected:
    void OnPush() override;
};

// The same, and it leads on to a name, or to the login.
class PopupAccountCreateOrLogin : public EmailForm {
  public:
    void SelectAccountCreate();
    void SelectAccountLogin();

  protected:
    void OnPush() override;
};

// Switches to the account of an address.
class PopupAccountLogin : public EmailForm {
  public:
    void SelectAccountLogin();
    void SelectPasswordInfo();  // he has forgotten it

  protected:
    void OnPush() override;

  private:
    void ResetPassword();

    std::optional<InteractionBlock> _block;
};

// Reminds a guest that his progress hangs on this device.
class PopupAccountSaveProgress : public Popup {
  public:
    void SelectCreate();
};

}  // namespace bingo
