#pragma once
#include "online/records/Gifting.h"

namespace bingo {

// All that the gift service has told, in the order in which it told it.
class GiftingCache {
  public:
    template <class Value>
    using ById = XDictionary<std::int64_t, Value>;

    // What may be given. Each start replaces it.
    ById<GiftDefDto> giftDefs;
    ById<std::vector<std::int64_t>> giftBacks;  // what may be sent back, by the definition received
    ById<std::vector<GiftDefTagDto>> giftDefTagsByGiftDefId;
    ById<GiftThrottleDto> giftThrottlesByGiftDefId;
    ById<std::vector<GiftThrottleTagDto>> giftThrottleTagsByGiftThrottleId;

    // The player's mailbox. Cards and senders are never dropped.
    ById<GiftInstanceDto> giftInstances;
    ById<GiftRecentHistoryDto> giftHistory;
    ById<GiftCardDto> giftCards;
    XDictionary<std::string, UserInfo> giftSenders;

    // An answer that says it failed changes nothing, and an absent list of a refresh keeps the old one.
    void UpdateCache(const StartGiftingSystemResponse& start);
    void UpdateCache(const RefreshGiftingSystemResponse& refresh);
    void RemoveGiftsFromCache(std::int64_t giftId) { giftInstances.Remove(giftId); }

    const UserInfo* FindUserInfoForUserId(std::int64_t userId) const;
    GiftThrottleDto GetGlobalThrottle() const;  // for definitions without one of their own
    static GiftThrottleDto GetFallbackThrottle() { return {.waitTimeGift = 5, .waitTimeRequest = 5}; }

  private:
    std::optional<GiftThrottleDto> _globalThrottle;
};

}  // namespace bingo
