#include "ui/BingoPopup.h"

#include <gmock/gmock.h>

#include "app/ServiceLanguage.h"
#include "online/request/ApplicationCode.h"
#include "ui/FlowTools.h"
#include "ui/UiTest.h"

namespace bingo {

using testing::ElementsAre;
using testing::IsEmpty;

class BingoPopupTest : public UiTest {
  protected:
    BingoPopup::Callback Note(const std::string& answer) {
        return [this, answer] { Answers.push_back(answer); };
    }
    std::vector<std::string> Answers;
};

// A popup, a way to close it, and the callback expected to run.
struct ClosingCase {
    std::string Popup;
    std::string Button;  // or "back" for the back key
    std::string Answer;
};
void PrintTo(const ClosingCase& closing, std::ostream* out) {
    *out << closing.Popup << ", " << closing.Button;
}

class ClosingTest : public BingoPopupTest, public testing::WithParamInterface<ClosingCase> {
  protected:
    UIScreen& Show(const std::string& popup) {
        if (popup == "Error")
            return BingoPopup::ShowError("Warning_Unknown", "", "Btn_OK", "Warning_Title", Note("ok"));
        if (popup == "Message")
            return BingoPopup::ShowMessage("Warning_Unknown", "Btn_OK", "Confirm_Title", Note("ok"),
                                           Note("cancel"));
        if (popup == "Confirm")
            return BingoPopup::ShowConfirmation("Confirm_Title", "Popup_Quit_Confirmation_Text", "Btn_Yes",
                                                "Btn_No", Note("yes"), Note("no"), Note("cancel"));
        if (popup == "Exception")
            return BingoPopup::Show<PopupException>();
        return PopupReachability::Create("Warning_Network_Internet", Note("reached"), "nowhere");
    }
};

TEST_P(ClosingTest, RunsItsCallbackOnce) {
    UIScreen& popup = Show(GetParam().Popup);
    Settle();
    const auto close = [&] {
        if (GetParam().Button == "back")
            PressBack();
        else
            EXPECT_TRUE(TapOn(popup, GetParam().Button));
        Tap(Stage, {0, -185});  // a second tap before the popup is gone
    };
    close();
    Settle();
    const std::vector<std::string> once(GetParam().Answer.empty() ? 0 : 1, GetParam().Answer);
    EXPECT_EQ(Answers, once);
    EXPECT_EQ(Screens->ScreenCount(), 0);
    EXPECT_FALSE(BingoService::Popup->Blocker->IsBlocking());
}

INSTANTIATE_TEST_SUITE_P(
    All, ClosingTest,
    testing::Values(ClosingCase{"Error", "ButtonOk", "ok"}, ClosingCase{"Error", "back", "ok"},
                    ClosingCase{"Message", "ButtonOk", "ok"}, ClosingCase{"Message", "ButtonClose", "cancel"},
                    ClosingCase{"Message", "back", "cancel"}, ClosingCase{"Confirm", "Button1", "no"},
                    ClosingCase{"Confirm", "Button2", "yes"}, ClosingCase{"Confirm", "ButtonClose", "cancel"},
                    ClosingCase{"Confirm", "back", ""}, ClosingCase{"Exception", "ButtonClose", ""},
                    ClosingCase{"Exception", "back", ""}, ClosingCase{"Reachability", "ButtonClose", ""},
                    ClosingCase{"Reachability", "back", ""}));

TEST_F(BingoPopupTest, CallbackCanShowTheSamePopupAgain) {
    BingoPopup::ShowError("Warning_Unknown", "", "Btn_OK", "Warning_Title", [this] {
        BingoPopup::ShowError("Btn_Retry", "", "Btn_OK", "Btn_OK", Note("second"));
    });
    Settle();
    PopupError& popup = *Screens->GetScreen<PopupError>();
    TapOn(popup, "ButtonOk");
    Settle();
    EXPECT_EQ(popup.LabelDescription->Caption, "Retry");
    EXPECT_THAT(Answers, IsEmpty());
    TapOn(popup, "ButtonOk");
    EXPECT_THAT(Answers, ElementsAre("second"));
    EXPECT_EQ(Screens->ScreenCount(), 0);
}

TEST_F(BingoPopupTest, TwoErrorsAreShownOneAfterTheOther) {
    BingoPopup::ShowError("Warning_Unknown");
    const PopupError& popup = BingoPopup::ShowError("Warning_Net_Asset");
    for (int left = 2; left > 0; --left) {
        Settle();
        EXPECT_EQ(Screens->ScreenCount(), left);
        EXPECT_EQ(popup.Object().Alpha, 1);
        EXPECT_TRUE(TapOn(popup, "ButtonOk"));
    }
    Settle();
    EXPECT_FALSE(BingoService::Popup->Blocker->IsBlocking());
}

TEST_F(BingoPopupTest, FatalErrorQuitsEvenAfterBeingCovered) {
    const PopupError& popup = BingoPopup::ShowErrorQuit("Warning_Net_Asset", "7");
    BingoPopup::ShowException();
    Settle();
    EXPECT_TRUE(TapOn(popup, "ButtonOk"));
    Settle();
    EXPECT_TRUE(popup.IsPushed());
    EXPECT_EQ(popup.LabelCode->Caption + " " + popup.LabelButton->Caption, "7 Quit");
    EXPECT_TRUE(TapOn(popup, "ButtonOk"));
    EXPECT_TRUE(Stage.HasQuit());
}

TEST_F(BingoPopupTest, ClearScreensWaitsForEveryAnswer) {
    for (const std::string caller : {"first ", "second "}) {
        BingoPopup::ShowMessage("Btn_OK", "Btn_OK", "Btn_OK", {}, Note(caller + "message"));
        BingoPopup::Show<PopupException>();
        BingoPopup::ShowError("Btn_OK", "", "Btn_OK", "Btn_OK", Note(caller + "error"));
    }
    Stage.Routines.Enqueue([this]() -> Routine<> {
        co_await BingoFlowTools::ClearScreens();
        Answers.push_back("clear");
    });
    for (int i = 0; i < 4; ++i) {
        Settle();
        PressBack();
    }
    Settle();
    EXPECT_THAT(Answers,
                ElementsAre("second error", "second message", "first error", "first message", "clear"));
}

TEST_F(BingoPopupTest, FailingCallbackDoesNotBlockTheGame) {
    BingoPopup::ShowError("Btn_OK", "", "Btn_OK", "Btn_OK", [] { throw std::runtime_error("no server"); });
    Settle();
    TapOn(*Screens->GetTopScreen(), "ButtonOk");
    Settle();
    EXPECT_THAT(Logged.Texts, ElementsAre("no server"));
    EXPECT_FALSE(BingoService::Popup->Blocker->IsBlocking());
    EXPECT_FALSE(BingoService::Popup->InteractionBlocker->IsBlocking());
}

TEST_F(BingoPopupTest, MessageHasItsOwnTitleAndButton) {
    const PopupMessage& popup =
        BingoPopup::ShowMessage("Popup_Quit_Confirmation_Text", "Btn_Quit", "Try_Again");
    EXPECT_EQ(popup.LabelTitle->Caption, "Try Again");
    EXPECT_EQ(popup.LabelDescription->Caption, "Do you want to leave the game?");
    EXPECT_EQ(popup.ButtonLabel->Caption, "Quit");
}

TEST_F(BingoPopupTest, AnswersAreWhatTheButtonsSay) {
    for (const std::string answer : {"Yes", "No"}) {
        const PopupConfirm& popup = BingoPopup::ShowConfirmation("Confirm_Title", "Btn_OK", "Btn_Yes",
                                                                 "Btn_No", Note("Yes"), Note("No"));
        EXPECT_FALSE(popup.ButtonClose->IsSelfActive()) << "closing has no callback";
        Settle();
        Tap((popup.Button1Label->Caption == answer ? popup.Button1Label : popup.Button2Label)->Object());
    }
    EXPECT_THAT(Answers, ElementsAre("Yes", "No"));
}

TEST_F(BingoPopupTest, OnlyTheCallerClosesTheWaitingPopup) {
    const PopupWait& popup = BingoPopup::ShowWaiting();
    EXPECT_EQ(popup.TitleField->Caption, "One moment, please…");
    Settle();
    PressBack();
    EXPECT_TRUE(popup.IsOnTop());

    // It closes even if another popup covers it.
    BingoPopup::ShowError("Warning_Unknown");
    BingoPopup::CloseWaiting();
    EXPECT_EQ(Screens->ScreenCount(), 1);
    Screens->PopScreen();
    Settle();
    EXPECT_FALSE(popup.Object().IsActive());
    BingoPopup::CloseWaiting();

    // Two flows wait at once, and one of them fails before or after it has closed its popup.
    const BingoPopup::WaitingPopup waiting;
    for (const bool closes : {false, true}) {
        Stage.Routines.Enqueue([closes]() -> Routine<> {
            BingoPopup::WaitingPopup another;
            co_await NextStep();
            if (closes)
                another.Close();
            throw std::runtime_error("the request failed");
        });
        Stage.Step();
        EXPECT_EQ(Screens->ScreenCount(), 2);
        Stage.Step();
        EXPECT_EQ(Screens->ScreenCount(), 1);
        EXPECT_TRUE(popup.Object().IsActive());
    }
}

TEST_F(BingoPopupTest, BlockedScreenShowsSlowRequests) {
    const SceneObject& sign = *BingoService::Popup->InteractionBlocker->Object().FindDescendant("Sign");
    const InteractionBlock block;
    Calls->DownloadCount = 1;
    PlayFor(1);
    EXPECT_FALSE(sign.IsActive());
    PlayFor(1);
    EXPECT_TRUE(sign.IsActive());

    BingoPopup::ShowWaiting();  // this popup already says so
    Settle();
    EXPECT_FALSE(sign.IsActive());
    BingoPopup::CloseWaiting();
    Settle();
    EXPECT_TRUE(sign.IsActive());
}

TEST_F(BingoPopupTest, UnexpectedErrorsUnblockTheScreen) {
    const std::function<PopupError&()> errors[] = {
        []() -> PopupError& { return BingoPopup::ShowException(); },
        []() -> PopupError& { return BingoPopup::ShowErrorQuit("Warning_Net_Asset"); },
        []() -> PopupError& { return BingoPopup::ShowVersionUpdate("market%3A%2F%2Fdetails%3Fid%3Dbingo"); },
    };
    for (const auto& show : errors) {
        BingoService::Popup->InteractionBlocker->SetBlocking(true);  // left by a flow that has failed
        const PopupError& popup = show();
        Settle();
        EXPECT_TRUE(TapOn(popup, "ButtonOk"));
    }
    EXPECT_TRUE(Stage.HasQuit());
    EXPECT_THAT(Outside->Opened, ElementsAre("market://details?id=bingo"));
}

TEST_F(BingoPopupTest, BlocksFromBeforeAnErrorEndNoNewerOnes) {
    std::optional<InteractionBlock> old(std::in_place);
    BingoPopup::ShowException();
    Settle();
    const InteractionBlock block;
    old.reset();
    EXPECT_TRUE(BingoService::Popup->InteractionBlocker->IsBlocking());
}

TEST_F(BingoPopupTest, UpdateOpensOnlyStoresAndPages) {
    for (const char* const url : {"", "file:///etc/passwd", "mailto:a@b.example", "--help", "https://a%0Ab"})
        BingoPopup::ShowVersionUpdate(url).OnButtonCallback();
    EXPECT_THAT(Outside->Opened, IsEmpty());
    EXPECT_TRUE(Stage.HasQuit());
}

TEST_F(BingoPopupTest, ExplainsEveryApplicationCode) {
    const auto show = [this](int code) {
        BingoPopup::ShowErrorApplicationCode(ApplicationCode(code));
        Screens->PopScreen();
        const PopupError& popup = *Screens->GetScreen<PopupError>();
        return popup.LabelDescription->Caption + popup.LabelCode->Caption;
    };
    for (const auto& [device, locale] : ServiceLanguage::Languages) {
        SetLocale(locale);
        const std::string unknown = Localization->Get("Warning_Unknown");
        EXPECT_EQ(show(418), unknown + "418");
        for (const auto& [name, code] : TypeOf<ApplicationCode>().Names)
            if (code != 0 && code / 100 != 2)  // 2xx and 0 aren't failures
                EXPECT_EQ(show(code), Localization->Get("Warning_" + name)) << locale << " " << name;
    }
}

// An unread message lies below, out of reach until the flow has ended.
TEST_F(BingoPopupTest, FlowWaitsOnlyForItsOwnMessage) {
    PopupMessage& message = BingoPopup::ShowMessage("Warning_Unknown");
    Stage.Routines.Enqueue([]() -> Routine<> {
        const BingoPopup::WaitingPopup waiting;
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowMessage("Warning_Unknown"));
    });
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 3);
    TapOn(message, "ButtonOk");
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 1);
    EXPECT_TRUE(message.IsOnTop());
}

