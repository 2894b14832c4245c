#include "ui/StandardPopups.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/InternetReachabilityTest.h"
#include "foundation/StackTrace.h"
#include "ui/BingoPopup.h"
#include "ui/FeedbackTools.h"

namespace bingo {

FIELDS(PopupError, BASE(Popup), LabelTitle, LabelDescription, LabelButton, LabelCode, CALL(OnButtonCallback))
FIELDS(PopupMessage, BASE(Popup), LabelTitle, LabelDescription, ButtonLabel, CALL(OnButtonCallback),
       CALL(OnButtonCancel))
FIELDS(PopupConfirm, BASE(Popup), LabelTitle, LabelDescription, Button1Label, Button2Label, ButtonClose,
       CALL(OnButtonCallback1), CALL(OnButtonCallback2), CALL(SelectCancel))
FIELDS(PopupWait, BASE(Popup), TitleField, BodyField, Ribbon)
FIELDS(PopupException, BASE(Popup), LabelStackTrace, Scroll, ButtonEmail, CALL(SelectEmail))
FIELDS(PopupReachability, BASE(Popup), Label)
FIELDS(PopupOpenButton, PoolKey)

namespace {

std::string Localize(const std::string& key) {
    return BingoService::Localization->Get(key);
}

}  // namespace

void AnsweringPopup::Ask(Callback show, std::vector<Callback> answers) {
    _callers.push_back({std::move(show), std::move(answers)});
    _callers.back().Show();
}

void AnsweringPopup::Answer(std::size_t index) {
    const bool hasCallback = !_callers.empty() && index < _callers.back().Answers.size();
    CloseAndRun(hasCallback ? _callers.back().Answers[index] : Callback());
}

void AnsweringPopup::ForgetAnswers() {
    if (!_callers.empty())
        _callers.back().Answers.clear();
}

void AnsweringPopup::OnReturn(UIScreen&) {
    if (!_callers.empty())
        _callers.back().Show();
}

void AnsweringPopup::OnPop() {
    if (!_callers.empty())
        _callers.pop_back();
}

void PopupError::Init(const std::string& titleKey, const std::string& messageKey, const std::string& code,
                      const std::string& buttonKey, std::function<void()> callback) {
    const auto show = [=, this] {
        LabelTitle->Caption = Localize(titleKey);
        LabelDescription->Caption = Localize(messageKey);
        LabelCode->Caption = code;
        LabelButton->Caption = Localize(buttonKey);
    };
    Ask(show, {std::move(callback)});
}

void PopupMessage::Init(const std::string& titleKey, const std::string& messageKey,
                        const std::string& buttonKey, std::function<void()> callbackButton,
                        std::function<void()> callbackCancel) {
    const auto show = [=, this] {
        LabelTitle->Caption = Localize(titleKey);
        LabelDescription->Caption = Localize(messageKey);
        ButtonLabel->Caption = Localize(buttonKey);
    };
    Ask(show, {std::move(callbackButton), std::move(callbackCancel)});
}

void PopupConfirm::Init(const std::string& titleKey, const std::string& messageKey,
                        const std::string& button1Key, const std::string& button2Key,
                        std::function<void()> callback1, std::function<void()> callback2,
                        std::function<void()> callbackCancel) {
    const auto show = [=, this, hasCross = bool(callbackCancel)] {
        LabelTitle->Caption = Localize(titleKey);
        LabelDescription->Caption = Localize(messageKey);
        Button1Label->Caption = Localize(button1Key);
        Button2Label->Caption = Localize(button2Key);
        ButtonClose->SetActive(hasCross);
    };
    Ask(show, {std::move(callback1), std::move(callback2), std::move(callbackCancel)});
}

void PopupWait::Init(const std::string& titleKey, const std::string& messageKey) {
    TitleField->Caption = Localize(titleKey);
    Ribbon->SetActive(!titleKey.empty());
    BodyField->Caption = Localize(messageKey);
    BodyField->Object().SetActive(!messageKey.empty());  // including the plate behind it
}

void PopupException::SetStackTrace(const std::exception& error) {
    SetStackTrace(error.what(), StackTraceOf(error));
}

void PopupException::SetStackTrace(const std::string& message, const std::string& stackTrace) {
    LabelStackTrace->Caption = message + "\n" + stackTrace;
}

void PopupException::SelectEmail() {
    ButtonEmail->IsClickable = FeedbackTools::ShowEmail(Localize("Feedback_Email_Address"),
                                                        "Exception Report", LabelStackTrace->Caption);
}

void PopupException::OnPush() {
    ButtonEmail->IsClickable = true;
    Scroll->ResetPosition();
}

PopupReachability& PopupReachability::Create(const std::string& messageKey, std::function<void()> callback,
                                             std::string ipAddress) {
    return BingoPopup::Show<PopupReachability>(
        [&](PopupReachability& popup) { popup.Init(messageKey, std::move(callback), std::move(ipAddress)); });
}

void PopupReachability::Init(const std::string& messageKey, std::function<void()> callback,
                             std::string ipAddress) {
    Label->Caption = Localize(messageKey);
    _callback = std::move(callback);
    _ipAddress = std::move(ipAddress);
}

void PopupReachability::OnPush() {
    const auto onResult = [this](bool isReachable) {
        if (isReachable)
            CloseAndRun(_callback);
    };
    InternetReachabilityTest::Test(Object(), onResult, _ipAddress);
}

// Cancels the check: a late result must not close the popup when it is shown again.
void PopupReachability::OnPop() {
    _callback = {};
    for (const InternetReachabilityTest* test : Object().FindAllBelow<InternetReachabilityTest>()) {
        test->Object().SetActive(false);
        test->Object().Destroy();
    }
}

void PopupOpenButton::OnClick() {
    BingoService::Screen->PushScreen(PoolKey);
}

}  // namespace bingo
