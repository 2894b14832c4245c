#include "gifting/controller/BingoGiftingController.h"

#include <utility>

#include "app/EventBus.h"
#include "app/Events.h"
#include "foundation/Guard.h"
#include "online/clients/BingoClient.h"
#include "online/clients/BnGiftingClient.h"
#include "player/ServiceCoppa.h"

namespace bingo {

BingoGiftingController::BingoGiftingController(RequestFactory& factory, const BingoClient& clients,
                                               const Clock& time, EventBus& events, const ServiceCoppa& coppa,
                                               float autoRefreshSeconds)
    : IGiftingController(factory, *clients.ItemTxClient, time, autoRefreshSeconds),
      _inventoryGifts(*clients.BnGiftingClient),
      _events(events),
      _coppa(coppa) {}

void BingoGiftingController::Reset() {
    _client.Reset();
    ClearPendingCommands();
    _batchSendFromInventoryList.clear();
    LoadInfo();
}

void BingoGiftingController::Start(const StartGiftingSystemResponse& response) {
    _client.Cache.UpdateCache(response);
    LoadInfo();
}

void BingoGiftingController::Refresh() {
    if (std::exchange(_refreshing, true))
        return;

    _client.RefreshGiftingSystem()
        .WithSuccessHandler([this](const RefreshGiftingSystemResponse&) {
            Guard([this] {
                LoadInfo();
                _events.Send(OnGiftingUpdated());
            });
            _refreshing = false;
        })
        .WithFailureHandler([this](const RequestInfo&) {
            _refreshing = false;
            return false;
        })
        .Execute();
}

void BingoGiftingController::RefreshAtOnce() {
    _client.EndRefreshThrottle();
    Refresh();
}

void BingoGiftingController::Tick(float seconds) {
    if (!AutoRefreshEnabled || _coppa.IsAgeRestricted() || !IsDueAfter(seconds) || _refreshing)
        return;
    Refresh();
    _autoExecuteTimer = 0;
}

// --- The two batches ---

void BingoGiftingController::ExecutePendingCommands(OnComplete<SendCollectIgnoreResponse> completeCallback) {
    if (!HasPendingCommands()) {
        if (completeCallback)
            completeCallback(nullptr);
        return;
    }

    auto batch = _client.SendCollectIgnoreBatch(TakeBatch());
    batch.WithSuccessHandler([this](const SendCollectIgnoreResponse& response) {
        if (response.refreshResponse)
            Refresh(*response.refreshResponse);
    });
    Work(batch, completeCallback);
}

void BingoGiftingController::QueueBatchSendFromInventory(const std::vector<std::int64_t>& recipients,
                                                         Text message, std::int64_t giftDefId,
                                                         bool isRequest) {
    for (const std::int64_t recipient : recipients)
        _batchSendFromInventoryList.push_back({giftDefId, recipient, isRequest, message});
}

void BingoGiftingController::ExecuteBatchSendFromInventory(
    OnComplete<BnGiftCollectionItemResponse> completeCallback) {
    if (!HasQueuedSendFromInventoryMessages()) {
        if (completeCallback)
            completeCallback(nullptr);
        return;
    }

    auto batch = _inventoryGifts.SendFromInventory(std::exchange(_batchSendFromInventoryList, {}));
    batch.WithSuccessHandler([this](const BnGiftCollectionItemResponse& response) {
        if (response.TxOutput)
            _events.Send(OnInventoryUpdated());
    });
    Work(batch, completeCallback);
}

// Each step is a handler of its own, and so runs even if the one before has thrown.
template <class Response>
void BingoGiftingController::Work(ServiceRequest<Response> batch, OnComplete<Response> completeCallback) {
    const auto finish = [this, completeCallback](const Response* response) {
        if (completeCallback)
            Guard([&] { completeCallback(response); });
        _isWorking = false;
    };

    _isWorking = true;
    batch.WithSuccessHandler([this](const Response&) { _events.Send(OnGiftingUpdated()); })
        .WithSuccessHandler([finish](const Response& response) { finish(&response); })
        .WithFailureHandler([finish](const RequestInfo&) {
            finish(nullptr);
            return false;
        })
        .Execute();
}

}  // namespace bingo
