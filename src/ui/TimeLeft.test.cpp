#include "ui/TimeLeft.h"

#include <gtest/gtest.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"

namespace bingo {

using namespace std::chrono_literals;

TEST(TimeLeft, SwitchesFromDaysToAClock) {
    EventBus bus;
    Registered<BingoLocalization> texts{BingoService::Localization, bus};
    texts->Add("Popup_StoreInterstitial_Time", "in [time]");
    texts->Add("Popup_StoreInterstitial_TimeLeft", "[time] left");
    texts->Add("Days", "[duration] [measure]");
    texts->Add("DateTime_Day", "day");
    texts->Add("DateTime_Days", "days");

    const std::tuple<TimeSpan, const char*, const char*, const char*> cases[] = {
        {77h, "3d 05:00", "3 days left", "3 days"},        {53h, "2d 05:00", "2 days left", "2 days"},
        {48h, "2d 00:00", "2 day left", "2 day"},          {24h, "1d 00:00", "in 24:00:00", "1 day"},
        {23h + 5s, "23:00:05", "in 23:00:05", "23:00:05"}, {-1h, "00:00:00", "Over", "00:00:00"},
        {27h, "1d 03:00", "in 27:00:00", "1 day"}};
    EventTimeText eventTime;
    for (const auto& [left, countdown, offer, event] : cases) {
        EXPECT_EQ(FormatCountdown(left), countdown);
        EXPECT_EQ(DescribeOfferTime(left, "Over"), offer);
        EXPECT_EQ(eventTime.Describe(left, "Days"), event);
    }

    texts->Add("DateTime_Day", "jour");  // another language
    EXPECT_EQ(eventTime.Describe(27h, "Days"), "1 jour");
}

}  // namespace bingo
