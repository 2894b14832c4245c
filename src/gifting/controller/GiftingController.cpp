#include "gifting/controller/GiftingController.h"

#include <algorithm>

namespace bingo {

void GiftingController::Start(const StartGiftingSystemResponse& response) {
    _client.Cache.UpdateCache(response);
    AllGiftInfo = std::make_shared<GiftingInfo>(_client.Cache);
    LoadInfo();
}

void GiftingController::Refresh() {
    _client.RefreshGiftingSystem()
        .WithSuccessHandler([this](const RefreshGiftingSystemResponse&) { LoadInfo(); })
        .Execute();
}

void GiftingController::Tick(float seconds) {
    if (!IsDueAfter(seconds))
        return;
    ExecutePendingCommands();
    _autoExecuteTimer = 0;
}

void GiftingController::ExecutePendingCommands() {
    if (PendingCommands().empty())
        return;

    const SendCollectIgnoreRequest batch = TakeBatch();
    _client.SendCollectIgnoreBatch(batch)
        .WithSuccessHandler([this, batch](const SendCollectIgnoreResponse& response) {
            FilterOutSentItems(response, batch.ignoreGiftRequest->giftInstanceIds);
        })
        .Execute();
}

// Ignored gifts are matched by position, collected ones by the service's list of ids.
void GiftingController::FilterOutSentItems(const SendCollectIgnoreResponse& response,
                                           const List<std::int64_t>& giftInstanceIdsToIgnore) {
    if (const auto& ignored = response.ignoreGiftResponse)
        for (std::size_t i = 0; i < std::min(ignored->results.size(), giftInstanceIdsToIgnore.size()); ++i)
            if (ignored->results[i] == GiftResult::Success)
                AllGiftInfo->GiftItems.Remove(giftInstanceIdsToIgnore[i]);

    const auto& sentBack = response.collectAndGiftBackResponse;
    for (const auto& collected :
         {response.collectGiftResponse, sentBack ? sentBack->collectionResponse : nullptr,
          response.consumedGiftRequests})
        if (collected)
            for (const std::int64_t id : collected->collectedGiftInstances)
                AllGiftInfo->GiftItems.Remove(id);
}

}  // namespace bingo
