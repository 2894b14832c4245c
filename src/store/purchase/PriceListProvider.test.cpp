#include "store/purchase/PriceListProvider.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(PriceListProvider, FormatsPricesByLocaleAndCurrency) {
    const PriceListProvider prices(
        {{1, "small", 4.99F, "EUR"}, {2, "large", 1200, "JPY"}, {3, "odd", 3, "eur"}});
    EXPECT_EQ(prices.GetLocalizedPrice("small", "en-US"), "€4.99");
    EXPECT_EQ(prices.GetLocalizedPrice("large", "es-MX"), "¥1,200.00");
    EXPECT_EQ(prices.GetLocalizedPrice("large", "fr-CA"), "1\u00A0200,00\u00A0¥");
    EXPECT_EQ(prices.GetLocalizedPrice("odd", "en-US"), "$3.00");
    EXPECT_EQ(prices.GetISOCurrencySymbol("small"), "EUR");
    EXPECT_TRUE(prices.GetLocalizedPrice("none", "en-US").IsAbsent());
    EXPECT_FALSE(prices.ProductIdExists("none"));
}

}  // namespace bingo
