#include "rewards/bank/PopupBankedReward.h"

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/IAudioManager.h"
#include "foundation/Reply.h"
#include "foundation/text/StringFormatter.h"
#include "player/AwaitResponse.h"
#include "player/IBingoInventory.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;

std::int64_t CountDiamonds(const List<BnItemQuantityDto>& items) {
    const BnItemQuantityDto* const found = FindBy(items, &BnItemQuantityDto::ItemDefId, Diamonds);
    return found ? found->Quantity : 0;
}

}  // namespace

FIELDS(PopupBankedReward, BASE(Popup), JarFill, JarHeap, ShareOfEmptyJar, ShareOfFullJar, LevelBar,
       LabelAdded, LabelHeading, LabelQuantity, LabelMax, LabelHint, StickerAdded, PanelPaid, ButtonPurchase,
       CALL(SelectPurchase))

void PopupBankedReward::SetupAddReward(const BnBankedRewardAddResponse& response) {
    Setup([this, added = CountDiamonds(response.ItemsAdded)] { BeginAddRewards(added); });
}

void PopupBankedReward::SetupClaimReward() {
    Setup([this] { BeginClaim(); });
}

void PopupBankedReward::Setup(std::function<void()> onPush) {
    _onSetupAction = std::move(onPush);
    _purchaseItem = BingoService::BankedReward->GetPurchaseItem();
}

void PopupBankedReward::OnPush() {
    const BingoLocalization& texts = *BingoService::Localization;
    ShowButton();
    LabelHeading->Caption = texts.Get("BankedReward_Saved");
    StickerAdded->SetActive(false);
    PanelPaid->SetActive(false);
    ShowLevel();
    LabelHint->Caption = texts.Get(_share < 1 ? "BankedReward_Hint" : "BankedReward_HintFull");
    LevelBar->SetValue(_share);

    if (!BingoService::BankedReward->IsAvailable())
        Close();
    if (const auto action = std::exchange(_onSetupAction, {}))
        action();
}

void PopupBankedReward::ShowButton() {
    const BingoLocalization& texts = *BingoService::Localization;
    const bool hasToken = BingoService::BankedReward->HasToken();
    const bool isSold = !hasToken && _purchaseItem && !_purchaseItem->localizedPriceString.empty() &&
                        !BingoService::BankedReward->IsTokenPaid();
    auto& button = *Ref(ButtonPurchase->Object().Find<UiButtonSpinner>());
    Ref(button.Label->Find<Label>())->Caption =
        isSold ? texts.Get("BankedReward_Buy", {{"[price]", _purchaseItem->localizedPriceString.c_str()}})
               : texts.Get("BankedReward_Open");
    button.SetWaiting(false);
    button.Object().SetActive(true);
    ButtonPurchase->IsClickable = isSold || hasToken;
}

void PopupBankedReward::ShowLevel() {
    const BankLevel level = BingoService::BankedReward->GetLevel(Diamonds);
    _share = std::clamp(level.Share(), 0.0F, 1.0F);
    LabelMax->Caption =
        BingoService::Localization->Get("BankedReward_FullAt", {{"[quantity]", Format(level.MaxQuantity)}});
    UITweenLabelValue::Begin(*LabelQuantity, double(level.Quantity), double(level.Quantity), 0);
}

// The bar moves towards the level, and the jar follows the bar.
void PopupBankedReward::OnFrame() {
    constexpr float SharePerSecond = 0.5F;
    const float step = SharePerSecond * float(Object().Owner().Time.FrameSeconds);
    if (!IsTransitioning())
        LevelBar->SetValue(LevelBar->GetValue() + std::clamp(_share - LevelBar->GetValue(), -step, step));
    JarFill->FillAmount = std::lerp(ShareOfEmptyJar, ShareOfFullJar, LevelBar->GetValue());
    JarHeap->Position.Y = (JarFill->FillAmount - 0.5F) * JarFill->ShownSize().Y;
}

void PopupBankedReward::BeginAddRewards(std::int64_t added) {
    if (added <= 0)
        return;  // the bank was full already
    BankLevel before = BingoService::BankedReward->GetLevel(Diamonds);
    before.Quantity -= added;
    LevelBar->SetValue(before.Share());
    UITweenLabelValue::Begin(*LabelQuantity, double(before.Quantity + added), double(before.Quantity), 1);
    LabelAdded->Caption = "+" + Format(added);
    StickerAdded->SetActive(true);
}

