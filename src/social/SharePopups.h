#pragma once
#include "foundation/Routine.h"
#include "platform/widgets/Widgets.h"
#include "player/LumoSocialWrapper.h"
#include "ui/UIScreen.h"

namespace bingo {

// Creates a post with a game link and a character's picture, for the player's own wall if no friend is given.
PostToWallData MakePost(const std::string& message, std::int64_t characterId, const Text& friendId = "");

// Asks the player to like the game's page, which is rewarded once.
class PopupSocialLike : public Popup {
  public:
    static bool IsRewarded();

    void Setup(const std::string& titleKey, const std::string& subtitleKey);
    void SelectLike();

    Ref<Label> LabelTitle, LabelSubtitle;
    Ref<SceneObject> PanelVfx;

  protected:
    void OnPush() override { PanelVfx->SetActive(false); }
    void OnReturn(UIScreen&) override { PanelVfx->SetActive(false); }

  private:
    static Routine<> Claim(Ref<PopupSocialLike> popup);
};

// Shows that a post is being sent until ShowSuccess, then closes by itself. Unused.
class PopupFacebookPost : public Popup {
  public:
    static PopupFacebookPost& Create();
    void ShowSuccess();
    void OnFixedStep() override;

    Ref<SceneObject> waitingState, successState;
    float successDelay = 1;

  protected:
    void OnPush() override { ShowState(); }
    void OnPop() override { _closeSeconds.reset(); }

  private:
    void ShowState();

    bool _isPosted = false;
    std::optional<double> _closeSeconds;
};

}  // namespace bingo
