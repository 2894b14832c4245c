#pragma once
#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

// The settings, the account and the ways out of the game. Most buttons close it first, so that what they open
// leads back to the map. A child sees nothing that asks who he is or lets him write to anybody.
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
    void SelectGameCenterLeaderboard();  // has no button while no device offers that network

    static void ShowUrl(const std::string& settingsKey);

  protected:
    void OnPush() override { RefreshButtonStatus(); }
    void OnReturn(UIScreen&) override { RefreshButtonStatus(); }

  private:
    static void AskToLeaveFor(const std::string& settingsKey);
};

}  // namespace bingo
