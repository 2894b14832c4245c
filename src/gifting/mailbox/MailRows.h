#pragma once
#include "gifting/service/MailBatches.h"

namespace bingo {

// What a row of the mailbox shows, and what its button accepts.
struct MailRow {
    std::string Title, Message, SpriteName;
    GiftList Gifts;
    std::vector<std::int64_t> Senders;  // each once; those who run the game have no face
};

// In the order in which they are listed. Each item has a row of its kind, but all collection items share one,
// and so do all wishes for them.
std::vector<MailRow> GetMailRows(const MailBatches& batches);

}  // namespace bingo
