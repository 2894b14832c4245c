#include "ui/TimeLeft.h"

#include <gtest/gtest.h>

#include "app/BingoLocalization.h"

namespace bingo {

using namespace std::chrono_literals;

TEST(TimeLeft, TurnsFromDaysToAClock) {
    EventBus bus;
    BingoLocalization texts(bus);
    texts.Add("Popup_StoreInterstitial_Time", "in [time]");
    texts.Add("Popup_StoreInterstitial_TimeLeft", "[time] left");
    texts.Add("DateTime_Day", "day");
    texts.Add("DateTime_Days", "days");

    const std::tuple<TimeSpan, const char*, const char*> cases[] = {{-1h, "00:00:00", "in 00:00:00"},
                                                                    {27h, "1d 03:00", "in 27:00:00"},
                                                                    {48h, "2d 00:00", "2 day left"},
                                                                    {53h, "2d 05:00", "2 days left"}};
    for (const auto& [left, countdown, line] : cases) {
        EXPECT_EQ(FormatCountdown(left), countdown);
        EXPECT_EQ(DescribeTimeLeft(left, texts), line);
    }
}

}  // namespace bingo
