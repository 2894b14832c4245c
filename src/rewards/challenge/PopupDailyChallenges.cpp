#include "rewards/challenge/PopupDailyChallenges.h"

#include "app/BingoService.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(PopupDailyChallenges, BASE(Popup), Sheet, ButtonClaim, CALL(OnSelectClaimReward))

void PopupDailyChallenges::OnPush() {
    const ChallengeManager& challenge = *BingoService::ChallengeManager;
    Sheet->UpdateDisplay(challenge);
    ButtonClaim->Object().SetActive(challenge.State() == DailyChallengeState::COMPLETE);
    ButtonClaim->SetWaiting(false);
}

void PopupDailyChallenges::OnSelectClaimReward() {
    ButtonClaim->SetWaiting(true);
    _block.emplace();
    BingoService::ChallengeManager->Claim([self = Ref(this)](bool) {
        if (!self)
            return;
        self->ButtonClaim->SetWaiting(false);
        BingoService::Screen->PopScreen(*self);
    });
}

}  // namespace bingo
