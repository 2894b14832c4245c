#include "collection/wheel/CollectionWheelController.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/IAudioManager.h"
#include "app/RequirementEvent.h"
#include "app/settings/ServiceConfig.h"
#include "collection/CharacterProgress.h"
#include "collection/rescue/CollectionFlows.h"
#include "collection/wheel/BingoGachaManager.h"
#include "collection/wheel/CollectionWheelRewards.h"
#include "collection/wheel/CollectionWheelSpinner.h"
#include "player/AwaitedCall.h"
#include "player/BingoOnlineManager.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/Flycon.h"

namespace bingo {

FIELDS(CollectionWheelController, BASE(UIScreen), WheelInfo, WheelSpinner, WheelRewards, SpinButton,
       WheelScaler, WheelSmallScale, ShowsErrorCode)

namespace {

// Returns null if the response has no prize.
const ItemInstanceDto* FindPrize(const BnGachaRewardResponse& response) {
    const auto* const output = GetSuccessfulItemTxOutput(response.TxOutputReward.get());
    return output && !output->itemsChanged.empty() ? &output->itemsChanged.front() : nullptr;
}

bool CanBeShown(const BnGachaRewardResponse& response, std::int32_t wheelLayoutIndex) {
    return response.WheelLayoutIndex == wheelLayoutIndex && response.GachaItem && FindPrize(response) &&
           BingoService::BnGachaManager->GetGachaItem(wheelLayoutIndex, response.TargetSection);
}

// Plays more sounds for greater prizes.
void PlayFanfare(const BnGachaItemDto& row) {
    const bool isGreat = row.quantity >= 500 || row.itemDefId == 0 || row.itemDefId == BnItemDefId::SPIN;
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_TYMPANI);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_TRILL);
    if (isGreat || row.quantity >= 100)
        BingoService::Audio->PlaySfx(AudioDefs::STINGER_CHIMES);
    if (isGreat)
        BingoService::Audio->PlaySfx(AudioDefs::GAME_RESULTS_FIREWORKS);
}

// Waits a moment. The button shows that it isn't ready yet.
Routine<> Pause(Ref<UiButtonSpinner> button) {
    const InteractionBlock block;
    button->SetWaiting(true);
    co_await BingoFlowTools::WaitBySetting("Timing_Wheel_Reward", 0.8);
    button->SetWaiting(false);
}

// Shows a new item, or offers to give away a spare one. A rescue that it makes possible is offered later,
// such as after the next match.
Routine<> FollowItem(std::int64_t itemDefId, Ref<UiButtonSpinner> button) {
    const std::int64_t owned = BingoService::Inventory->GetQuantity(itemDefId);
    if (owned == 1) {
        co_await Pause(button);
        co_await BingoFlowShowCollectionItem{itemDefId}.Do();
    } else if (owned > 1 && !BingoService::Coppa->IsAgeRestricted()) {
        co_await Pause(button);
        co_await BingoFlowShowCollectionGift{itemDefId}.Do();
    }
}

Routine<> FollowOtherPrize(std::int64_t characterId, bool isCharacterWon, Ref<UiButtonSpinner> button) {
    if (isCharacterWon) {
        co_await Pause(button);
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowCharacterFound(characterId));
    }
    if (CanRescue(characterId)) {
        co_await Pause(button);
        BingoPopup::ShowCharacterRescue(characterId);
    }
}

}  // namespace

void CollectionWheelController::OnCreated() {
    WheelSpinner->OnSpinPress.Add({this, &CollectionWheelController::HandleOnSpinPress});
}

void CollectionWheelController::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(),
             {this, &CollectionWheelController::HandleInventoryUpdated});
}

// Spins and items may have changed on another device.
void CollectionWheelController::HandleInventoryUpdated(const OnInventoryUpdated&) {
    // IsSpinning is true a step before the spin's flow begins.
    if (_hasLayout && _spin.expired() && !WheelSpinner->IsSpinning())
        Show(_characterItemDefId, *_currencyBar);
}

