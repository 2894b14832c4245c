#include "gifting/service/MailBatches.h"

#include "foundation/fields/Convert.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"

namespace bingo {

struct GiftMeta {
    Text source;
};
FIELDS(GiftMeta, source)

namespace {

MailBatches::ByItem* FindPlace(MailBatches& batches, const GiftItem& gift, const InventoryTools& items) {
    if (const InviteReward reward = GetInviteReward(gift); reward != InviteReward::None)
        return reward == InviteReward::Sent ? &batches.InviteSentRewardMap : &batches.InviteAcceptRewardMap;
    if (gift.Gift.isGiftFromAdmin)
        return &batches.AdminReceivedMap;
    if (IsValidGiftingCurrency(GetItemDefId(gift)))
        return gift.Gift.isRequest ? &batches.CurrencyRequestMap : &batches.CurrencyReceivedMap;
    if (IsCollectionItem(GetItemDefId(gift), items))
        return gift.Gift.isRequest ? &batches.CollectionRequestMap : &batches.CollectionReceivedMap;
    return nullptr;
}

}  // namespace

MailBatches MailBatches::Sort(const GiftingInfo& info, const InventoryTools& items) {
    MailBatches batches;
    for (const std::shared_ptr<GiftItem>& gift : info.GiftItems.Values())
        if (ByItem* const place = FindPlace(batches, *gift, items))
            (*place)[GetItemDefId(*gift)].push_back(gift);
    return batches;
}

std::int64_t GetItemDefId(const GiftItem& gift) {
    return gift.GiftDef.itemDef_id.value_or(-1);
}

bool IsValidGiftingCurrency(std::int64_t itemDefId) {
    return itemDefId == BnItemDefId::SOFT_CURRENCY || itemDefId == BnItemDefId::TREATS;
}

bool IsCollectionItem(std::int64_t itemDefId, const InventoryTools& items) {
    return items.HasItemDefTag(itemDefId, BnItemDefTag::Collection);
}

InviteReward GetInviteReward(const GiftItem& gift) {
    if (gift.Gift.meta.empty())
        return InviteReward::None;
    try {
        const std::string source = FromJson<GiftMeta>(gift.Gift.meta).source;
        return source == "inviteSent"     ? InviteReward::Sent
               : source == "inviteAccept" ? InviteReward::Accept
                                          : InviteReward::None;
    } catch (const std::exception&) {
        return InviteReward::None;  // a sender's meta needn't be JSON
    }
}

}  // namespace bingo
