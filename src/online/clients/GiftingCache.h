#pragma once
#include "online/records/Gifting.h"

namespace bingo {

// Data from the gift service, in the order received.
class GiftingCache {
  public:
    template <class Value>
    using ById = XDictionary<std::int64_t, Value>;

    // The kinds of gifts and their rules, replaced by each start.
    ById<GiftDefDto> giftDefs;
    ById<std::vector<std::int64_t>> giftBacks;  // definitions to send back, by that of the received gift
    ById<std::vector<GiftDefTagDto>> giftDefTagsByGiftDefId;
    ById<GiftThrottleDto> giftThrottlesByGiftDefId;
    ById<std::vector<GiftThrottleTagDto>> giftThrottleTagsByGiftThrottleId;

    // The player's mailbox. Refreshes add cards and senders, but remove none.
    ById<GiftInstanceDto> giftInstances;
    ById<GiftRecentHistoryDto> giftHistory;
    ById<GiftCardDto> giftCards;
    XDictionary<std::string, UserInfo> giftSenders;

    // Failed responses change nothing. An absent list in a refresh keeps the old one.
    void UpdateCache(const StartGiftingSystemResponse& start);
    void UpdateCache(const RefreshGiftingSystemResponse& refresh);
    void RemoveGiftsFromCache(std::int64_t giftId) { giftInstances.Remove(giftId); }

    const UserInfo* FindUserInfoForUserId(std::int64_t userId) const;
    // Returns the throttle for gifts without one of their own: the last global one received, or the fallback.
    GiftThrottleDto GetGlobalThrottle() const;
    static GiftThrottleDto GetFallbackThrottle() { return {.waitTimeGift = 5, .waitTimeRequest = 5}; }

  private:
    std::optional<GiftThrottleDto> _globalThrottle;
};

}  // namespace bingo