void PopupBankedReward::ShowPaid(std::int64_t paid) {
    const BingoLocalization& texts = *BingoService::Localization;
    const std::int64_t start = BingoService::BankedReward->GetLevel(Diamonds).Quantity;
    ShowLevel();
    UITweenLabelValue::Begin(*LabelQuantity, double(paid), 0, 1);
    LabelHeading->Caption = texts.Get("BankedReward_Paid");
    LabelHint->Caption = texts.Get("BankedReward_Anew", {{"[quantity]", Format(start)}});
    StickerAdded->SetActive(false);
    ButtonPurchase->Object().SetActive(false);
    PanelPaid->SetActive(true);
    BingoService::Audio->PlaySfx(AudioDefs::REWARD_SUCCESS);
}

void PopupBankedReward::SelectPurchase() {
    if (BingoService::BankedReward->HasToken())
        return BeginClaim();
    if (_purchaseItem)
        BingoFlowTools::StartBlocking(std::bind_front(DoPurchase, Ref(this)));
}

// The bank may have been opened on another device. The tap then buys nothing, and the popup shows what is
// left.
Routine<> PopupBankedReward::DoPurchase(Ref<PopupBankedReward> popup,
                                        std::shared_ptr<InteractionBlock> block) {
    ServiceBankedReward& bank = *BingoService::BankedReward;
    const std::int64_t quantityShown = bank.GetLevel(Diamonds).Quantity;
    const Ref button = popup->ButtonPurchase->Object().Find<UiButtonSpinner>();
    button->SetWaiting(true);
    const auto now = co_await AwaitResponse(BingoService::Online->Factory.Call(BnBankedRewardSyncRequest()));
    block.reset();
    button->SetWaiting(false);
    if (!now || now->Result != BnBankedRewardResult::SUCCESS) {
        BingoPopup::ShowError("Warning_Network_Server");
        co_return;
    }
    bank.HandleSyncResponse(*now);
    if (bank.GetLevel(Diamonds).Quantity < quantityShown) {
        popup->OnPush();
        BingoService::Online->SyncUserState();
        co_return;
    }

    BingoService::Purchasing->BeginIap(*popup->_purchaseItem, [popup](const Transaction& transaction) {
        if (!popup || !popup->IsPushed())
            return;
        if (transaction.result == Transaction::Result::SUCCESS)
            popup->BeginClaim();
        else if (transaction.IsStillToArrive() || transaction.HasArrivedBefore())
            BingoService::Screen->PopScreen(*popup);  // paid for: the jar opens once the token arrives
    });
}

void PopupBankedReward::BeginClaim() {
    if (BingoService::BankedReward->IsAvailable())
        BingoFlowTools::StartBlocking(std::bind_front(DoClaim, Ref(this)));
}

Routine<> PopupBankedReward::DoClaim(Ref<PopupBankedReward> popup, std::shared_ptr<InteractionBlock> block) {
    const auto countTokens = [] {
        return BingoService::Inventory->GetQuantity(BnItemDefId::TokenBankedReward);
    };
    const std::int64_t tokensBefore = countTokens();
    const Ref button = popup->ButtonPurchase->Object().Find<UiButtonSpinner>();

    button->SetWaiting(true);
    const Reply<std::optional<BnBankedRewardClaimResponse>> reply;
    BingoService::BankedReward->ClaimBankedReward([reply](bool success, const auto* response) {
        reply(success ? std::optional(*response) : std::nullopt);
    });
    const std::optional<BnBankedRewardClaimResponse> response = co_await reply.Wait();
    block.reset();
    popup->ShowButton();
    if (response)
        co_return popup->ShowPaid(CountDiamonds(response->Rewards));

    BingoPopup::ShowError("Warning_BankedReward_Claim");
    // If only the response was lost, the diamonds have arrived, and the popup shows an outdated jar.
    co_await BingoService::Online->SyncUserState();
    if (countTokens() < tokensBefore)
        BingoService::Screen->PopScreen(*popup);
}

}  // namespace bingo
