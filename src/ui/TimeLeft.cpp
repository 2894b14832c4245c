#include "ui/TimeLeft.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "foundation/text/StringFormatter.h"

namespace bingo {
namespace {

using std::chrono::days;

std::pair<std::int64_t, std::string> CountDays(TimeSpan left) {
    return {left / days(1),
            BingoService::Localization->Get(left > days(2) ? "DateTime_Days" : "DateTime_Day")};
}

}  // namespace

std::string FormatCountdown(TimeSpan left) {
    return FormatTime(left, 0);
}

std::string DescribeOfferTime(TimeSpan left, const std::string& overKey) {
    const BingoLocalization& texts = *BingoService::Localization;
    if (left <= TimeSpan::zero())
        return texts.Get(overKey);
    if (left < days(2))
        return texts.Get("Popup_StoreInterstitial_Time", {{"[time]", FormatTime(left, 1)}});
    const auto [count, word] = CountDays(left);
    return texts.Get("Popup_StoreInterstitial_TimeLeft", {{"[time]", std::to_string(count) + " " + word}});
}

const std::string& EventTimeText::Describe(TimeSpan left, std::string_view daysKey) {
    if (left >= days(1))
        return LookUp(daysKey, left);
    _madeOf = {};
    return _text = FormatCountdown(left);
}

const std::string& EventTimeText::LookUp(std::string_view key, TimeSpan left) {
    const auto [count, word] = CountDays(left);
    if (const auto parts = std::tie(key, count, word); parts != _madeOf) {
        _text =
            BingoService::Localization->Get(std::string(key), {{"[duration]", count}, {"[measure]", word}});
        _madeOf = parts;
    }
    return _text;
}

}  // namespace bingo
