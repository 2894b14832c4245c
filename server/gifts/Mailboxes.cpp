#include "server/gifts/Mailboxes.h"

#include <set>

#include "server/social/Friends.h"

namespace bingo {

// Consumed gifts are kept, so that their ids are never reused.
void Mailboxes::DefineTables() {
    _db.DefineTables("gifts", {R"(
        CREATE TABLE gifts (id INTEGER PRIMARY KEY, sender INTEGER, recipient INTEGER, definition INTEGER,
                            isRequest INTEGER, message TEXT, meta TEXT, sent INTEGER, expiry INTEGER,
                            blocksUntil INTEGER, consumed INTEGER);
        CREATE INDEX giftsWaiting ON gifts (recipient) WHERE consumed IS NULL;
        CREATE INDEX giftsBlocking ON gifts (sender) WHERE blocksUntil IS NOT NULL;
        CREATE TABLE giftCards (id INTEGER PRIMARY KEY, user INTEGER, definition INTEGER, quantity INTEGER,
                                UNIQUE (user, definition));
        CREATE TABLE giftOccasions (occasion TEXT PRIMARY KEY) WITHOUT ROWID)",
                               "CREATE TABLE giftLocales (user INTEGER PRIMARY KEY, locale TEXT)"});
}

const GiftDefDto* Mailboxes::FindDefinition(std::int64_t giftDefId) const {
    return FindBy(_services.Content->StaticData->giftDefs, &GiftDefDto::id, giftDefId);
}

void Mailboxes::Put(std::int64_t senderId, const SendGiftDto& gift, std::optional<TimeSpan> throttle) {
    const Date now = _services.Time.UtcNow();
    std::optional<Date> expiry, blocksUntil;
    if (const GiftDefDto* const giftDef = FindDefinition(gift.giftDef_id);
        giftDef && giftDef->timeUntilExpired)
        expiry = now + std::chrono::seconds(*giftDef->timeUntilExpired);
    if (throttle)
        blocksUntil = now + *throttle;
    _db.Run("INSERT INTO gifts VALUES (NULL, ?, ?, ?, ?, ?, ?, ?, ?, ?, NULL)", senderId, gift.to_user_id,
            gift.giftDef_id, gift.isRequest, gift.message, gift.meta, now, expiry, blocksUntil);
}

std::optional<GiftInstanceDto> Mailboxes::Find(std::int64_t giftId) {
    const auto row = _db.One<std::int64_t, std::int64_t, std::int64_t, bool, std::string, std::string, Date,
                             std::optional<Date>, std::optional<Date>>(
        R"(SELECT sender, recipient, definition, isRequest, message, meta, sent, expiry, consumed
           FROM gifts WHERE id = ?)",
        giftId);
    if (!row)
        return std::nullopt;

    const auto& [senderId, recipientId, giftDefId, isRequest, message, meta, sent, expiry, consumed] = *row;
    const GiftDefDto* const giftDef = FindDefinition(giftDefId);
    return GiftInstanceDto{.id = giftId,
                           .sender_user_id = senderId,
                           .recipient_user_id = recipientId,
                           .giftDef_id = giftDefId,
                           .quantity = giftDef ? giftDef->quantity : 0,
                           .timeSent = sent,
                           .timeReceived = consumed,
                           .timeExpired = expiry,
                           .isConsumed = consumed.has_value(),
                           .isRequest = isRequest,
                           .isGiftFromAdmin = senderId == Operators,
                           .message = message,
                           .meta = meta};
}

void Mailboxes::Consume(std::int64_t giftId) {
    _db.Run("UPDATE gifts SET consumed = ? WHERE id = ?", _services.Time.UtcNow(), giftId);
}

std::vector<GiftInstanceDto> Mailboxes::GetWaiting(std::int64_t recipientId) {
    // Gifts sent while the clock was ahead count as sent now.
    _db.Run(R"(UPDATE gifts SET sent = ?2, expiry = expiry - (sent - ?2), blocksUntil = NULL
               WHERE recipient = ?1 AND consumed IS NULL AND sent > ?2)",
            recipientId, _services.Time.UtcNow());
    std::vector<GiftInstanceDto> gifts;
    for (
        const std::int64_t id : _db.All<std::int64_t>(
            R"(SELECT id FROM gifts WHERE recipient = ? AND consumed IS NULL AND (expiry IS NULL OR expiry > ?)
                ORDER BY id)",
            recipientId, _services.Time.UtcNow()))
        gifts.push_back(*Find(id));
    return gifts;
}

std::vector<Mailboxes::Block> Mailboxes::GetBlocks(std::int64_t senderId) {
    std::vector<Block> blocks;
    for (const auto& [id, recipientId, giftDefId, isRequest, sent, until] :
         _db.All<std::int64_t, std::int64_t, std::int64_t, bool, Date, Date>(
             R"(SELECT id, recipient, definition, isRequest, sent, blocksUntil FROM gifts
                WHERE sender = ?1 AND blocksUntil IS NOT NULL AND sent <= ?2  -- else by a clock that was wrong
                  AND (blocksUntil > ?2 OR (consumed IS NULL AND (expiry IS NULL OR expiry > ?2)))
                ORDER BY id)",
             senderId, _services.Time.UtcNow()))
        blocks.push_back({{id, senderId, recipientId, giftDefId, isRequest, sent}, until});
    return blocks;
}

std::vector<GiftCardDto> Mailboxes::GetCards(std::int64_t userId) {
    std::vector<GiftCardDto> cards;
    for (const auto& [id, giftDefId, quantity] : _db.All<std::int64_t, std::int64_t, int>(
             "SELECT id, definition, quantity FROM giftCards WHERE user = ? ORDER BY id", userId))
        cards.push_back({id, userId, giftDefId, quantity});
    return cards;
}

void Mailboxes::AddCards(std::int64_t userId, std::int64_t giftDefId, int count) {
    _db.Run(
        "INSERT INTO giftCards VALUES (NULL, ?1, ?2, ?3) ON CONFLICT DO UPDATE SET quantity = quantity + ?3",
        userId, giftDefId, count);
}

void Mailboxes::SetLocale(std::int64_t userId, const Text& locale) {
    _db.Run("REPLACE INTO giftLocales VALUES (?, ?)", userId, locale);
}

Text Mailboxes::Translate(const Translations& message, std::int64_t recipientId) {
    const Text locale =
        _db.One<Text>("SELECT locale FROM giftLocales WHERE user = ?", recipientId).value_or("");
    const Text* const text = message.Find(message.ContainsKey(locale) ? locale : ServerNews::DefaultLocale);
    return text ? *text : "";
}

bool Mailboxes::HasHappened(const std::string& occasion) {
    return _db.One<int>("SELECT 1 FROM giftOccasions WHERE occasion = ?", occasion).has_value();
}

bool Mailboxes::Happens(const std::string& occasion) {
    return _db.Run("INSERT OR IGNORE INTO giftOccasions VALUES (?)", occasion) > 0;
}

RefreshGiftingSystemResponse Mailboxes::Describe(std::int64_t userId) {
    const std::vector<GiftInstanceDto> gifts = GetWaiting(userId);

    std::vector<UserInfo> senders;
    std::set<std::int64_t> described{Operators};
    for (const GiftInstanceDto& gift : gifts)
        if (described.insert(gift.sender_user_id).second)
            senders.push_back(DescribeToOthers(_services, gift.sender_user_id));

    std::vector<GiftRecentHistoryDto> history;
    for (const Block& block : GetBlocks(userId))
        history.push_back(block.Send);
    return {GiftResult::Success, gifts, senders, GetCards(userId), history};
}

}  // namespace bingo
