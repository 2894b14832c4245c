#include "gameevent/popup/EventInvitations.h"

#include "app/AppStateController.h"
#include "app/scene/ServiceArt.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/panel/GameEventLeaderboardPanel.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "player/AwaitedCall.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/User.h"
#include "social/faces/AvatarModule.h"
#include "store/screen/PopupStore.h"
#include "ui/Buttons.h"
#include "ui/EverySecond.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"
#include "ui/PopupBlocker.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(PopupEventInvitation, BASE(Popup), LabelTitle, LabelTimeLeft, PanelTimeLeft, TimeLeftKey, Rewards,
       PanelNoRewards, RewardCheck, AccessButton, AccessMessage)
FIELDS(PopupGameEventInterstitial, BASE(PopupEventInvitation), CALL(OnSelectedGoToEvent), LabelSubtitle,
       ImageBadge, AvatarSelf)
FIELDS(PopupGameEventRules, BASE(PopupEventInvitation), CALL(OnSelectedJoinEvent), LabelRuleA, LabelRuleB,
       LabelRewardTitle, LabelEntryCost, PanelEntryCost, ImageEntryItem, ButtonJoin, Leaderboard)

namespace {

bool HasCollectedRewards(const BnEventDto& event) {
    const std::optional<std::int32_t> claims = event.EventProperties->MaxCompleteClaims;
    return !IsRankedEvent(event) && event.EventInstance && claims &&
           event.EventInstance->CompleteCount >= *claims;
}

std::int64_t CountEntries(const BnEventDto& event) {
    return event.EventInstance ? event.EventInstance->EntryCount : 0;
}

// Joins an event. Returns a BnEventJoinResult.
Routine<Text> RequestJoin(GameEventPtr event) {
    const AwaitedCall<BnEventJoinResponse> call;
    BingoService::GameEvent->JoinEvent(event->EventId, call.OnSuccess(), call.OnFailure(),
                                       CountEntries(*event));
    const std::optional<BnEventJoinResponse> response = co_await call.Wait();
    if (response && response->JoinResult != BnEventJoinResult::EVENT_JOIN_FAILED_UNKNOWN)
        co_return response->JoinResult;

    co_await BingoSceneEventTools::ResyncEvents();  // the event may be joined, or have another price
    const GameEventPtr now = BingoService::GameEvent->GetEvent(event->EventId);
    const bool isIn = now && IsEventEntered(*now);
    co_return isIn ? BnEventJoinResult::EVENT_JOIN_SUCCESS : BnEventJoinResult::EVENT_JOIN_FAILED_UNKNOWN;
}

// Shows the rules again with the new price, unless a quick tap has opened another popup.
void ShowPrice(const GameEventPtr& event) {
    if (BingoService::Screen->ScreenCount() == 0)
        ShowEventPopup<PopupGameEventRules>(event);
}

void ActOnJoinResult(const Text& result, const BnEventDto& event) {
    if (result == BnEventJoinResult::EVENT_JOIN_FAILED_INSUFFICIENT_FUNDS) {
        BingoService::Online->SyncUserState();  // diamonds were spent on another device
        BingoPopup::ShowInsufficientFundsFromQuantity(GetEntryCost(event));
        return;
    }
    const auto warn = [](const char* key) { BingoPopup::ShowMessage(key); };
    const GameEventPtr now = BingoService::GameEvent->GetEvent(event.EventId);
    const bool isOver = result == BnEventJoinResult::EVENT_JOIN_SUCCESS && !now;  // the computer has slept
    if (result == BnEventJoinResult::EVENT_JOIN_FAILED_EXPIRED || isOver)
        warn("GE_Warning_JoinFailed_Expired");
    else if (result == BnEventJoinResult::EVENT_JOIN_FAILED_MAX_REACHED)
        warn("GE_Warning_JoinFailed_Maximum");
    else if (result == BnEventJoinResult::EVENT_JOIN_FAILED_UNKNOWN && now &&
             CountEntries(*now) != CountEntries(event))
        ShowPrice(now);  // the player has joined on another device since
    else if (result == BnEventJoinResult::EVENT_JOIN_FAILED_UNKNOWN)
        warn("GE_Warning_JoinFailed_Unknown");
    else if (result == BnEventJoinResult::EVENT_JOIN_SUCCESS &&
             AppStateController::IsCurrentState(AppStateName::EventMap))
        BingoPopup::ShowEventPreGameplay(event.EventId);
    else if (result == BnEventJoinResult::EVENT_JOIN_SUCCESS)
        BingoService::Navigation->GoToEventMap();
}

}  // namespace

