#include "social/account/EmailPopups.h"

#include "app/BingoLocalization.h"
#include "foundation/text/StringTools.h"
#include "foundation/text/StringValidator.h"
#include "player/AwaitResponse.h"
#include "player/ClientManager.h"
#include "social/account/BingoSocialAccountLink.h"
#include "social/account/PopupAccountProfile.h"
#include "social/network/ServiceSocial.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

FIELDS(EmailForm, BASE(Popup), LabelEmail, LabelPassword, Heading, Line, CALL(SelectPassword))
FIELDS(PopupAccountCreate, BASE(EmailForm), CALL(SelectAccountCreate))
FIELDS(PopupAccountCreateOrLogin, BASE(EmailForm), CALL(SelectAccountCreate), CALL(SelectAccountLogin))
FIELDS(PopupAccountLogin, BASE(EmailForm), CALL(SelectAccountLogin), CALL(SelectPasswordInfo))
FIELDS(PopupAccountSaveProgress, BASE(Popup), CALL(SelectCreate))

void EmailForm::OnPush() {
    LabelEmail->SetValue("");
    LabelPassword->SetValue("");
}

bool EmailForm::CheckEmail() {
    LabelEmail->SetValue(ToLower(Trim(LabelEmail->GetValue())));
    if (IsValidEmail(LabelEmail->GetValue()))
        return true;
    BingoPopup::ShowError("Warning_Account_InvalidEmail");
    return false;
}

bool EmailForm::CheckEmailAndPassword() {
    if (!CheckEmail())
        return false;
    if (IsValidPassword(LabelPassword->GetValue()))
        return true;
    BingoPopup::ShowError("Warning_Account_InvalidPassword");
    return false;
}

void EmailForm::ShowKeptAddress() {
    const Text& address = BingoService::ClientManager->LoginUserEmail();
    Heading->Show(address.empty() ? "Account_Safe_Heading" : "Account_Kept_Heading");
    Line->Show(address.empty() ? "Account_Safe_Line" : "");
    if (!address.empty())
        Line->Object().Find<Label>()->Caption = address;
}

void EmailForm::LinkEmail(std::function<void()> showSuccess) {
    if (CheckEmailAndPassword())
        BingoFlowTools::StartRoutine(std::bind_front(AskAndLink, Ref(this), showSuccess));
}

Routine<> EmailForm::AskAndLink(Ref<EmailForm> form, std::function<void()> showSuccess) {
    std::optional<InteractionBlock> block(std::in_place);
    // The account may have been given an address on another device since this login.
    const auto now = co_await AwaitResponse(BingoService::ClientManager->AccountsClient.UpdateMe({}));
    block.reset();
    if (!now) {
        BingoPopup::ShowError("Warning_Network_Server");
        co_return;
    }
    const Text old = BingoService::ClientManager->LoginUserEmail();
    if (old.empty())
        co_return form->SendLink(showSuccess);

    const std::string address = form->LabelEmail->GetValue();
    const std::string question = BingoService::Localization->Get(
        old == address ? "Confirm_Account_Password" : "Confirm_Account_Address",
        {{"[old]", old}, {"[new]", address}});
    BingoPopup::ShowConfirmation("Confirm_Title", question, "Btn_Yes", "Btn_No", [form] {
        form->SendLink([] { BingoPopup::ShowMessage("Success_Social_Link"); });
    });
}

void EmailForm::SendLink(std::function<void()> showSuccess) {
    const auto onLinked = [this, showSuccess] {
        BingoService::Screen->PopScreen(*this);
        showSuccess();
        BingoService::Social->RewardIncentivizedLink(ExternalIdentityProvider::Email);
    };
    BingoSocialAccountLink{WrapperType::QuillmereSocial, LabelEmail->GetValue(), LabelPassword->GetValue(),
                           onLinked}
        .Link();
}

void PopupAccountCreate::OnPush() {
    EmailForm::OnPush();
    ShowKeptAddress();
}

void PopupAccountCreateOrLogin::OnPush() {
    EmailForm::OnPush();
    ShowKeptAddress();
}

void PopupAccountCreate::SelectAccountCreate() {
    LinkEmail([] { BingoPopup::ShowMessage("Success_Social_Link"); });
}

void PopupAccountCreateOrLogin::SelectAccountCreate() {
    LinkEmail(BingoPopup::ShowProfileIfNameless);
}

void PopupAccountCreateOrLogin::SelectAccountLogin() {
    CloseAndRun([] { BingoPopup::Show<PopupAccountLogin>(); });
}

void PopupAccountLogin::OnPush() {
    EmailForm::OnPush();
    const bool hasGarden = BingoService::ClientManager->IsLoggedIn();
    Line->Show(hasGarden ? "Account_Login_Line" : "Account_Return_Line");
}

void PopupAccountLogin::SelectAccountLogin() {
    if (CheckEmailAndPassword())
        BingoSocialAccountLink{WrapperType::QuillmereSocial, LabelEmail->GetValue(),
                               LabelPassword->GetValue()}
            .SwitchAccount();
}

void PopupAccountLogin::SelectPasswordInfo() {
    if (CheckEmail())
        BingoPopup::ShowConfirmation("Confirm_Title", "Account_ResetPassword_Description", "Btn_Yes",
                                     "Btn_No", [this] { ResetPassword(); });
}

void PopupAccountLogin::ResetPassword() {
    _block.emplace();
    BingoService::ClientManager->AccountsClient.ResetPassword(LabelEmail->GetValue())
        .WithSuccessHandler([this](NoResponse) {
            _block.reset();
            Close();
            BingoPopup::ShowMessage("Account_ResetPassword_Success");
        })
        .WithFailureHandler([this](const RequestInfo& failure) {
            _block.reset();
            // A gateway may refuse with JSON of its own, which would be shown as it is.
            const bool isText = !failure.Description.empty() && !failure.Description.starts_with('{');
            BingoPopup::ShowError(isText ? failure.Description : "Warning_Network_Server");
            return false;
        })
        .Execute();
}

void PopupAccountSaveProgress::SelectCreate() {
    CloseAndRun([] { BingoPopup::Show<PopupAccountCreate>(); });
}

}  // namespace bingo
