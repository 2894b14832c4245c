#include "rewards/challenge/ChallengeDisplays.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/text/StringFormatter.h"
#include "match/display/BingoObjectiveTools.h"
#include "ui/TimeLeft.h"

namespace bingo {

using enum DailyChallengeState;

FIELDS(ChallengeObjectiveDisplay, DescriptionLabel, CheckIcon, ProgressBar)
FIELDS(ChallengeRewardDisplay, CooldownLabel, RewardAmount, PanelReward)
FIELDS(ChallengeSheet, RewardDisplay)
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
    BingoService::EventBus->AddListener<ServiceTime::OnTimeUpdated>(
        {this, &ChallengeTimerDisplay::UpdateTimer});
}

void ChallengeTimerDisplay::OnDisabled() {
    BingoService::EventBus->RemoveListener<ServiceTime::OnTimeUpdated>(
        {this, &ChallengeTimerDisplay::UpdateTimer});
}

void ChallengeTimerDisplay::SetState(DailyChallengeState state) {
    _secondsRemainingLast = INT64_MAX;
    SetTimeLeftText(state);
    SetTimerValue();
}

void ChallengeTimerDisplay::SetTimeLeftText(DailyChallengeState state) {
    TimeLeft->Caption = BingoService::Localization->Get(state == EXPIRED   ? "Challenges_Title_Expired"
                                                        : state == CLAIMED ? "Challenges_Title_Claimed"
                                                                           : "Challenges_Title_Remaining");
}

void ChallengeTimerDisplay::SetTimerValue() {
    using namespace std::chrono;
    const seconds left =
        std::max(duration_cast<seconds>(BingoService::ChallengeManager->GetTimeRemaining()), seconds::zero());
    if (left.count() >= _secondsRemainingLast)
        return;
    _secondsRemainingLast = left.count();
    if (left == seconds::zero())
        SetTimeLeftText(EXPIRED);
    Timer->Caption = FormatCountdown(left % days(1));
}

void ChallengeTimerDisplay::UpdateTimer(const ServiceTime::OnTimeUpdated&) {
    ChallengeManager& challenge = *BingoService::ChallengeManager;
    if (!challenge.HasChallenge())
        return;
    SetTimerValue();
    if (!challenge.IsResetDue())
        return;
    if (challenge.State() != EXPIRED)  // once, and not with each try: it is heard
        BingoService::EventBus->Send(OnDailyChallengeTransitionPopup{.Open = false});
    challenge.ResetChallenge();
}

}  // namespace bingo
