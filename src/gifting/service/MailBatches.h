#pragma once
#include "gifting/controller/GiftingInfo.h"

namespace bingo {

class InventoryTools;

using GiftList = std::vector<std::shared_ptr<GiftItem>>;

// The player's mail by its kind, and within a kind by the item that it gives or asks for.
struct MailBatches {
    using ByItem = XDictionary<std::int64_t, GiftList>;  // oldest first

    ByItem AdminReceivedMap;  // from the operators of the game
    ByItem InviteSentRewardMap, InviteAcceptRewardMap;
    ByItem CurrencyReceivedMap, CurrencyRequestMap;
    ByItem CollectionReceivedMap, CollectionRequestMap;

    // From friends, includes only rewards for invitations, currency and collection items.
    static MailBatches Sort(const GiftingInfo& info, const InventoryTools& items);
};

std::int64_t GetItemDefId(const GiftItem& gift);  // -1 if its definition has none
bool IsValidGiftingCurrency(std::int64_t itemDefId);
bool IsCollectionItem(std::int64_t itemDefId, const InventoryTools& items);

// Which player a gift rewards for an accepted invitation: the one who sent it, or the one who accepted it.
enum class InviteReward { None, Sent, Accept };
InviteReward GetInviteReward(const GiftItem& gift);

}  // namespace bingo
