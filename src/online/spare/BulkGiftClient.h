#pragma once
#include "online/records/BulkGift.h"

namespace bingo {

class ItemTxClient;

// Gifts to all players, already granted by the services. They are kept here until the player has seen them.
class BulkGiftClient {
  public:
    explicit BulkGiftClient(ItemTxClient& items) : _items(items) {}

    void CacheGiftsCollected(const List<BulkGiftDto>& gifts);
    std::optional<BulkGiftDto> GetNextGiftCollected() const;
    static BulkGiftMeta GetBulkGiftMeta(const BulkGiftDto& gift);  // throws if the meta is invalid

    // Removes the gift with the same id, if there is one. With updateUserCache, adds it to the inventory.
    void RemoveGiftCollected(const BulkGiftDto& gift, bool updateUserCache);
    void RemoveGiftCollectedAndUpdateUserCache(const BulkGiftDto& gift) { RemoveGiftCollected(gift, true); }
    void RemoveAllGiftsCollected(bool updateUserCache);
    void RemoveAllGiftsCollectedAndUpdateUserCache() { RemoveAllGiftsCollected(true); }

    std::vector<BulkGiftDto> cacheGiftsCollected;

  private:
    ItemTxClient& _items;
};

}  // namespace bingo
