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

// The days hang on lines. A hidden day ends its line, and the next one begins another.
enum class SegmentType { Start, Middle, End };

struct StreakDay {
    std::int32_t Day = 0;
    StreakReward Reward;  // the first that its transaction gives; without one, that of the day before
    bool IsNewReward = false;
    bool IsClaimed = false;
    bool IsRewardHidden = false;
    bingo::SegmentType SegmentType = SegmentType::Start;
};

// What the calendar shows.
struct StreakCalendar {
    static StreakCalendar Of(const DailyRewardsController& streak);

    std::vector<StreakDay> Days;
    int TodayIndex = -1;               // -1: he is on none of them
    std::vector<StreakReward> Totals;  // of the day and for his friends, by item; none when nothing is new
};

}  // namespace bingo
