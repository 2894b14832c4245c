#include "store/purchase/PriceListProvider.h"

#include <fmt/format.h>

#include <cmath>

namespace bingo {
namespace {

// U+200F keeps the full stop in its place in symbols that are read from right to left.
constexpr std::pair<std::string_view, std::string_view> Symbols[] = {
    {"SAR", "ر.س.\u200F"}, {"BGN", "лв."},        {"EUR", "€"},          {"TWD", "NT$"},
    {"CZK", "Kč"},         {"DKK", "kr."},        {"USD", "$"},          {"ILS", "₪"},
    {"HUF", "Ft"},         {"ISK", "kr."},        {"JPY", "¥"},          {"KRW", "₩"},
    {"NOK", "kr"},         {"PLN", "zł"},         {"BRL", "R$"},         {"CHF", "fr."},
    {"RON", "lei"},        {"RUB", "₽"},          {"HRK", "kn"},         {"ALL", "Lek"},
    {"SEK", "kr"},         {"THB", "฿"},          {"TRY", "₺"},          {"PKR", "Rs"},
    {"IDR", "Rp"},         {"UAH", "₴"},          {"BYR", "р."},         {"TJS", "т.р."},
    {"IRR", "ريال"},       {"VND", "₫"},          {"AMD", "դր."},        {"AZN", "₼"},
    {"MKD", "ден."},       {"ZAR", "R"},          {"GEL", "₾"},          {"INR", "₹"},
    {"MYR", "RM"},         {"KZT", "Т"},          {"KGS", "сом"},        {"KES", "S"},
    {"TMT", "m."},         {"UZS", "so'm"},       {"MNT", "₮"},          {"CNY", "¥"},
    {"GBP", "£"},          {"KHR", "៛"},          {"LAK", "₭"},          {"SYP", "ل.س.\u200F"},
    {"LKR", "රු."},         {"CAD", "$"},          {"CDN", "$"},          {"ETB", "ETB"},
    {"NPR", "रु"},          {"AFN", "؋"},          {"PHP", "PhP"},        {"MVR", "ރ."},
    {"NIO", "N"},          {"BOB", "$b"},         {"CLP", "$"},          {"NZD", "$"},
    {"GTQ", "Q"},          {"RWF", "RWF"},        {"XOF", "XOF"},        {"IQD", "د.ع.\u200F"},
    {"MXN", "$"},          {"CSD", "Din."},       {"BND", "$"},          {"BDT", "৳"},
    {"DZD", "DZD"},        {"EGP", "ج.م.\u200F"}, {"HKD", "HK$"},        {"AUD", "$"},
    {"PEN", "S/."},        {"LYD", "د.ل.\u200F"}, {"SGD", "$"},          {"BAM", "KM"},
    {"MOP", "MOP"},        {"CRC", "₡"},          {"MAD", "د.م.\u200F"}, {"PAB", "B/."},
    {"TND", "د.ت.\u200F"}, {"DOP", "RD$"},        {"OMR", "ر.ع.\u200F"}, {"JMD", "J$"},
    {"VEF", "Bs. F."},     {"YER", "ر.ي.\u200F"}, {"COP", "$"},          {"RSD", "Din."},
    {"BZD", "BZ$"},        {"JOD", "د.ا.\u200F"}, {"TTD", "TT$"},        {"ARS", "$"},
    {"LBP", "ل.ل.\u200F"}, {"ZWL", "Z$"},         {"KWD", "د.ك.\u200F"}, {"AED", "د.إ.\u200F"},
    {"UYU", "$U"},         {"BHD", "د.ب.\u200F"}, {"PYG", "Gs"},         {"QAR", "ر.ق.\u200F"},
    {"HNL", "L."}};

// Of the game's locales, only French writes prices differently from English.
std::string FormatMoney(float amount, std::string_view symbol, bool isFrench) {
    constexpr auto Space = "\u00A0";
    const long long cents = std::llround(std::abs(double(amount)) * 100);
    std::string number = std::to_string(cents / 100);
    for (int place = int(number.size()) - 3; place > 0; place -= 3)
        number.insert(place, isFrench ? Space : ",");
    const char* const sign = amount < 0 ? "-" : "";
    return isFrench ? fmt::format("{}{},{:02}{}{}", sign, number, cents % 100, Space, symbol)
                    : fmt::format("{}{}{}.{:02}", sign, symbol, number, cents % 100);
}

}  // namespace

std::optional<std::string_view> CurrencyTools::TryGetCurrencySymbol(std::string_view code) {
    for (const auto& [known, symbol] : Symbols)
        if (known == code)
            return symbol;
    return std::nullopt;
}

const PurchasePriceDto* PriceListProvider::GetPrice(std::string_view productId) const {
    return FindBy(_prices, &PurchasePriceDto::Sku, productId);
}

Text PriceListProvider::GetLocalizedPrice(std::string_view productId, std::string_view locale) const {
    const PurchasePriceDto* const price = GetPrice(productId);
    if (!price)
        return {};
    return FormatMoney(price->Price, CurrencyTools::TryGetCurrencySymbol(price->Currency).value_or("$"),
                       locale.starts_with("fr"));
}

Text PriceListProvider::GetISOCurrencySymbol(std::string_view productId) const {
    const PurchasePriceDto* const price = GetPrice(productId);
    return price ? price->Currency : Text();
}

}  // namespace bingo
