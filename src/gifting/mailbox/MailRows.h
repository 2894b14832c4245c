#pragma once
#include "gifting/service/MailBatches.h"

namespace bingo {

// What a row of the mailbox shows, and what its button accepts.
struct MailRow {
    std::string Title, Message, SpriteName;
    GiftList Gifts;
    std::vector<std::int64_t> Senders;  // each once, without the game's operators
};

// Returns the rows in display order. Each item has a row per kind of mail, but friends' collection items
// share one, and so do requests for them.
std::vector<MailRow> GetMailRows(const MailBatches& batches);

}  // namespace bingo
