#pragma once
#include <cstdint>
#include <vector>

namespace bingo {

class DailyRewardsController;
class Label;
class Sprite;

// A quantity of one item.
struct StreakReward {
    std::int64_t ItemDefId = 0;
    std::int32_t Quantity = 0;

    void Show(Label& quantity, Sprite& icon) const;
};

// A day's place on its line. A hidden day ends the line, and the next day begins another.
enum class SegmentType { Start, Middle, End };

struct StreakDay {
    std::int32_t Day = 0;
    StreakReward Reward;  // the first that its transaction gives; if none, that of the day before
    bool IsNewReward = false;
    bool IsClaimed = false;
    bool IsRewardHidden = false;
    bingo::SegmentType SegmentType = SegmentType::Start;
};

// What the calendar shows.
struct StreakCalendar {
    static StreakCalendar Of(const DailyRewardsController& streak);

    std::vector<StreakDay> Days;
    int TodayIndex = -1;               // -1 if the streak is on none of the Days
    std::vector<StreakReward> Totals;  // today's reward and friend bonus, by item; empty if nothing is new
};

}  // namespace bingo
