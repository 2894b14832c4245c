#pragma once
#include "foundation/Routine.h"
#include "foundation/fields/Value.h"
#include "online/clients/DailyRewardClient.h"

namespace bingo {

// The streak as the game knows it. The services own it and have paid already: here it is only presented, and
// a broken one is repaired or given up.
class DailyRewardsController {
  public:
    static constexpr auto PolicyName = "default";

    explicit DailyRewardsController(DailyRewardClient& client) : Client(client) {}

    StartDailyRewardRequest CreateStartRequest() const;  // for the start call
    void Init(const StartDailyRewardResponse* start);    // with its answer; without one nothing is shown

    // On the map: the repair where one is due, then the calendar. It shows something once after a login, and
    // once on each new day; a question that got no answer comes again.
    Routine<> StartDailyRewardsFlow();
    bool RequiresRestart() const { return GetToday() > _startedOn; }  // a day has begun since the last start
    bool HasTriedToday() const { return GetToday() <= _triedOn; }

    void SetResult(DailyRewardResult result);
    bool RewardAvailable() const { return StartResult == DailyRewardResult::Success; }
    const DrSequenceDto* GetCurrentSequence() const;
    Value GetSequenceRewardMeta(std::int32_t streakSequence) const;  // null without a readable one
    int GetCurrentFriendBonusTier(int friendCount) const;            // -1: none
    int GetFriendBonusItemQuantity(int bonusTier) const;

    DailyRewardClient& Client;
    DailyRewardResult StartResult = DailyRewardResult::Failed_StartSystem;
    int FriendCount = 0;
    std::vector<ItemTxParamDto> CurrentDayRewards, CurrentSocialRewards;

  private:
    enum class Settlement { Settled, Refused, Unheard };  // of a broken streak, by repair or a new beginning
    Routine<> DoAdWatchRepairStreak();
    Routine<bool> DoRestartFlow();
    Routine<> ShowCalendar();
    template <class Answer>
    Routine<Settlement> SettleBreak(ServiceRequest<Answer> request);

    Date GetToday() const;  // its first moment; the first of all dates while he has no streak

    std::map<std::int32_t, Value> _rewardMetaBySequence;
    Date _startedOn, _triedOn;
    bool _isDue = false;
    bool _hasWatchedAdvert = false;  // and his streak is still to be repaired with it
};

}  // namespace bingo
