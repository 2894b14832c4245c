#include "ui/TimeLeft.h"

#include "app/BingoLocalization.h"
#include "foundation/text/StringFormatter.h"

namespace bingo {

std::string FormatCountdown(TimeSpan left) {
    return FormatTime(left, 0);
}

std::string DescribeTimeLeft(TimeSpan left, const BingoLocalization& localization) {
    constexpr std::chrono::days TwoDays(2);
    if (left < TwoDays)
        return localization.Get("Popup_StoreInterstitial_Time", {{"[time]", FormatTime(left, 1)}});

    const std::string days = std::to_string(std::chrono::duration_cast<std::chrono::days>(left).count());
    const std::string word = localization.Get(left > TwoDays ? "DateTime_Days" : "DateTime_Day");
    return localization.Get("Popup_StoreInterstitial_TimeLeft", {{"[time]", days + " " + word}});
}

}  // namespace bingo