void CollectionWheelController::Show(std::int64_t characterItemDefId, BingoCurrencyBar& currencyBar) {
    _characterItemDefId = characterItemDefId;
    _currencyBar = &currencyBar;
    _prices = SpinPrices::Read(*BingoService::Config, *BingoService::InventoryTools);
    const Vector2 screen = Object().FindAbove<UiRoot>()->Size();
    const float scale = screen.X / screen.Y < 1.5f ? WheelSmallScale : 1;
    WheelScaler->Scale = {scale, scale};
    WheelRewards->VfxStopAll();
    UpdateWheelLayout();
    UpdateCostDisplay();
    WheelInfo->Init(characterItemDefId);
    currencyBar.SetIsUsingCached(false);
}

void CollectionWheelController::OnReturn(UIScreen&) {
    Show(GetLastViewedCharacterId(), *_currencyBar);
}

void CollectionWheelController::UpdateWheelLayout() {
    const CharacterProgress character = CharacterProgress::Of(_characterItemDefId);
    _wheelLayoutIndex =
        BnGachaTools::GetWheelLayoutIndex(character.State, std::int32_t(character.Items.size()));
    _hasLayout = WheelRewards->PopulateRewardItems(
        character.Id, character.Items, BingoService::BnGachaManager->GetGachaItemList(_wheelLayoutIndex),
        _wheelLayoutIndex);
    if (!_hasLayout)
        LogWarning(fmt::format(
            "The wheel's layout {} is missing, or hasn't the sixteen rows that character {} needs",
            _wheelLayoutIndex, character.Id));
}

std::optional<ItemTxParamDto> CollectionWheelController::GetSpinCost(
    const std::optional<ItemTxParamDto>& unpaid) const {
    return _prices.Choose(BingoService::CollectionItems->GetCharacterState(_characterItemDefId),
                          *BingoService::Inventory, unpaid);
}

void CollectionWheelController::UpdateCostDisplay(const std::optional<ItemTxParamDto>& unpaid) {
    const std::optional<ItemTxParamDto> cost = GetSpinCost(unpaid);
    const std::int64_t costTx = cost ? cost->itemTx_id : 0;
    if (std::exchange(_shownCostTx, costTx) != costTx)
        Object().Owner().Touch.Cancel();  // a finger already down on the old price must not pay the new one
    SpinButton->Object().SetActive(cost && _hasLayout);
    if (cost && cost->in_ItemDef_id == BnItemDefId::SPIN)
        SpinButton->ShowCost(
            "Btn_FreeSpins", BnItemDefId::SPIN,
            SpinPrices::GetQuantityLeft(*BingoService::Inventory, BnItemDefId::SPIN, unpaid));
    else if (cost)
        SpinButton->ShowCost("Btn_Spin", cost->in_ItemDef_id, -cost->outChangeQuantity);
}

void CollectionWheelController::HandleOnSpinPress() {
    const std::optional<ItemTxParamDto> cost = GetSpinCost();
    if (!cost)
        return;
    if (!BingoService::Inventory->HasQuantity(cost->in_ItemDef_id, -cost->outChangeQuantity)) {
        BingoPopup::ShowInsufficientFundsFromQuantity(cost->outChangeQuantity);
        return;
    }

    WheelSpinner->OnStart();
    _currencyBar->SetIsUsingCached(true);
    if (cost->in_ItemDef_id == BnItemDefId::SOFT_CURRENCY)
        _currencyBar->AddQuantity(cost->in_ItemDef_id, cost->outChangeQuantity, false);
    UpdateCostDisplay(cost);
    SpinButton->WaitingSpinner->SetWaiting(true);
    BingoFlowTools::StartBlocking(std::bind_front(Spin, Ref(this), *cost));
}

