#pragma once
#include "foundation/Event.h"
#include "gifting/controller/IGiftingController.h"
#include "online/records/BnGifting.h"

namespace bingo {

class BnGiftingClient;
class EventBus;
class ServiceCoppa;
struct BingoClient;

// The game's controller. Each load replaces all gift items, and each response to a refresh or a batch sends
// OnGiftingUpdated on the bus. Even if a listener throws, the callback is called and the flags are cleared.
class BingoGiftingController : public IGiftingController {
  public:
    // Called exactly once: with null if the batch failed or, at once, if there was nothing to send.
    template <class Response>
    using OnComplete = std::function<void(const Response* response)>;

    BingoGiftingController(RequestFactory& factory, const BingoClient& clients, const Clock& time,
                           EventBus& events, const ServiceCoppa& coppa, float autoRefreshSeconds = 0);

    using IGiftingController::Refresh;
    using IGiftingController::Start;

    void Reset();  // before a start: clears the data of the previous player
    void Start(const StartGiftingSystemResponse& response) override;

    // Within ten seconds of the last refresh, completes at once without a request.
    void Refresh() override;
    void RefreshAtOnce();  // for new mail: always sends a request, except during another refresh
    bool Refreshing() const { return _refreshing; }
    bool AutoRefreshEnabled = false;
    void Tick(float seconds) override;

    bool HasPendingCommands() const { return !PendingCommands().empty(); }
    void ExecutePendingCommands() override { ExecutePendingCommands(nullptr); }
    void ExecutePendingCommands(OnComplete<SendCollectIgnoreResponse> completeCallback);

    // Collection items are sent in a separate batch, which takes them from the inventory.
    void QueueBatchSendFromInventory(const std::vector<std::int64_t>& recipients, Text message,
                                     std::int64_t giftDefId, bool isRequest);
    bool HasQueuedSendFromInventoryMessages() const { return !_batchSendFromInventoryList.empty(); }
    void ExecuteBatchSendFromInventory(OnComplete<BnGiftCollectionItemResponse> completeCallback);

    // True while a batch of either kind is pending, up to the end of its callback. One flag for both kinds:
    // the first batch to end clears it.
    bool IsWorking() const { return _isWorking; }

  private:
    void LoadInfo() override { AllGiftInfo->LoadInfo(); }
    template <class Response>
    void Work(ServiceRequest<Response> batch, OnComplete<Response> completeCallback);

    BnGiftingClient& _inventoryGifts;
    EventBus& _events;
    const ServiceCoppa& _coppa;
    std::vector<SendGiftDto> _batchSendFromInventoryList;
    bool _refreshing = false;
    bool _isWorking = false;
};

}  // namespace bingo
