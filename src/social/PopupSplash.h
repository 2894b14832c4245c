#pragma once
#include "ui/Buttons.h"
#include "ui/PopupBlocker.h"
#include "ui/ServiceWidgets.h"

namespace bingo {

struct LoginResponse;

// What lies on the first picture until the player is logged in: a bar for the downloads, and either a spinner
// or the ways to log in. It is on no stack, so popups open over it.
class PopupSplash : public Component {
  public:
    Ref<SceneObject> ButtonLoginFacebook, ButtonLoginEmail, ButtonLoginGuest;
    Ref<LoadingSpinnerController> Spinner;
    Ref<UiLoadingProgressBar> LoadingProgressBar;

    // In place of the spinner. A child has only the guest's; the network's needs a wrapper.
    void ShowButtons(bool isShown);
    void ShowProgressBar(bool isShown) { LoadingProgressBar->Object().SetActive(isShown); }
    void HideSpinner() { Spinner->Show(false); }

    void SelectLoginGuest();  // to the stored account, where there is one
    void SelectLoginFacebook();
    void SelectLoginEmail();

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    void Follow(const std::shared_ptr<const CallStatus>& download);
    void SwitchToFacebookAccount();
    void HandleSwitchAnswer(const LoginResponse& response);
    void Fail(const std::string& messageKey);

    CallStatusProgressProvider _downloads;
    LaggingProgressProvider _lagging{_downloads};  // hides that more downloads are still to come
    SmoothedProgressProvider _progress{_lagging};  // never goes back when they do
    std::optional<InteractionBlock> _block;        // while he logs in by the network
};

}  // namespace bingo
