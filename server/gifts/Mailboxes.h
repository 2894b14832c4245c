#pragma once
#include "online/records/Gifting.h"
#include "server/Services.h"

namespace bingo {

// All gifts and gift cards. Nothing is checked here: Gifts.cpp has the rules.
class Mailboxes {
  public:
    static constexpr std::int64_t Operators = 0;  // the sender of gifts from the operators

    struct Block {
        GiftRecentHistoryDto Send;
        Date Until;  // or, if that is later, until the gift is consumed or expires
    };

    explicit Mailboxes(Services& services) : _services(services), _db(services.Db) {}
    void DefineTables();

    const GiftDefDto* FindDefinition(std::int64_t giftDefId) const;

    // Stores a gift. A throttle blocks the next gift of the same kind from this sender to this recipient.
    void Put(std::int64_t senderId, const SendGiftDto& gift, std::optional<TimeSpan> throttle = {});
    std::optional<GiftInstanceDto> Find(std::int64_t giftId);
    void Consume(std::int64_t giftId);

    std::vector<GiftInstanceDto> GetWaiting(std::int64_t recipientId);  // the oldest first
    std::vector<Block> GetBlocks(std::int64_t senderId);

    std::vector<GiftCardDto> GetCards(std::int64_t userId);  // including used-up ones
    void AddCards(std::int64_t userId, std::int64_t giftDefId, int count);

    // Sets the language in which operators and residents write to the player.
    void SetLocale(std::int64_t userId, const Text& locale);
    Text Translate(const Translations& message, std::int64_t recipientId);

    // For what happens only once. An occasion is any text that identifies it.
    bool HasHappened(const std::string& occasion);
    bool Happens(const std::string& occasion);  // records the occasion; false if it has happened before

    RefreshGiftingSystemResponse Describe(std::int64_t userId);  // with all four lists

  private:
    Services& _services;
    Database& _db;
};

}  // namespace bingo
