#include "rewards/streak/PopupDailyRewards.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/BingoLocalization.h"
#include "app/assets/SceneObjectPool.h"
#include "foundation/Calendar.h"
#include "online/records/BnCommon.h"
#include "player/ServiceCoppa.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/invite/SocialPrompts.h"
#include "ui/EverySecond.h"
#include "ui/FlowTools.h"
#include "ui/TimeLeft.h"

namespace bingo {

FIELDS(PopupDailyRewards, BASE(Popup), scrollViewItems, buttonContext, panelReward, panelNextReward,
       labelNextRewardTimer, panelSocialReward, panelSocialNotConnected, panelSocialConnected,
       panelSocialConnectedNoFriends, labelSocialRewardTitle, labelSocialRewardQuantity,
       spriteSocialRewardIcon, panelTotalReward, panelTotalRewardA, panelTotalRewardB,
       labelTotalRewardQuantityA, labelTotalRewardQuantityB, spriteTotalRewardIconA, spriteTotalRewardIconB,
       itemWidth, itemWidthNew, itemPaddingStart, flyconSettings, CALL(HandleButtonClicked))

namespace {

Date Now() {
    return BingoService::Application->Time.ServerNow();
}

}  // namespace

// --- What it shows ---

void PopupDailyRewards::Setup() {
    _calendar = StreakCalendar::Of(*BingoService::DailyRewards);
    _rewardsAvailable = BingoService::DailyRewards->RewardAvailable();
    panelReward->SetActive(_rewardsAvailable);
    buttonContext->Caption =
        BingoService::Localization->Get(_rewardsAvailable ? "Popup_DailyRewards_Claim" : "Btn_Close");
    SetupItems();
    SetupSocialRewards();
    SetupTotalRewards();
    SetupNextRewards();
}

void PopupDailyRewards::SetupItems() {
    const std::vector<StreakDay>& days = _calendar.Days;
    BingoService::Pool->SafeSetObjectClones(_items, "DailyRewardsItem", days.size(),
                                            scrollViewItems->Object());
    float left = 0;
    for (std::size_t i = 0; i < _items.size(); ++i) {
        SceneObject& object = _items[i]->Object();
        object.SetActive(i < days.size());
        if (i >= days.size())
            continue;
        const float width = days[i].IsNewReward ? itemWidthNew : itemWidth;
        left += days[i].SegmentType == SegmentType::Start ? itemPaddingStart : 0;
        object.Position.X = left + width / 2;
        left += width;
        _items[i]->ApplyState(days[i], width);
    }
}

void PopupDailyRewards::SetupSocialRewards() {
    const int friends = BingoService::DailyRewards->FriendCount;
    const bool isLinked = IsLinkedWithNetwork();
    panelSocialReward->SetActive(!BingoService::Coppa->IsAgeRestricted());
    panelSocialNotConnected->SetActive(!isLinked);
    panelSocialConnected->SetActive(isLinked && friends > 0);
    panelSocialConnectedNoFriends->SetActive(isLinked && friends < 1);

    const char* const word = friends == 1 ? "Popup_DailyRewards_Friend" : "Popup_DailyRewards_Friend_P";
    labelSocialRewardTitle->Caption =
        std::to_string(friends) + " " + BingoService::Localization->Get(word) + " =";
    StreakReward reward{BnItemDefId::SOFT_CURRENCY, 0};
    if (const auto& lines = BingoService::DailyRewards->CurrentSocialRewards; !lines.empty())
        reward = {lines[0].in_ItemDef_id, lines[0].outChangeQuantity};
    reward.Show(*labelSocialRewardQuantity, *spriteSocialRewardIcon);
}

void PopupDailyRewards::SetupTotalRewards() {
    const std::vector<StreakReward>& totals = _calendar.Totals;
    panelTotalReward->Position.X = panelSocialReward->IsSelfActive() ? -panelSocialReward->Position.X : 0;
    panelTotalRewardA->SetActive(totals.size() > 0);
    panelTotalRewardB->SetActive(totals.size() > 1);
    if (totals.size() > 0)
        totals[0].Show(*labelTotalRewardQuantityA, *spriteTotalRewardIconA);
    if (totals.size() > 1)
        totals[1].Show(*labelTotalRewardQuantityB, *spriteTotalRewardIconB);
    panelTotalRewardA->Position.X = totals.size() > 1 ? -panelTotalRewardB->Position.X : 0;
}

void PopupDailyRewards::SetupNextRewards() {
    panelNextReward->SetActive(!_rewardsAvailable);
    if (_rewardsAvailable)
        return;
    _nextRewardDate = StartOfDay(Now()) + std::chrono::days(1);
    EverySecond::Call(*panelNextReward,
                      [this] { labelNextRewardTimer->Caption = FormatCountdown(_nextRewardDate - Now()); });
}

void PopupDailyRewards::SetupCurrencyBar() {
    if (!_rewardsAvailable)
        return;
    _currencyBar = &BingoPopup::AddCurrencyBar(Object());
    BingoService::EventBus->Send(OnMapShowCurrencyBar{false});
    if (_stage > Stage::Waiting)
        return;
    _currencyBar->SetIsUsingCached(true);
    // Subtracts at most what is left, since a new player may have spent some of it already.
    for (const auto [itemDefId, quantity] : _calendar.Totals)
        _currencyBar->AddQuantity(
            itemDefId, -std::min<std::int64_t>(quantity, _currencyBar->GetQuantityCached(itemDefId)), true);
}

// --- What it does ---

void PopupDailyRewards::OnPush() {
    Enter(Stage::Opening);
    SetupCurrencyBar();
    scrollViewItems->ResetPosition();
    _routine.emplace(DoPostSetup());
}

void PopupDailyRewards::OnPop() {
    _routine.reset();
    if (!_rewardsAvailable)
        return;
    BingoService::Pool->ReturnAll("FlyconCollection");
    if (_currencyBar)
        _currencyBar->SetIsUsingCached(false);
    BingoService::EventBus->Send(OnMapShowCurrencyBar{true});
}

void PopupDailyRewards::Enter(Stage stage) {
    _stage = stage;
    buttonContext->IsClickable = scrollViewItems->MovementOverride =
        stage == Stage::Waiting || stage == Stage::Presented;
}

void PopupDailyRewards::HandleButtonClicked() {
    if (!_rewardsAvailable || _stage == Stage::Presented)
        return Close();
    if (_stage != Stage::Waiting)
        return;
    Enter(Stage::Presenting);
    _routine.emplace(DoPresentRewards());
}

void PopupDailyRewards::OnFixedStep() {
    if (!_routine)
        return;
    const bool isPresenting = _stage == Stage::Presenting;
    try {
        if (_routine->Advance())
            return;
        if (isPresenting && _calendar.TodayIndex >= 0)
            Close();
    } catch (const std::exception& error) {
        BingoFlowTools::LogAndShowException(error);
    }
    _routine.reset();
    Enter(isPresenting ? Stage::Presented : Stage::Waiting);
}

Routine<> PopupDailyRewards::DoPostSetup() {
    co_await BingoFlowTools::WaitBySetting("Timing_DailyReward_a", 0.4);
    if (_calendar.TodayIndex < 3)
        co_return;
    ScrollCurrentItemIntoView();
    co_await BingoFlowTools::WaitBySetting("Timing_DailyReward_b", 0.6);
}

// Scrolls today's card towards the middle; never back.
void PopupDailyRewards::ScrollCurrentItemIntoView() {
    const Rect window = scrollViewItems->Bounds(), content = scrollViewItems->ContentBounds();
    const float toMiddle = _items.at(_calendar.TodayIndex)->Object().Position.X - window.X - window.Width / 2;
    const float toEnd = content.X + content.Width - window.X - window.Width;
    SceneObject& list = scrollViewItems->Object();
    if (const float way = std::min(toMiddle, toEnd); way > 0)
        Spring::Begin(list, {std::floor(list.Position.X - way), list.Position.Y}, 16);
}

Routine<> PopupDailyRewards::DoPresentRewards() {
    if (_calendar.TodayIndex < 0)
        co_return;
    ScrollCurrentItemIntoView();
    _currencyBar->SetIsUsingCached(false);
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::DAILY_REWARD);
    _items.at(_calendar.TodayIndex)->PresentReward();

    BingoFlowFlyconReward flight{_currencyBar->PanelVfx, _currencyBar, flyconSettings, {}};
    for (std::size_t i = 0; i < _calendar.Totals.size(); ++i) {
        const auto [itemDefId, quantity] = _calendar.Totals[i];
        const Sprite& from = i == 0 ? *spriteTotalRewardIconA : *spriteTotalRewardIconB;
        const bool isTreats = itemDefId == BnItemDefId::TREATS;
        const SceneObject& to = isTreats ? *_currencyBar->treatsStoreIcon : *_currencyBar->diamondStoreIcon;
        if (isTreats || itemDefId == BnItemDefId::SOFT_CURRENCY)  // the bar has no icon for other items
            flight.RewardItemList.push_back(
                {itemDefId, quantity, from.Object().WorldPosition(), to.WorldPosition()});
    }
    co_await flight.Do();  // without items, only plays the sound
    co_await BingoFlowTools::WaitBySetting("Timing_DailyReward_c", 1);
}

}  // namespace bingo
