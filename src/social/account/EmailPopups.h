#pragma once
#include "platform/widgets/Controls.h"
#include "ui/PopupBlocker.h"
#include "ui/ServiceWidgets.h"
#include "ui/UIScreen.h"

namespace bingo {

// A form for an e-mail address and a password, as in the template "Account/EmailForm". Invalid input is never
// sent, and closing clears the password.
class EmailForm : public Popup {
  public:
    Ref<TextInput> LabelEmail, LabelPassword;
    Ref<ZLocalize> Heading, Line;

    void SelectPassword() { LabelPassword->SetSelected(true); }  // on Enter in the first field

  protected:
    void OnPush() override;
    void OnPop() override { LabelPassword->SetValue(""); }

    // Both tidy up the address in its field, and show an error if something is invalid.
    bool CheckEmail();
    bool CheckEmailAndPassword();

    void ShowKeptAddress();  // if the account has one
    // Links the account with the address, and closes if that succeeds. Asks before replacing an earlier
    // address or password.
    void LinkEmail(std::function<void()> showSuccess);

  private:
    static Routine<> AskAndLink(Ref<EmailForm> form, std::function<void()> showSuccess);
    void SendLink(std::function<void()> showSuccess);
};

// Saves a player's progress under an address.
class PopupAccountCreate : public EmailForm {
  public:
    void SelectAccountCreate();

  protected:
    void OnPush() override;
};

// Saves a player's progress under an address, then asks for a name if there is none. Also leads to the login.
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
    void SelectPasswordInfo();  // for a forgotten password

  protected:
    void OnPush() override;

  private:
    void ResetPassword();

    std::optional<InteractionBlock> _block;
};

// Reminds a guest that the progress is tied to this device.
class PopupAccountSaveProgress : public Popup {
  public:
    void SelectCreate();
};

}  // namespace bingo
