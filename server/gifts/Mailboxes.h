#pragma once
#include "online/records/Gifting.h"
#include "server/Services.h"

namespace bingo {

// Where all gifts lie, and all gift cards. Nothing is checked here: Gifts.cpp has the rules.
class Mailboxes {
  public:
    static constexpr std::int64_t Operators = 0;  // as a sender

    struct Block {
        GiftRecentHistoryDto Send;
        Date Until;  // beyond that, as long as the gift waits
    };

    explicit Mailboxes(Services& services) : _services(services), _db(services.Db) {}
    void DefineTables();

    const GiftDefDto* FindDefinition(std::int64_t giftDefId) const;

    // With a throttle it blocks the next one of its kind between these two.
    void Put(std::int64_t senderId, const SendGiftDto& gift, std::optional<TimeSpan> throttle = {});
    std::optional<GiftInstanceDto> Find(std::int64_t giftId);
    void Consume(std::int64_t giftId);

    std::vector<GiftInstanceDto> GetWaiting(std::int64_t recipientId);  // the oldest first
    std::vector<Block> GetBlocks(std::int64_t senderId);

    std::vector<GiftCardDto> GetCards(std::int64_t userId);  // also those that are used up
    void AddCards(std::int64_t userId, std::int64_t giftDefId, int count);

    // The server writes to him in the language of his last start call.
    void SetLocale(std::int64_t userId, const Text& locale);
    Text Translate(const Translations& message, std::int64_t recipientId);

    // For what is given only once. An occasion is any text that tells it from all others.
    bool HasHappened(const std::string& occasion);
    bool Happens(const std::string& occasion);  // false from the second time on

    RefreshGiftingSystemResponse Describe(std::int64_t userId);  // with all four lists

  private:
    Services& _services;
    Database& _db;
};

}  // namespace bingo
