#include "analytics/BingoFacebookAnalytics.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/BingoService.h"
#include "platform/sdk/SocialSdk.h"
#include "player/IBingoInventory.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"

namespace bingo {
namespace {

ISocialSdk::Parameters DescribePlayer(const Text& sku = {}) {
    const BnUserDto& user = BingoService::User->GetBnUser();
    ISocialSdk::Parameters parameters;
    parameters["session-count"] = std::int64_t(user.amazonLoginCount) + user.androidLoginCount +
                                  user.editorLoginCount + user.iosLoginCount;
    if (!sku.IsAbsent())
        parameters["sku"] = sku;
    parameters["currency-hard-balance"] = BingoService::Inventory->GetQuantity(BnItemDefId::SOFT_CURRENCY);
    parameters["currency-soft-balance"] = BingoService::Inventory->GetQuantity(BnItemDefId::TREATS);
    return parameters;
}

}  // namespace

void BingoFacebookAnalytics::Init() {
    if (_ageCheck.IsAgeRestricted())
        return;
    if (_sdk.IsInitialized())
        _isInitialized = true;
    else
        _sdk.Init([this] { _isInitialized = true; });
}

bool BingoFacebookAnalytics::IsAvailable() const {
    return _isInitialized && !_ageCheck.IsAgeRestricted() && _sdk.IsInitialized();
}

void BingoFacebookAnalytics::SessionStart() {
    if (IsAvailable())
        Guard([&] { _sdk.LogEvent("App Launch", DescribePlayer()); });
}

void BingoFacebookAnalytics::HandlePurchase(const AnalyticsPurchase& purchase) {
    if (purchase.IsSuccess && IsAvailable())
        Guard([&] { _sdk.LogPurchase(purchase.Price, purchase.Currency, DescribePlayer(purchase.Sku)); });
}

}  // namespace bingo
