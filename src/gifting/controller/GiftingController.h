#pragma once
#include "gifting/controller/IGiftingController.h"

namespace bingo {

// The plain controller, for programs without the game's event bus; the game itself doesn't use it. Its gift
// items stay the same objects from refresh to refresh, until a batch has handled them. Neither refreshes nor
// batches notify anybody.
class GiftingController : public IGiftingController {
  public:
    // Sends the queue whenever Tick has counted `autoExecuteSeconds`; never if that is 0.
    GiftingController(RequestFactory& factory, ItemTxClient& items, const Clock& time,
                      float autoExecuteSeconds)
        : IGiftingController(factory, items, time, autoExecuteSeconds) {}

    using IGiftingController::Refresh;
    using IGiftingController::Start;

    void Start(const StartGiftingSystemResponse& response) override;  // replaces AllGiftInfo
    void Refresh() override;
    void ExecutePendingCommands() override;
    void Tick(float seconds) override;

  private:
    void LoadInfo() override { AllGiftInfo->LoadInfoKeepingItems(); }
    void FilterOutSentItems(const SendCollectIgnoreResponse& response,
                            const List<std::int64_t>& giftInstanceIdsToIgnore);
};

}  // namespace bingo
