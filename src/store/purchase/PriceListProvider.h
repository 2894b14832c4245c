#pragma once
#include "online/records/Iap.h"

namespace bingo {

namespace CurrencyTools {
std::optional<std::string_view> TryGetCurrencySymbol(std::string_view code);  // of ISO 4217, in capitals
}

// Prices from a list of the services, for a platform whose store has none of its own. What the list lacks is
// null or absent.
class PriceListProvider {
  public:
    explicit PriceListProvider(List<PurchasePriceDto> prices) : _prices(std::move(prices)) {}

    // The locale decides how it is written, the price only its symbol: "€4.99", or "4,99 €" in "fr-CA".
    Text GetLocalizedPrice(std::string_view productId, std::string_view locale) const;
    const PurchasePriceDto* GetPrice(std::string_view productId) const;
    Text GetISOCurrencySymbol(std::string_view productId) const;  // its code
    bool ProductIdExists(std::string_view productId) const { return GetPrice(productId); }
    const List<PurchasePriceDto>& GetPurchasePriceDtos() const { return _prices; }

  private:
    List<PurchasePriceDto> _prices;
};

}  // namespace bingo
