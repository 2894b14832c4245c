#include "online/spare/BulkGiftClient.h"

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "online/clients/ItemTxClient.h"

namespace bingo {

void BulkGiftClient::CacheGiftsCollected(const List<BulkGiftDto>& gifts) {
    cacheGiftsCollected.insert(cacheGiftsCollected.end(), gifts.begin(), gifts.end());
}

std::optional<BulkGiftDto> BulkGiftClient::GetNextGiftCollected() const {
    return cacheGiftsCollected.empty() ? std::nullopt : std::optional(cacheGiftsCollected.front());
}

BulkGiftMeta BulkGiftClient::GetBulkGiftMeta(const BulkGiftDto& gift) {
    return FromJson<BulkGiftMeta>(gift.meta);
}

void BulkGiftClient::RemoveGiftCollected(const BulkGiftDto& gift, bool updateUserCache) {
    const auto waiting = std::ranges::find(cacheGiftsCollected, gift.id, &BulkGiftDto::id);
    if (waiting == cacheGiftsCollected.end())
        return;

    const auto output = waiting->itemTxOutput;
    cacheGiftsCollected.erase(waiting);  // first, since handlers of the update may get the next gift
    if (updateUserCache && output)
        _items.UpdateUserCache(*output);
}

void BulkGiftClient::RemoveAllGiftsCollected(bool updateUserCache) {
    while (const auto gift = GetNextGiftCollected())
        RemoveGiftCollected(*gift, updateUserCache);
}

}  // namespace bingo
