#pragma once
#include "rewards/challenge/ChallengeDisplays.h"
#include "ui/Buttons.h"
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

// The challenge as a popup, for screens without space for its tab. The game never shows it.
class PopupDailyChallenges : public Popup {
  public:
    Ref<ChallengeSheet> Sheet;
    Ref<UiButtonSpinner> ButtonClaim;

    void OnSelectClaimReward();  // closes the popup even if the claim fails

  protected:
    void OnPush() override;
    void OnPop() override { _block.reset(); }

  private:
    std::optional<InteractionBlock> _block;
};

}  // namespace bingo
