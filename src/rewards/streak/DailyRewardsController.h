#pragma once
#include "foundation/Routine.h"
#include "foundation/fields/Value.h"
#include "online/clients/DailyRewardClient.h"

namespace bingo {

// The player's streak of daily visits. The services keep it and pay its rewards. The game only shows it, and
// asks them to repair or restart a broken one.
class DailyRewardsController {
  public:
    static constexpr auto PolicyName = "default";

    explicit DailyRewardsController(DailyRewardClient& client) : Client(client) {}

    StartDailyRewardRequest CreateStartRequest() const;  // part of the start request
    void Init(const StartDailyRewardResponse* start);  // call with its response; if null, no streak is shown

    // Runs on the map: offers to repair a broken streak, then shows the calendar, once per login and once per
    // new day. A repair that got no response is resumed the next time.
    Routine<> StartDailyRewardsFlow();
    bool RequiresRestart() const { return GetToday() > _startedOn; }  // a day has begun since the last start
    bool HasTriedToday() const { return GetToday() <= _triedOn; }

    void SetResult(DailyRewardResult result);
    bool RewardAvailable() const { return StartResult == DailyRewardResult::Success; }
    const DrSequenceDto* GetCurrentSequence() const;
    Value GetSequenceRewardMeta(std::int32_t streakSequence) const;  // null if missing or unreadable
    int GetCurrentFriendBonusTier(int friendCount) const;            // -1 if none
    int GetFriendBonusItemQuantity(int bonusTier) const;

    DailyRewardClient& Client;
    DailyRewardResult StartResult = DailyRewardResult::Failed_StartSystem;
    int FriendCount = 0;
    std::vector<ItemTxParamDto> CurrentDayRewards, CurrentSocialRewards;

  private:
    // How a broken streak was settled. Undecided: the services haven't responded for certain yet.
    enum class Settlement { Settled, Refused, Undecided };
    Routine<> DoAdWatchRepairStreak();
    Routine<bool> DoRestartFlow();
    Routine<> ShowCalendar();
    template <class Response>
    Routine<Settlement> SettleBreak(ServiceRequest<Response> request, bool awaitsReport = false);

    Date GetToday() const;  // the start of the day; FirstDate without a streak

    std::map<std::int32_t, Value> _rewardMetaBySequence;
    Date _startedOn, _triedOn;
    bool _isDue = false;
    bool _hasWatchedAdvert = false;  // for a repair that is still pending
};

}  // namespace bingo