TEST_F(BingoPopupTest, ReachabilityClosesOnceTheAddressResponds) {
    // The result for an earlier popup is ignored.
    PopupReachability::Create("Warning_Network_Internet", Note("too late"), "127.0.0.1").Close();
    PopupReachability& popup =
        PopupReachability::Create("Warning_Network_Internet", Note("wrong"), "nowhere");
    PlayFor(4);
    EXPECT_TRUE(popup.IsPushed());
    popup.Close();

    PopupReachability::Create("Warning_Network_Internet", Note("reached"), "127.0.0.1");
    for (int i = 0; i < 100 && Answers.empty(); ++i)
        Stage.Step();
    EXPECT_THAT(Answers, ElementsAre("reached"));
    EXPECT_EQ(Screens->ScreenCount(), 0);
}

TEST_F(BingoPopupTest, MailsExceptionsToSupport) {
    PopupException& popup = BingoPopup::Show<PopupException>(
        [](PopupException& shown) { shown.SetStackTrace("No map", "#0 Map"); });
    EXPECT_EQ(popup.LabelStackTrace->Caption, "No map\n#0 Map");
    Settle();
    TapOn(popup, "ButtonEmail");
    EXPECT_THAT(
        Outside->Opened,
        ElementsAre("mailto:support@bingo.example?subject=Exception%20Report&body=No%20map%0A%230%20Map"));

    // A long stack trace can be scrolled to its end.
    popup.LabelStackTrace->Size.Y = 2000;
    popup.Scroll->MoveBy({0, 5000});
    PlayFor(2);
    EXPECT_NEAR(popup.Scroll->ContentBounds().Y, popup.Scroll->Bounds().Y, 1);

    Outside->HasMail = false;
    TapOn(popup, "ButtonEmail");
    EXPECT_FALSE(popup.ButtonEmail->IsClickable);
}

}  // namespace bingo
