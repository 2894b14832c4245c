#pragma once
#include "gifting/controller/GiftingCommands.h"
#include "online/clients/GiftingCache.h"

namespace bingo {

// A gift or request that the player has received. Shared, since a row may hold it beyond the next load.
struct GiftItem {
    const GiftInstanceDto Gift;
    const GiftDefDto GiftDef;
    const std::optional<UserInfo> Sender;
    const std::vector<std::int64_t> GiftBacks;  // the definitions that may be sent back for it
    const int SelectedGiftBackIndex = GiftBacks.empty() ? -1 : 0;
    std::optional<GiftingCommand> Command;  // the last one queued for it, unless by QueueCollectAndGiftBack
};

struct GiftCardItem {
    const GiftCardDto GiftCard;
    const GiftDefDto GiftDef;
    std::optional<GiftingCommand> Command;
};

// The mailbox as it was at the last load, oldest gift first. A gift or card of an unknown definition is left
// out.
class GiftingInfo {
  public:
    template <class Value>
    using ById = GiftingCache::ById<Value>;

    explicit GiftingInfo(const GiftingCache& cache)
        : GiftDefs(cache.giftDefs), GiftDefTagsByGiftDefId(cache.giftDefTagsByGiftDefId), _cache(cache) {}

    const ById<GiftDefDto>& GiftDefs;  // these two refer to the cache, and need no load
    const ById<std::vector<GiftDefTagDto>>& GiftDefTagsByGiftDefId;
    ById<std::shared_ptr<GiftItem>> GiftItems;
    ById<std::shared_ptr<GiftCardItem>> GiftCardItems;
    ById<std::vector<GiftRecentHistoryDto>> GiftHistoryByGiftDefId;

    void LoadInfo();  // creates all items anew
    // Keeps all items, even those no longer in the cache. Items still in the cache lose their command.
    void LoadInfoKeepingItems();

  private:
    const GiftingCache& _cache;
};

}  // namespace bingo
