#pragma once
#include "gifting/controller/GiftingInfo.h"

namespace bingo {

class InventoryTools;

using GiftList = std::vector<std::shared_ptr<GiftItem>>;

// The player's mail by its kind, and within a kind by the item that it gives or asks for.
struct MailBatches {
    using ByItem = XDictionary<std::int64_t, GiftList>;  // oldest first

    ByItem AdminReceivedMap;  // from those who run the game
    ByItem InviteSentRewardMap, InviteAcceptRewardMap;
    ByItem CurrencyReceivedMap, CurrencyRequestMap;
    ByItem CollectionReceivedMap, CollectionRequestMap;

    // A friend's gift of anything but currency and collection items is in none of them.
    static MailBatches Sort(const GiftingInfo& info, const InventoryTools& items);
};

std::int64_t GetItemDefId(const GiftItem& gift);  // -1: its definition names none
bool IsValidGiftingCurrency(std::int64_t itemDefId);
bool IsCollectionItem(std::int64_t itemDefId, const InventoryTools& items);

// Which side of an accepted invitation a gift pays.
enum class InviteReward { None, Sent, Accept };
InviteReward GetInviteReward(const GiftItem& gift);

}  // namespace bingo
