#include "online/clients/GiftingClient.h"

#include <algorithm>
#include <set>

#include "online/clients/ItemTxClient.h"
#include "online/request/MockServiceRequest.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

constexpr GiftResultDto FailedInvalidGiftDef{GiftResult::Failed_InvalidGiftDef, 5};
constexpr GiftResultDto FailedSendLockedItem{GiftResult::Failed_SendLockedItem, 5};
constexpr GiftResultDto FailedRequiresGiftCard{GiftResult::Failed_RequiresGiftCard};
constexpr GiftResultDto FailedSendGiftCardTooMany{GiftResult::Failed_SendGiftCardTooMany};
constexpr GiftResultDto FailedSendGiftCard{GiftResult::Failed_SendGiftCard};

template <class Request>
GiftingClient::GiftIds IdsOf(const std::shared_ptr<Request>& part) {
    return part ? part->giftInstanceIds : GiftingClient::GiftIds();
}

int GetShortestWaitTime(const SendGiftResponse* response) {
    if (!response || response->perGiftResults.empty())
        return GiftingClient::HardcodedFallbackThrottle;
    const GiftResultDto soonest =
        std::ranges::min(response->perGiftResults, {}, &GiftResultDto::timeUntilNextSend);
    return std::max(soonest.timeUntilNextSend, GiftingClient::HardcodedFallbackThrottle);
}

}  // namespace

GiftingClient::GiftingClient(RequestFactory& factory, ItemTxClient& items, const Clock& time)
    : _factory(factory), _items(items), _time(time), _nextSendAllowed(time.RealTime()) {}

void GiftingClient::Reset() {
    Cache = {};
    LastRefreshResponse = {};
    _lastRefresh.reset();
    _nextSendAllowed = _time.RealTime();
    _lastGiftCardDtos = List<GiftCardDto>();
}

// --- The mailbox ---

ServiceRequest<StartGiftingSystemResponse> GiftingClient::StartSystem() {
    return _factory.Call(StartGiftingSystemRequest())
        .WithSuccessHandler([this](const StartGiftingSystemResponse& response) {
            LastRefreshResponse = response.gifts ? *response.gifts : RefreshGiftingSystemResponse();
            _lastRefresh = _time.RealTime();
            Cache.UpdateCache(response);
        });
}

ServiceRequest<RefreshGiftingSystemResponse> GiftingClient::RefreshGiftingSystem() {
    if (_lastRefresh && _time.RealTime() < *_lastRefresh + RefreshThrottle)
        return MockServiceRequest<RefreshGiftingSystemResponse>().WithMockSuccess(LastRefreshResponse);

    return _factory.Call(RefreshGiftingSystemRequest())
        .WithSuccessHandler([this](const RefreshGiftingSystemResponse& response) {
            LastRefreshResponse = response;
            _lastRefresh = _time.RealTime();
            _lastGiftCardDtos = response.giftCards;
            Cache.UpdateCache(response);
        });
}

// --- Collecting and ignoring ---

ServiceRequest<SendCollectIgnoreResponse> GiftingClient::SendCollectIgnoreBatch(
    const SendCollectIgnoreRequest& batch) {
    return _factory.Call(batch).WithSuccessHandler([this, batch](const SendCollectIgnoreResponse& response) {
        TakeCollected(IdsOf(batch.collectGiftRequest), response.collectGiftResponse.get());
        if (response.collectAndGiftBackResponse)
            TakeCollected(IdsOf(batch.collectAndGiftBackRequest),
                          response.collectAndGiftBackResponse->collectionResponse.get());
        if (response.ignoreGiftResponse)
            RemoveSucceeded(IdsOf(batch.ignoreGiftRequest), response.ignoreGiftResponse->results);
        TakeCollected(IdsOf(batch.giftRequestsToConsume), response.consumedGiftRequests.get());
        if (batch.sendGifts && !batch.sendGifts->gifts.empty())
            DelayNextSend(response.sendGiftResponse.get());
    });
}

ServiceRequest<IgnoreGiftResponse> GiftingClient::IgnoreGifts(const GiftIds& giftInstanceIds) {
    return _factory.Call(IgnoreGiftRequest{giftInstanceIds})
        .WithSuccessHandler([this, giftInstanceIds](const IgnoreGiftResponse& response) {
            RemoveSucceeded(giftInstanceIds, response.results);
        });
}

ServiceRequest<CollectGiftResponse> GiftingClient::CollectGift(const GiftIds& giftInstanceIds) {
    return _factory.Call(CollectGiftRequest{giftInstanceIds})
        .WithSuccessHandler([this, giftInstanceIds](const CollectGiftResponse& response) {
            TakeCollected(giftInstanceIds, &response);
        });
}

