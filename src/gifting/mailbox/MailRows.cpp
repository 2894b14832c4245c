#include "gifting/mailbox/MailRows.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/scene/ServiceArt.h"
#include "player/CollectionItems.h"
#include "social/invite/FriendList.h"

namespace bingo {
namespace {

enum class Kind { Admin, InviteSent, InviteAccept, Currency, Collection };
enum class When { Always, IsCollectionItem, OneSender, OneGift };
enum class Subject { Item, Items, Collectables };  // what [type] and the picture stand for

// A row uses the first line that fits it. The keys follow "MailItem_", and {} in them is "Gift" or "Request".
constexpr struct Wording {
    Kind Of;
    When If;
    const char *Title, *Message;
    Subject About;
} Wordings[] = {
    {Kind::Admin, When::IsCollectionItem, "GiftAdmin_Title", "GiftAdminItem", Subject::Item},
    {Kind::Admin, When::Always, "GiftAdmin_Title", "GiftAdminItem_P", Subject::Items},
    {Kind::InviteSent, When::Always, "InviteSent_Title", "InviteSent_Message", Subject::Items},
    {Kind::InviteAccept, When::Always, "InviteAccept_Title", "InviteAccept_Message", Subject::Items},
    {Kind::Currency, When::OneSender, "{}Single_Title", "{}SingleItem_P", Subject::Items},
    {Kind::Currency, When::Always, "{}Multi_Title", "{}MultiItem", Subject::Items},
    {Kind::Collection, When::OneGift, "{}Single_Title", "{}SingleItem", Subject::Item},
    {Kind::Collection, When::OneSender, "{}Multi_Title", "{}SingleItem_P", Subject::Collectables},
    {Kind::Collection, When::Always, "{}Multi_Title", "{}MultiItem", Subject::Collectables},
};

bool Fits(When condition, const MailRow& row) {
    switch (condition) {
        case When::IsCollectionItem:
            return IsCollectionItem(GetItemDefId(*row.Gifts.front()), *BingoService::InventoryTools);
        case When::OneSender:
            return row.Senders.size() == 1;
        case When::OneGift:
            return row.Gifts.size() == 1;
        default:
            return true;
    }
}

std::string GetNameKey(Subject subject, std::int64_t itemDefId) {
    if (subject == Subject::Collectables)
        return "Collectable_P";
    return subject == Subject::Item ? CollectionItems::GetCollectionItemNameKey(itemDefId)
                                    : "BN_ItemDef_P_" + std::to_string(itemDefId);
}

MailRow DescribeRow(Kind kind, const GiftList& gifts) {
    MailRow row{.Gifts = gifts};
    for (const std::shared_ptr<GiftItem>& gift : gifts)
        if (!gift->Gift.isGiftFromAdmin && std::ranges::count(row.Senders, gift->Gift.sender_user_id) == 0)
            row.Senders.push_back(gift->Gift.sender_user_id);

    const GiftItem& first = *gifts.front();
    const std::int64_t itemDefId = GetItemDefId(first);
    const Wording& wording = *std::ranges::find_if(
        Wordings, [&](const Wording& line) { return line.Of == kind && Fits(line.If, row); });
    const auto keyOf = [&](const char* pattern) {
        return "MailItem_" + fmt::format(fmt::runtime(pattern), first.Gift.isRequest ? "Request" : "Gift");
    };
    const BingoLocalization& texts = *BingoService::Localization;
    const std::string name = NameOrGuest(first.Sender ? first.Sender->displayName : Text());

    row.Title = texts.Get(keyOf(wording.Title));
    if (kind == Kind::Admin && !first.Gift.message.empty())
        row.Message = first.Gift.message;
    else
        row.Message =
            texts.Get(keyOf(wording.Message), {{"[count]", int(row.Senders.size())},
                                               {"[type]", texts.Get(GetNameKey(wording.About, itemDefId))},
                                               {"[name]", name}});
    const bool hasPicture =
        wording.About != Subject::Collectables && BingoService::Art->HasSpriteNameByItemDefId(itemDefId);
    row.SpriteName = hasPicture ? BingoService::Art->GetSpriteNameByItemDefId(itemDefId) : "IMG_giftbox";
    return row;
}

}  // namespace

std::vector<MailRow> GetMailRows(const MailBatches& batches) {
    std::vector<MailRow> rows;
    const auto addEach = [&](Kind kind, const MailBatches::ByItem& batch) {
        for (const GiftList& gifts : batch.Values())
            rows.push_back(DescribeRow(kind, gifts));
    };
    const auto addAsOne = [&](const MailBatches::ByItem& batch) {
        GiftList all;
        for (const GiftList& gifts : batch.Values())
            all.insert(all.end(), gifts.begin(), gifts.end());
        if (!all.empty())
            rows.push_back(DescribeRow(Kind::Collection, all));
    };
    addEach(Kind::Admin, batches.AdminReceivedMap);
    addEach(Kind::InviteSent, batches.InviteSentRewardMap);
    addEach(Kind::InviteAccept, batches.InviteAcceptRewardMap);
    addEach(Kind::Currency, batches.CurrencyReceivedMap);
    addEach(Kind::Currency, batches.CurrencyRequestMap);
    addAsOne(batches.CollectionReceivedMap);
    addAsOne(batches.CollectionRequestMap);
    return rows;
}

}  // namespace bingo
