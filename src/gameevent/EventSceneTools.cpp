#include "gameevent/EventSceneTools.h"

#include <fmt/format.h>

#include "gameevent/GameEventHelper.h"
#include "gameevent/popup/EventRewardPopups.h"
#include "ui/FlowTools.h"

namespace bingo {

std::string BingoSceneEventTools::GetChapterAssetName(std::string_view themeKey) {
    return fmt::format("Bundles/GameEvent{0}/Map_Event_{0}", themeKey.empty() ? DefaultThemeKey : themeKey);
}

std::string BingoSceneEventTools::GetBackgroundAssetNameEvent(std::string_view themeKey) {
    return fmt::format("Bundles/GameEvent{0}/IMG_Event_{0}", themeKey.empty() ? DefaultThemeKey : themeKey);
}

Routine<> BingoSceneEventTools::ResyncEvents() {
    const Ticket sync = BingoService::GameEvent->SyncEvents();
    Routine<> timeout = BingoFlowTools::Wait(10);
    while (timeout.Advance() && !sync.Set.HasCompletionTicket(sync.Id))
        co_await NextStep();
}

Routine<> BingoSceneEventTools::DisplayProcessedEventRewards(GameEventPtr event) {
    ServiceGameEvent& events = *BingoService::GameEvent;
    if (!event || !GameEventHelper::HasProcessedEventRewards(*event) ||
        events.HasDisplayedEventRewards(event->EventId))
        co_return;
    events.SetEventRewardsDisplayed(event->EventId);  // first, or the event's map might show them again

    const BnEventRewardsDto paid = *event->EventRewards;  // a sync may replace them
    if (PopupGameEventRewardBonus::HasReward(*event))
        co_await BingoFlowTools::WaitForPopup(&ShowEventPopup<PopupGameEventRewardBonus>(event));
    if (paid.ProcessedRankRewards)
        co_await BingoFlowTools::WaitForPopup(&ShowEventPopup<PopupGameEventRewardProcessed>(event));
    if (paid.ProcessedCompleteRewards)
        co_await BingoFlowTools::WaitForPopup(&ShowEventPopup<PopupGameEventRewardProcessed>(event));
}

}  // namespace bingo
