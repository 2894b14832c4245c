#pragma once
#include "foundation/Clock.h"
#include "online/clients/GiftingCache.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ItemTxClient;
class RequestFactory;

// Sends, collects and ignores gifts, and keeps the mailbox and the player's items in step with the answers.
class GiftingClient {
  public:
    using GiftIds = List<std::int64_t>;

    static constexpr int HardcodedFallbackThrottle = 5;  // seconds between two sends, at least
    static constexpr double RefreshThrottle = 10;        // and between two refreshes

    GiftingClient(RequestFactory& factory, ItemTxClient& items, const Clock& time);

    GiftingCache Cache;
    RefreshGiftingSystemResponse LastRefreshResponse;
    double NextSendAllowed() const { return _nextSendAllowed; }  // by the clock's RealTime
    void Reset();                                                // as new, for another player

    ServiceRequest<StartGiftingSystemResponse> StartSystem();
    // Within the throttle nothing is sent: the last answer comes again, and the cache stays as it is.
    ServiceRequest<RefreshGiftingSystemResponse> RefreshGiftingSystem();
    void EndRefreshThrottle() { _lastRefresh.reset(); }

    // Any of what follows, in one call and unchecked. Its `refreshResponse` is left to the caller.
    ServiceRequest<SendCollectIgnoreResponse> SendCollectIgnoreBatch(const SendCollectIgnoreRequest& batch);

    ServiceRequest<IgnoreGiftResponse> IgnoreGifts(const GiftIds& giftInstanceIds);
    ServiceRequest<CollectGiftResponse> CollectGift(const GiftIds& giftInstanceIds);
    ServiceRequest<CollectAndGiftBackResponse> CollectAndGiftBack(const GiftIds& giftInstanceIds,
                                                                  const List<SendGiftDto>& giftsToSend);
    // What comes too soon or can't be right is refused here, in an answer like that of the service.
    ServiceRequest<SendGiftResponse> SendGift(const List<SendGiftDto>& gifts,
                                              const List<SendGiftCardDto>& giftCards);

    // The first fault fills all results of its kind. There are none of the other, which isn't sent either.
    bool ValidGiftDefsAndCheckLockedItems(const List<SendGiftDto>& gifts,
                                          const List<SendGiftCardDto>& giftCards,
                                          List<GiftResultDto>& giftResults,
                                          List<GiftResultDto>& giftCardResults) const;
    bool ItemUnlockCheck(const GiftDefDto& giftDef) const;

  private:
    void RemoveSucceeded(const GiftIds& sent, const List<GiftResult>& results);
    void TakeCollected(const GiftIds& sent, const CollectGiftResponse* answer);
    void DelayNextSend(const SendGiftResponse* answer);

    RequestFactory& _factory;
    ItemTxClient& _items;
    const Clock& _time;
    std::optional<double> _lastRefresh;  // by RealTime too: a pause is no date
    double _nextSendAllowed;
    List<GiftCardDto> _lastGiftCardDtos;
};

}  // namespace bingo