ServiceRequest<CollectAndGiftBackResponse> GiftingClient::CollectAndGiftBack(
    const GiftIds& giftInstanceIds, const List<SendGiftDto>& giftsToSend) {
    return _factory.Call(CollectGiftAndGiftBackRequest{giftInstanceIds, giftsToSend})
        .WithSuccessHandler([this, giftInstanceIds](const CollectAndGiftBackResponse& response) {
            TakeCollected(giftInstanceIds, response.collectionResponse.get());
        });
}

void GiftingClient::RemoveSucceeded(const GiftIds& sent, const List<GiftResult>& results) {
    for (std::size_t i = 0; i < std::min(sent.size(), results.size()); ++i)
        if (results[i] == GiftResult::Success)
            Cache.RemoveGiftsFromCache(sent[i]);
}

void GiftingClient::TakeCollected(const GiftIds& sent, const CollectGiftResponse* response) {
    if (!response)
        return;
    RemoveSucceeded(sent, response->results);
    for (const ItemTxResponse::TxOutputDto& output : response->itemTxOutputs)
        _items.UpdateUserCache(output);
    for (const ItemTxResponse::TxOutputDto& output : response->recovery)
        _items.UpdateUserCache(output);
}

// --- Sending ---

ServiceRequest<SendGiftResponse> GiftingClient::SendGift(const List<SendGiftDto>& gifts,
                                                         const List<SendGiftCardDto>& giftCards) {
    SendGiftResponse refusal{_lastGiftCardDtos, std::vector<GiftResultDto>(gifts.size()),
                             std::vector<GiftResultDto>(giftCards.size())};

    if (const double secondsLeft = _nextSendAllowed - _time.RealTime(); secondsLeft > 0) {
        const GiftResultDto tooSoon{GiftResult::Failed_ThrottleTimeNotExpired,
                                    std::int32_t(std::min(secondsLeft + 0.5, double(INT32_MAX)))};
        std::ranges::fill(refusal.perGiftResults, tooSoon);
        std::ranges::fill(refusal.perGiftCardResults, tooSoon);
    } else if (ValidGiftDefsAndCheckLockedItems(gifts, giftCards, refusal.perGiftResults,
                                                refusal.perGiftCardResults)) {
        // Sends absent lists as empty ones.
        const SendGiftRequest request{std::vector(gifts.begin(), gifts.end()),
                                      std::vector(giftCards.begin(), giftCards.end())};
        return _factory.Call(request).WithSuccessHandler(
            [this](const SendGiftResponse& response) { DelayNextSend(&response); });
    }
    return MockServiceRequest<SendGiftResponse>().WithMockSuccess(refusal);
}

// Counts from when sending was last allowed, not from now: after a pause, several sends may follow at once.
void GiftingClient::DelayNextSend(const SendGiftResponse* response) {
    _nextSendAllowed += GetShortestWaitTime(response);
}

bool GiftingClient::ValidGiftDefsAndCheckLockedItems(const List<SendGiftDto>& gifts,
                                                     const List<SendGiftCardDto>& giftCards,
                                                     List<GiftResultDto>& giftResults,
                                                     List<GiftResultDto>& giftCardResults) const {
    const auto fail = [&](List<GiftResultDto>& results, const GiftResultDto& fault) {
        (&results == &giftResults ? giftCardResults : giftResults).clear();
        std::ranges::fill(results, fault);
        return false;
    };

    for (const SendGiftDto& gift : gifts) {
        const GiftDefDto* giftDef = Cache.giftDefs.Find(gift.giftDef_id);
        if (!giftDef)
            return fail(giftResults, FailedInvalidGiftDef);
        if (!ItemUnlockCheck(*giftDef))
            return fail(giftResults, FailedSendLockedItem);
        if (giftDef->requiresGiftCard)
            return fail(giftResults, FailedRequiresGiftCard);
    }

    if (giftCards.size() > Cache.giftCards.size())
        return fail(giftCardResults, FailedSendGiftCardTooMany);
    std::set<std::int64_t> named;
    for (const SendGiftCardDto& card : giftCards) {
        if (!Cache.giftCards.ContainsKey(card.giftCard_id))
            return fail(giftCardResults, FailedSendGiftCard);
        if (!named.insert(card.giftCard_id).second)
            return fail(giftCardResults, FailedSendGiftCardTooMany);
    }
    return true;
}

bool GiftingClient::ItemUnlockCheck(const GiftDefDto& giftDef) const {
    return !giftDef.unlockedBy_itemDef_id || _items.GetItemDefQuantity(*giftDef.unlockedBy_itemDef_id) > 0;
}

}  // namespace bingo
