#pragma once
#include <map>

#include "app/scene/IService.h"
#include "app/settings/IConfigProvider.h"
#include "online/records/BnBankedReward.h"
#include "store/purchase/PurchaseItem.h"

namespace bingo {

class BnBankedRewardClient;

// How much of one item the bank holds and can hold.
struct BankLevel {
    std::int64_t Quantity = 0, MaxQuantity = 0;

    float Share() const { return MaxQuantity > 0 ? float(Quantity) / float(MaxQuantity) : 0; }
};

// The bank. The services add to it after each story match, and pay it out for a token that costs real money.
class ServiceBankedReward : public IService {
  public:
    using OnClaimed = std::function<void(bool success, const BnBankedRewardClaimResponse* response)>;

    ServiceBankedReward(const IConfigProvider& config, BnBankedRewardClient& client)
        : _config(config), _client(client) {}

    void Init() override;
    void Deinit() override;  // clears the account's data
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isAvailable; }

    std::string TokenCatalogName() const { return _config.Query("Catalog_BankedReward", ""); }
    std::optional<PurchaseItem> GetPurchaseItem() const;  // the token; absent until the catalogs are loaded
    bool HasToken() const;                                // if so, don't sell another
    bool IsTokenPaid() const;                             // but not delivered yet

    void ClaimBankedReward(OnClaimed onComplete);  // null response if the request fails or the bank is off

    // The bank as the services last reported it.
    void HandleSyncResponse(const BnBankedRewardSyncResponse& response);
    void HandleAddResponse(std::shared_ptr<const BnBankedRewardAddResponse> response);
    const std::map<std::int64_t, BnBankedRewardDto>& CurrentRewards() const { return _currentRewards; }
    const std::shared_ptr<const BnBankedRewardAddResponse>& LastAddResponse() const {
        return _lastAddResponse;
    }
    BankLevel GetLevel(std::int64_t itemDefId) const;

    bool WasShown = false;  // whether the bank was shown after a match since the last login

  private:
    void UpdateCurrentRewards(const List<BnBankedRewardDto>& items);

    const IConfigProvider& _config;
    BnBankedRewardClient& _client;
    bool _isInitialized = false;
    bool _isAvailable = false;
    std::map<std::int64_t, BnBankedRewardDto> _currentRewards;  // by the id of the item
    std::shared_ptr<const BnBankedRewardAddResponse> _lastAddResponse;
};

}  // namespace bingo
