#pragma once
#include "foundation/Clock.h"
#include "online/clients/GiftingCache.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ItemTxClient;
class RequestFactory;

// Sends, collects and ignores gifts, and updates the mailbox and the player's items from the responses.
class GiftingClient {
  public:
    using GiftIds = List<std::int64_t>;

    static constexpr int HardcodedFallbackThrottle = 5;  // minimum seconds a send adds to NextSendAllowed
    static constexpr double RefreshThrottle = 10;        // minimum seconds between refreshes

    GiftingClient(RequestFactory& factory, ItemTxClient& items, const Clock& time);

    GiftingCache Cache;
    RefreshGiftingSystemResponse LastRefreshResponse;
    double NextSendAllowed() const { return _nextSendAllowed; }  // by the clock's RealTime
    void Reset();                                                // forgets everything, for another player

    ServiceRequest<StartGiftingSystemResponse> StartSystem();
    // Within RefreshThrottle of StartSystem or the last refresh, sends nothing: the handlers get the last
    // response again, and the cache stays as it is.
    ServiceRequest<RefreshGiftingSystemResponse> RefreshGiftingSystem();
    void EndRefreshThrottle() { _lastRefresh.reset(); }

    // Combines any of the operations below in one request, without the checks of SendGift. Callers must
    // handle the response's `refreshResponse`.
    ServiceRequest<SendCollectIgnoreResponse> SendCollectIgnoreBatch(const SendCollectIgnoreRequest& batch);

    ServiceRequest<IgnoreGiftResponse> IgnoreGifts(const GiftIds& giftInstanceIds);
    ServiceRequest<CollectGiftResponse> CollectGift(const GiftIds& giftInstanceIds);
    ServiceRequest<CollectAndGiftBackResponse> CollectAndGiftBack(const GiftIds& giftInstanceIds,
                                                                  const List<SendGiftDto>& giftsToSend);
    // Refuses invalid or premature gifts without sending them, in a response like that of the services.
    ServiceRequest<SendGiftResponse> SendGift(const List<SendGiftDto>& gifts,
                                              const List<SendGiftCardDto>& giftCards);

    // Returns false at the first invalid gift or card. Its fault becomes the result of all gifts or all
    // cards, and the other list of results is emptied.
    bool ValidGiftDefsAndCheckLockedItems(const List<SendGiftDto>& gifts,
                                          const List<SendGiftCardDto>& giftCards,
                                          List<GiftResultDto>& giftResults,
                                          List<GiftResultDto>& giftCardResults) const;
    bool ItemUnlockCheck(const GiftDefDto& giftDef) const;

  private:
    void RemoveSucceeded(const GiftIds& sent, const List<GiftResult>& results);
    void TakeCollected(const GiftIds& sent, const CollectGiftResponse* response);
    void DelayNextSend(const SendGiftResponse* response);

    RequestFactory& _factory;
    ItemTxClient& _items;
    const Clock& _time;
    std::optional<double> _lastRefresh;  // by RealTime, since the player may change the date
    double _nextSendAllowed;
    List<GiftCardDto> _lastGiftCardDtos;
};

}  // namespace bingo