Routine<> CollectionWheelController::Spin(Ref<CollectionWheelController> wheel, ItemTxParamDto cost,
                                          std::shared_ptr<InteractionBlock> block) {
    wheel->_spin = block;
    const std::int64_t characterId = wheel->_characterItemDefId;
    const std::int32_t layout = wheel->_wheelLayoutIndex;
    const AwaitedCall<BnGachaRewardResponse> call;
    const bool isGranted = co_await BingoService::BnGachaManager->GetGachaReward(
        BingoService::Online->TicketSet, characterId, cost.itemTx_id, layout, call.OnSuccess(),
        call.OnFailure());
    const std::optional<BnGachaRewardResponse> response = co_await call.Wait();
    if (!isGranted || !CanBeShown(*response, layout)) {
        block.reset();
        wheel->Abandon();
        // No error if another device has used the free spin or the diamonds: the button shows the new price.
        if (!response || response->Result != BnGachaRewardResponse::RequestResult::Failure_CannotAfford)
            BingoPopup::ShowError("Warning_SPIN_CLAIM_ERROR",
                                  wheel->ShowsErrorCode ? AsApplicationCodeString(call.Error()) : "");
        BingoService::Online->SyncUserState();  // the services may have spun anyway
        co_return;
    }

    if (cost.in_ItemDef_id == BnItemDefId::SOFT_CURRENCY)
        BingoService::Analytics->OnCurrencyChanged(CurrencyChange::SPIN_WHEEL, cost.outChangeQuantity);
    wheel->WheelSpinner->BeginStop(response->TargetSection);
    RequirementEvent::Send(*BingoService::EventBus, BnRequirementType::WheelWinAny, 1);
    while (wheel->WheelSpinner->IsSpinning()) {
        if (!wheel->IsRunning()) {  // a popup over the wheel stops it, and the block would stay forever
            wheel->Abandon();
            co_return;
        }
        co_await NextStep();
    }

    const Ref<UiButtonSpinner> button = wheel->SpinButton->WaitingSpinner;
    wheel->ShowPrize(*response);
    co_await Pause(button);
    wheel->WheelRewards->VfxStopAll();
    block.reset();

    const bool isCharacterOrItem = response->GachaItem->itemDefId == 0;
    if (isCharacterOrItem && layout != GachaCollectionWheelOffset::CHARACTER)
        co_await FollowItem(FindPrize(*response)->itemDef_id, button);
    else
        co_await FollowOtherPrize(characterId, isCharacterOrItem, button);
}

void CollectionWheelController::Abandon() {
    WheelSpinner->ForceStop();
    SpinButton->WaitingSpinner->SetWaiting(false);
    _currencyBar->SetIsUsingCached(false);
}

void CollectionWheelController::ShowPrize(const BnGachaRewardResponse& response) {
    const std::int64_t prize = FindPrize(response)->itemDef_id;
    BingoService::Analytics->WheelSpun(prize, _characterItemDefId);
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::SPIN_WHEEL_REWARD);

    RewardItem& cell = *WheelRewards->RewardItems.at(response.TargetSection);
    WheelRewards->VfxStart(cell);
    _currencyBar->SetIsUsingCached(false);
    UpdateCostDisplay();
    PlayFanfare(*response.GachaItem);
    if (cell.IsCharacter)
        return WheelInfo->ShowCharacter(_characterItemDefId);
    if (cell.IsCollectionItem)
        WheelInfo->UpdateItemCount(prize);
    FlyPrize(cell);
}

// Flies the prize to where it is counted: its tile, the currency bar or the button.
void CollectionWheelController::FlyPrize(const RewardItem& cell) {
    const SceneObject* home = &SpinButton->CostIcon->Object();
    if (const CollectionItemDisplay* const tile = WheelInfo->CollectionItemsGrid->FindTile(cell.ItemDefId))
        home = &tile->Object();
    else if (cell.ItemDefId == BnItemDefId::SOFT_CURRENCY)
        home = _currencyBar->diamondStoreIcon.Get();
    else if (cell.ItemDefId == BnItemDefId::TREATS)
        home = _currencyBar->treatsStoreIcon.Get();

    BingoFlowTools::Start(BingoFlowFlyconReward{
        .PanelParent = _currencyBar->PanelVfx,
        .CurrencyBar = _currencyBar,
        .Settings = {.maxCount = 8, .duration = 0.5f, .scaleFrom = 0.8f, .scaleTo = 1.3f},
        .RewardItemList = {{cell.ItemDefId, cell.Quantity, cell.ImageIcon->Object().WorldPosition(),
                            home->WorldPosition()}}});
}

}  // namespace bingo
