#pragma once
#include "foundation/Event.h"
#include "gifting/controller/IGiftingController.h"
#include "online/records/BnGifting.h"

namespace bingo {

class BnGiftingClient;
class EventBus;
class ServiceCoppa;
struct BingoClient;

// The game's controller. Each load replaces all gift items, and each answer of the service is told on the bus
// as OnGiftingUpdated. Whatever a listener throws, the callback is called and the flags are cleared.
class BingoGiftingController : public IGiftingController {
  public:
    // Called exactly once. Null: the batch failed, or there was nothing to send, and then at once.
    template <class Answer>
    using OnComplete = std::function<void(const Answer* answer)>;

    BingoGiftingController(RequestFactory& factory, const BingoClient& clients, const Clock& time,
                           EventBus& events, const ServiceCoppa& coppa, float autoRefreshSeconds = 0);

    using IGiftingController::Refresh;
    using IGiftingController::Start;

    void Reset();  // before a start: nothing stays of the player before
    void Start(const StartGiftingSystemResponse& response) override;

    // Within ten seconds of the last one it is done before it returns.
    void Refresh() override;
    void RefreshAtOnce();  // other mail may lie there now: it asks in any case
    bool Refreshing() const { return _refreshing; }
    bool AutoRefreshEnabled = false;
    void Tick(float seconds) override;

    bool HasPendingCommands() const { return !PendingCommands().empty(); }
    void ExecutePendingCommands() override { ExecutePendingCommands(nullptr); }
    void ExecutePendingCommands(OnComplete<SendCollectIgnoreResponse> completeCallback);

    // Collection items travel in a batch of their own, which takes them from the inventory.
    void QueueBatchSendFromInventory(const std::vector<std::int64_t>& recipients, Text message,
                                     std::int64_t giftDefId, bool isRequest);
    bool HasQueuedSendFromInventoryMessages() const { return !_batchSendFromInventoryList.empty(); }
    void ExecuteBatchSendFromInventory(OnComplete<BnGiftCollectionItemResponse> completeCallback);

    // A batch of either kind is on its way, up to the end of its callback. One flag, not a count.
    bool IsWorking() const { return _isWorking; }

  private:
    void LoadInfo() override { AllGiftInfo->LoadInfo(); }
    template <class Answer>
    void Work(ServiceRequest<Answer> batch, OnComplete<Answer> completeCallback);

    BnGiftingClient& _inventoryGifts;
    EventBus& _events;
    const ServiceCoppa& _coppa;
    std::vector<SendGiftDto> _batchSendFromInventoryList;
    bool _refreshing = false;
    bool _isWorking = false;
};

}  // namespace bingo
