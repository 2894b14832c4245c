#pragma once
#include "gifting/controller/IGiftingController.h"

namespace bingo {

// The plain controller, for a host without the game's bus; the game itself doesn't use it. Its gift items
// stay the same objects from load to load, until a batch has dealt with them. It tells nobody of an answer.
class GiftingController : public IGiftingController {
  public:
    // Sends the queue automatically each time that many seconds of Tick have passed; with 0, never.
    GiftingController(RequestFactory& factory, ItemTxClient& items, const Clock& time,
                      float autoExecuteSeconds)
        : IGiftingController(factory, items, time, autoExecuteSeconds) {}

    using IGiftingController::Refresh;
    using IGiftingController::Start;

    void Start(const StartGiftingSystemResponse& response) override;  // with a new AllGiftInfo
    void Refresh() override;
    void ExecutePendingCommands() override;
    void Tick(float seconds) override;

  private:
    void LoadInfo() override { AllGiftInfo->LoadInfoKeepingItems(); }
    void FilterOutSentItems(const SendCollectIgnoreResponse& answer,
                            const List<std::int64_t>& giftInstanceIdsToIgnore);
};

}  // namespace bingo
