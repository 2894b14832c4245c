#include "gifting/controller/GiftingInfo.h"

#include <utility>

namespace bingo {
namespace {

// `build` creates an item from a record and its definition.
template <class Item, class Record>
void LoadItems(GiftingInfo::ById<std::shared_ptr<Item>>& items, const GiftingInfo::ById<Record>& records,
               const GiftingInfo::ById<GiftDefDto>& giftDefs, const auto& build) {
    // Copied one by one, since after a removal a new item would take the free place, out of order.
    for (const auto& [id, item] : std::exchange(items, {}))
        items.Add(id, item);

    for (const auto& [id, record] : records) {
        if (const std::shared_ptr<Item>* kept = items.Find(id))
            (*kept)->Command.reset();
        else if (const GiftDefDto* giftDef = giftDefs.Find(record.giftDef_id))
            items.Add(id, std::make_shared<Item>(build(record, *giftDef)));
    }
}

}  // namespace

void GiftingInfo::LoadInfo() {
    GiftItems.clear();
    GiftCardItems.clear();
    LoadInfoKeepingItems();
}

void GiftingInfo::LoadInfoKeepingItems() {
    LoadItems(GiftItems, _cache.giftInstances, GiftDefs,
              [this](const GiftInstanceDto& gift, const GiftDefDto& giftDef) {
                  const UserInfo* sender = _cache.FindUserInfoForUserId(gift.sender_user_id);
                  const std::vector<std::int64_t>* giftBacks = _cache.giftBacks.Find(giftDef.id);
                  return GiftItem{gift, giftDef, sender ? std::optional(*sender) : std::nullopt,
                                  giftBacks ? *giftBacks : std::vector<std::int64_t>()};
              });
    LoadItems(GiftCardItems, _cache.giftCards, GiftDefs,
              [](const GiftCardDto& card, const GiftDefDto& giftDef) { return GiftCardItem{card, giftDef}; });

    GiftHistoryByGiftDefId.clear();
    for (const GiftRecentHistoryDto& send : _cache.giftHistory.Values())
        GiftHistoryByGiftDefId[send.giftDef_id.value_or(0)].push_back(send);
}

}  // namespace bingo
