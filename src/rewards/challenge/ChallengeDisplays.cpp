#include "rewards/challenge/ChallengeDisplays.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/text/StringFormatter.h"
#include "match/display/BingoObjectiveTools.h"
#include "ui/EverySecond.h"
#include "ui/TimeLeft.h"

namespace bingo {

using enum DailyChallengeState;

FIELDS(ChallengeObjectiveDisplay, DescriptionLabel, CheckIcon, ProgressBar)
FIELDS(ChallengeRewardDisplay, CooldownLabel, RewardAmount, PanelReward)
FIELDS(ChallengeSheet, RewardDisplay, PanelNoChallenge)
FIELDS(ChallengeTimerDisplay, TimeLeft, Timer)

void ChallengeObjectiveDisplay::SetRequirement(const std::string& description, std::int64_t numCompleted,
                                               std::int64_t numRequirement) {
    const bool isMet = numCompleted >= numRequirement;
    if (ProgressBar)
        ProgressBar->SetValue(isMet ? 1 : float(numCompleted) / float(numRequirement));
    DescriptionLabel->Caption = fmt::format("[D52B50]{} [158DEE]{} {}", description,
                                            Format(isMet ? 0 : numRequirement - numCompleted),
                                            BingoService::Localization->Get("Label_DailyChallenges_Left"));
    CheckIcon->SetActive(isMet);
}

void ChallengeRewardDisplay::UpdateDisplay(DailyChallengeState state) {
    const bool isOver = state == CLAIMED || state == EXPIRED;
    CooldownLabel->Object().SetActive(isOver);
    PanelReward->SetActive(!isOver);
    RewardAmount->Caption = Format(BingoService::Config->QueryAsJson("Daily_Challenge_Reward_Quantity", 0));
}

void ChallengeSheet::UpdateDisplay(const ChallengeManager& challenge) {
    RewardDisplay->UpdateDisplay(challenge.State());
    PanelNoChallenge->SetActive(!challenge.HasChallenge());

    const List<BnRequirementDto> target = challenge.GetTarget();
    const List<BnRequirementStateDto> progress = challenge.GetProgress();
    const auto rows = Object().FindAllBelow<ChallengeObjectiveDisplay>();
    if (target.size() > rows.size())
        LogWarning(fmt::format("The challenge has {} requirements, and only {} can be shown", target.size(),
                               rows.size()));
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->Object().SetActive(i < target.size());
        if (i < target.size())
            rows[i]->SetRequirement(
                BingoObjectiveTools::GetPluralizedRequirementKey(target[i].Type, target[i].Quantity),
                progress[i].Quantity, target[i].Quantity);
    }
}

void ChallengeTimerDisplay::OnEnabled() {
    SetState(BingoService::ChallengeManager->State());
    EverySecond::Call(Object(), [this] { UpdateTimer(); });
}

void ChallengeTimerDisplay::SetState(DailyChallengeState state) {
    if (!IsRunning())
        return;
    _shownLast = TimeSpan::max();
    SetTimeLeftText(state);
    SetTimerValue();
}

// Checks every second, not only at zero: the services may end the challenge earlier, or refuse the next one
// for a while.
void ChallengeTimerDisplay::UpdateTimer() {
    SetTimerValue();
    ChallengeManager& challenge = *BingoService::ChallengeManager;
    if (!challenge.IsResetDue())
        return;
    if (challenge.State() != EXPIRED)  // not at each retry, since it plays a sound
        BingoService::EventBus->Send(OnDailyChallengeTransitionPopup{.Open = false});
    challenge.ResetChallenge();
}

void ChallengeTimerDisplay::SetTimeLeftText(DailyChallengeState state) {
    TimeLeft->Caption = BingoService::Localization->Get(state == EXPIRED   ? "Challenges_Title_Expired"
                                                        : state == CLAIMED ? "Challenges_Title_Claimed"
                                                                           : "Challenges_Title_Remaining");
}

void ChallengeTimerDisplay::SetTimerValue() {
    const TimeSpan left = std::max(BingoService::ChallengeManager->GetTimeRemaining(), TimeSpan::zero());
    if (left >= _shownLast)
        return;
    _shownLast = left;
    Timer->Caption = FormatCountdown(left % std::chrono::days(1));
    if (left == TimeSpan::zero())
        SetTimeLeftText(EXPIRED);
}

}  // namespace bingo
