#pragma once
#include <map>

#include "app/scene/IService.h"
#include "app/settings/IConfigProvider.h"
#include "online/records/BnBankedReward.h"
#include "store/purchase/PurchaseItem.h"

namespace bingo {

class BnBankedRewardClient;

// How full the bank is with one item.
struct BankLevel {
    std::int64_t Quantity = 0, MaxQuantity = 0;

    float Share() const { return MaxQuantity > 0 ? float(Quantity) / float(MaxQuantity) : 0; }
};

// The bank: the services fill it with each match of the story, and pay it out for a token, which is sold for
// money.
class ServiceBankedReward : public IService {
  public:
    using OnClaimed = std::function<void(bool success, const BnBankedRewardClaimResponse* response)>;

    ServiceBankedReward(const IConfigProvider& config, BnBankedRewardClient& client)
        : _config(config), _client(client) {}

    void Init() override;
    void Deinit() override;  // forgets the account
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isAvailable; }

    std::string TokenCatalogName() const { return _config.Query("Catalog_BankedReward", ""); }
    std::optional<PurchaseItem> GetPurchaseItem() const;  // the token; none before the catalogs are there
    bool HasToken() const;                                // he must not be sold another
    bool IsTokenPaid() const;                             // and still to come

    void ClaimBankedReward(OnClaimed onComplete);  // the response is null when no answer has come

    // What the services last said.
    void HandleSyncResponse(const BnBankedRewardSyncResponse& response);
    void HandleAddResponse(std::shared_ptr<const BnBankedRewardAddResponse> response);
    const std::map<std::int64_t, BnBankedRewardDto>& CurrentRewards() const { return _currentRewards; }
    const std::shared_ptr<const BnBankedRewardAddResponse>& LastAddResponse() const {
        return _lastAddResponse;
    }
    BankLevel GetLevel(std::int64_t itemDefId) const;

    bool WasShown = false;  // to this player, in this run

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
