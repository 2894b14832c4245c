#pragma once
#include "online/records/BulkGift.h"

namespace bingo {

class ItemTxClient;

// Gifts to everybody that the services have booked already. They wait here until the player has seen them,
// and only then show in his inventory.
class BulkGiftClient {
  public:
    explicit BulkGiftClient(ItemTxClient& items) : _items(items) {}

    void CacheGiftsCollected(const List<BulkGiftDto>& gifts);
    std::optional<BulkGiftDto> GetNextGiftCollected() const;
    static BulkGiftMeta GetBulkGiftMeta(const BulkGiftDto& gift);  // throws when it can't be read

    // A gift is found by its id. One that doesn't wait changes nothing.
    void RemoveGiftCollected(const BulkGiftDto& gift, bool updateUserCache);
    void RemoveGiftCollectedAndUpdateUserCache(const BulkGiftDto& gift) { RemoveGiftCollected(gift, true); }
    void RemoveAllGiftsCollected(bool updateUserCache);
    void RemoveAllGiftsCollectedAndUpdateUserCache() { RemoveAllGiftsCollected(true); }

    std::vector<BulkGiftDto> cacheGiftsCollected;

  private:
    ItemTxClient& _items;
};

}  // namespace bingo
