#pragma once
#include "ui/Buttons.h"
#include "ui/PopupBlocker.h"
#include "ui/ServiceWidgets.h"

namespace bingo {

struct LoginResponse;

// The controls on the splash screen: a progress bar for downloads, and either a spinner or the login buttons.
// It isn't on the screen stack; popups open above it.
class PopupSplash : public Component {
  public:
    Ref<SceneObject> ButtonLoginFacebook, ButtonLoginEmail, ButtonLoginGuest;
    Ref<LoadingSpinnerController> Spinner;
    Ref<UiLoadingProgressBar> LoadingProgressBar;

    // Shows the login buttons or the spinner. A child only gets the button for guests. The one for the social
    // network also needs a registered wrapper.
    void ShowButtons(bool isShown);
    void ShowProgressBar(bool isShown) { LoadingProgressBar->Object().SetActive(isShown); }
    void HideSpinner() { Spinner->Show(false); }

    void SelectLoginGuest();  // logs in to the stored account, if there is one
    void SelectLoginFacebook();
    void SelectLoginEmail();

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    void Follow(const std::shared_ptr<const CallStatus>& download);
    void SwitchToFacebookAccount();
    void HandleSwitchResponse(const LoginResponse& response);
    void Fail(const std::string& messageKey);

    CallStatusProgressProvider _downloads;
    LaggingProgressProvider _lagging{_downloads};  // lags behind, since more downloads may follow
    SmoothedProgressProvider _progress{_lagging};  // never moves backwards when a download is added
    std::optional<InteractionBlock> _block;        // during a social login
};

}  // namespace bingo
