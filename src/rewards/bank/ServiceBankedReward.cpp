#include "rewards/bank/ServiceBankedReward.h"

#include "app/BingoService.h"
#include "online/clients/BnBankedRewardClient.h"
#include "player/IBingoInventory.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"

namespace bingo {

void ServiceBankedReward::Init() {
    if (!std::exchange(_isInitialized, true))
        _isAvailable = _config.QueryAsJson("BankedReward_Enabled", 0) == 1;
}

void ServiceBankedReward::Deinit() {
    _isInitialized = _isAvailable = WasShown = false;
    _currentRewards.clear();
    _lastAddResponse = nullptr;
}

std::optional<PurchaseItem> ServiceBankedReward::GetPurchaseItem() const {
    if (!BingoService::Purchasing->IapManagerInitialized())
        return std::nullopt;
    const auto items = BingoService::IapManager->GetAllItemsFromCatalog(TokenCatalogName());
    return items && !items->empty() ? std::optional(items->front()) : std::nullopt;
}

bool ServiceBankedReward::HasToken() const {
    return BingoService::Inventory->GetQuantity(BnItemDefId::TokenBankedReward) > 0;
}

bool ServiceBankedReward::IsTokenPaid() const {
    const std::optional<PurchaseItem> token = GetPurchaseItem();
    return token && BingoService::IapManager->IsUnsettled(token->sku);
}

void ServiceBankedReward::ClaimBankedReward(OnClaimed onComplete) {
    if (!onComplete)
        onComplete = [](bool, const BnBankedRewardClaimResponse*) {};
    if (!_isAvailable)
        return onComplete(false, nullptr);

    _client
        .ClaimBankedReward(
            BnBankedRewardClient::CreateClaimRequest(_config.Query("bankedRewardSegmentId", "")))
        .WithSuccessHandler([this, onComplete](const BnBankedRewardClaimResponse& response) {
            UpdateCurrentRewards(response.Items);
            onComplete(response.Result == BnBankedRewardResult::SUCCESS, &response);
        })
        .WithFailureHandler([onComplete](const RequestInfo&) {
            onComplete(false, nullptr);
            return false;
        })
        .Execute();
}

void ServiceBankedReward::HandleSyncResponse(const BnBankedRewardSyncResponse& response) {
    UpdateCurrentRewards(response.Items);
}

void ServiceBankedReward::HandleAddResponse(std::shared_ptr<const BnBankedRewardAddResponse> response) {
    _lastAddResponse = std::move(response);
    if (_lastAddResponse)
        UpdateCurrentRewards(_lastAddResponse->Items);
}

void ServiceBankedReward::UpdateCurrentRewards(const List<BnBankedRewardDto>& items) {
    _currentRewards.clear();
    for (const BnBankedRewardDto& item : items)
        _currentRewards[item.ItemDefId] = item;
}

BankLevel ServiceBankedReward::GetLevel(std::int64_t itemDefId) const {
    const auto found = _currentRewards.find(itemDefId);
    if (found == _currentRewards.end() || !found->second.Instance || !found->second.RewardDef)
        return {};
    return {found->second.Instance->Quantity, found->second.RewardDef->MaxQuantity};
}

}  // namespace bingo