// --- Both popups ---

void PopupEventInvitation::ShowEvent(const GameEventPtr& event, const std::string& titleKeyPattern) {
    _event = std::make_shared<BnEventDto>(*event);  // a copy, since joining changes the event
    LabelTitle->Caption = GetEventText(*_event, titleKeyPattern);
    Rewards->Show(GetRewardItems(*_event));
    PanelNoRewards->SetActive(GetRewardItems(*_event).empty());
    RewardCheck->SetActive(HasCollectedRewards(*_event));

    const bool hasAccess = BingoService::Inventory->GetQuantity(BnItemDefId::AccessGameEvents) > 0;
    AccessButton->SetActive(hasAccess);
    AccessMessage->SetActive(!hasAccess);
    EverySecond::Call(Object(), [this] { Tick(); });
}

void PopupEventInvitation::Tick() {
    const std::optional<TimeSpan> left = GetEventTimeLeft(*_event);
    const bool isRunning = left && !HasTimeRunOut(*_event);
    PanelTimeLeft->SetActive(isRunning);
    LabelTimeLeft->Caption = isRunning ? _timeText.Describe(*left, TimeLeftKey) : "";

    // Don't close below the store, or while the server decides whether the player joined in time.
    if (HasTimeRunOut(*_event) && IsOnTop() && !IsTransitioning() && !IsBusy())
        GiveWayToExpired();
}

void PopupEventInvitation::GiveWayToExpired() {
    CloseAndRun([event = _event] { ShowEventPopup<PopupGameEventExpired>(event); });
}

// --- The announcement ---

void PopupGameEventInterstitial::Setup(const GameEventPtr& event) {
    ShowEvent(event, "GE_Interstitial_{}_Title");
    LabelSubtitle->Caption = GetEventText(*_event, "GE_Interstitial_{}_Subtitle");
    ImageBadge->Image = GetBadgeImage(*_event);
    AvatarSelf->SetUser(&*BingoService::User);
}

void PopupGameEventInterstitial::OnSelectedGoToEvent() {
    CloseAndRun([] { BingoService::Navigation->GoToEventMap(); });
}

// --- The rules ---

void PopupGameEventRules::Setup(const GameEventPtr& event) {
    ShowEvent(event, "GE_Rules_{}_Title");
    LabelRuleA->Caption = GetTokenReplacedEventRuleText(*_event, "GE_Rules_{}_Rule_0");
    LabelRuleB->Caption = GetTokenReplacedEventRuleText(*_event, "GE_Rules_{}_Rule_1");
    LabelRewardTitle->Caption =
        GetEventText(*_event, IsRankedEvent(*_event)         ? "GE_Rules_RewardsRanked"
                              : HasCollectedRewards(*_event) ? "GE_Rules_RewardsCollected"
                                                             : "GE_Rules_RewardsComplete");
    const std::int64_t cost = GetEntryCost(*_event);
    PanelEntryCost->SetActive(cost > 0);
    Object().Find<AnimationTransitioner>()->ClipOnPush = cost > 0 ? "PushWithPrice" : "Push";
    LabelEntryCost->Caption = std::to_string(cost);
    ImageEntryItem->Image = BingoService::Art->GetSpriteNameByItemDefId(BnItemDefId::SOFT_CURRENCY);
    Leaderboard->Setup(_event);

    _isJoining = false;
    ButtonJoin->SetWaiting(false);
    ReleaseInputBlock();
}

void PopupGameEventRules::OnSelectedJoinEvent() {
    if (_isJoining || !IsOnTop())
        return;
    if (IsEventExpired(*_event))
        return GiveWayToExpired();
    const std::int64_t cost = GetEntryCost(*_event);
    if (BingoService::Inventory->GetQuantity(BnItemDefId::SOFT_CURRENCY) < cost) {
        BingoPopup::ShowInsufficientFundsFromQuantity(cost);
        return;
    }
    _isJoining = true;
    ButtonJoin->SetWaiting(true);
    BingoFlowTools::StartRoutine(std::bind_front(Join, Ref(this), _event));
}

Routine<> PopupGameEventRules::Join(Ref<PopupGameEventRules> popup, GameEventPtr event) {
    Text result;
    {
        const InteractionBlock block;
        result = co_await RequestJoin(event);
        co_await BingoFlowTools::WaitBySetting("Timing_Event_Join", 1);
    }
    popup->ButtonJoin->SetWaiting(false);
    BingoService::Screen->PopScreen(*popup);  // even if another popup covers it

    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);
    ActOnJoinResult(result, *event);
}

}  // namespace bingo
