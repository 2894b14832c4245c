#include "online/clients/GiftingCache.h"

namespace bingo {
namespace {

template <class Key, class Record>
void AddById(XDictionary<Key, Record>& map, const List<Record>& records) {
    for (const Record& record : records)
        map.Add(record.id, record);
}

template <class Record>
void ReplaceIfPresent(GiftingCache::ById<Record>& map, const List<Record>& records) {
    if (records.IsAbsent())
        return;
    map.clear();
    AddById(map, records);
}

template <class Tag>
void Link(GiftingCache::ById<std::vector<Tag>>& tagsByOwner, std::optional<std::int64_t> ownerId,
          std::optional<std::int64_t> tagId, const List<Tag>& tags) {
    if (!ownerId || !tagId)
        return;
    if (const Tag* const tag = FindBy(tags, &Tag::id, *tagId))
        tagsByOwner[*ownerId].push_back(*tag);
}

}  // namespace

void GiftingCache::UpdateCache(const StartGiftingSystemResponse& start) {
    if (start.result == GiftResult::Failed_SystemStart)
        return;

    giftDefs.clear();
    AddById(giftDefs, start.giftDefs);

    giftBacks.clear();
    for (const GiftBackDto& rule : start.giftBacks)
        if (rule.in_giftDef_id && rule.out_giftDef_id)
            giftBacks[*rule.in_giftDef_id].push_back(*rule.out_giftDef_id);

    giftDefTagsByGiftDefId.clear();
    for (const GiftDef_giftDefTagDto& link : start.giftDef_giftDefTags)
        Link(giftDefTagsByGiftDefId, link.giftDef_id, link.giftDefTag_id, start.giftDefTags);
    giftThrottleTagsByGiftThrottleId.clear();
    for (const GiftThrottle_giftThrottleTagDto& link : start.giftThrottle_giftThrottleTags)
        Link(giftThrottleTagsByGiftThrottleId, link.giftThrottle_id, link.giftThrottleTag_id,
             start.giftThrottleTags);

    giftThrottlesByGiftDefId.clear();
    for (const GiftThrottleDto& throttle : start.giftThrottles) {
        if (throttle.giftDef_id.value_or(-1) == -1)
            _globalThrottle = throttle;
        else
            giftThrottlesByGiftDefId.Add(*throttle.giftDef_id, throttle);
    }

    if (start.gifts)
        UpdateCache(*start.gifts);
}

void GiftingCache::UpdateCache(const RefreshGiftingSystemResponse& refresh) {
    if (refresh.result == GiftResult::Failed_Refresh)
        return;
    AddById(giftSenders, refresh.giftSenders);
    ReplaceIfPresent(giftInstances, refresh.gifts);
    ReplaceIfPresent(giftHistory, refresh.giftHistory);
    AddById(giftCards, refresh.giftCards);
}

const UserInfo* GiftingCache::FindUserInfoForUserId(std::int64_t userId) const {
    return giftSenders.Find(std::to_string(userId));
}

GiftThrottleDto GiftingCache::GetGlobalThrottle() const {
    return _globalThrottle.value_or(GetFallbackThrottle());
}

}  // namespace bingo
