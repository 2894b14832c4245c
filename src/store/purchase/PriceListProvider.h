#pragma once
#include "online/records/Iap.h"

namespace bingo {

namespace CurrencyTools {
std::optional<std::string_view> TryGetCurrencySymbol(std::string_view code);  // an ISO 4217 code in capitals
}

// Prices from a list of the services, for a platform whose store has none. Unused, since the stand-in has
// prices. For products that aren't in the list, returns null or absent.
class PriceListProvider {
  public:
    explicit PriceListProvider(List<PurchasePriceDto> prices) : _prices(std::move(prices)) {}

    // Formats a price by the locale; its currency only gives the symbol: "€4.99", or "4,99 €" in "fr-CA".
    Text GetLocalizedPrice(std::string_view productId, std::string_view locale) const;
    const PurchasePriceDto* GetPrice(std::string_view productId) const;
    Text GetISOCurrencySymbol(std::string_view productId) const;  // the currency code
    bool ProductIdExists(std::string_view productId) const { return GetPrice(productId); }
    const List<PurchasePriceDto>& GetPurchasePriceDtos() const { return _prices; }

  private:
    List<PurchasePriceDto> _prices;
};

}  // namespace bingo
