#pragma once
#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

// The settings, the account, and links out of the game. Some buttons close the popup first, so that what they
// open leads back to the map. Children see nothing that asks who they are or lets them write to anybody.
class PopupOptionsMap : public Popup {
  public:
    Ref<SceneObject> PanelHeaderAccount, ButtonAccountLogin, ButtonFacebookLink, ButtonFacebookUnlink;
    Ref<SceneObject> PanelHeaderHelp, ButtonHelp;
    Ref<SceneObject> PanelHeaderFeedback, ButtonRate, ButtonLike, ButtonFeedback;

    void RefreshButtonStatus();

    void SelectAccountLogin();
    void SelectConnectToFacebook();
    void SelectDisconnectFromFacebook();
    void OnRedeemClicked();
    void OnRestorePurchases();

    void SelectFaq() { AskToLeaveFor("Url_Faq"); }
    void SelectPrivacyPolicy() { AskToLeaveFor("Url_PrivacyPolicy"); }
    void SelectTermsOfService() { AskToLeaveFor("Url_TermsOfService"); }
    void SelectAppVersion();

    void RateThisApp();
    void SelectLike();
    void SendFeedback();
    void SelectCredits();

    void SelectLanguage();
    void QuitGame();
    void SelectGameCenterLeaderboard();  // has no button, since no device offers this social network

    static void ShowUrl(const std::string& settingsKey);

  protected:
    void OnPush() override { RefreshButtonStatus(); }
    void OnReturn(UIScreen&) override { RefreshButtonStatus(); }

  private:
    static void AskToLeaveFor(const std::string& settingsKey);
};

}  // namespace bingo
