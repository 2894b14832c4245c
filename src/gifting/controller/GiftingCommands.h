#pragma once
#include <map>
#include <variant>

#include "online/records/Gifting.h"

namespace bingo {

// Commands for the next batch. They hold values, and so may outlive their gift item.

struct CollectGiftCommand {
    int Id = 0;
    std::int64_t GiftInstanceID = 0;
};
struct IgnoreGiftCommand {
    int Id = 0;
    std::int64_t GiftInstanceID = 0;
};
struct CollectAndGiftBackCommand {
    int Id = 0;
    std::int64_t CollectGiftInstanceID = 0;
    std::int64_t ToUserId = 0;
    std::int64_t SendGiftDefID = 0;
    Text Message, Meta;
};
struct RespondToGiftRequestCommand {
    int Id = 0;
    std::int64_t GiftInstanceID = 0;
    std::int64_t GiftDefId = 0;
    std::int64_t ToUserId = 0;
    Text Message, Meta;
};
struct SendGiftCommand {
    int Id = 0;
    std::int64_t GiftDefId = 0;
    std::int64_t ToUserId = 0;
    bool IsRequest = false;
    Text Message, Meta;
};
struct SendGiftCardCommand {
    int Id = 0;
    std::int64_t ToUserId = 0;
    std::int64_t GiftCardId = 0;
    Text Message, Meta;
};

using GiftingCommand = std::variant<CollectGiftCommand, IgnoreGiftCommand, CollectAndGiftBackCommand,
                                    RespondToGiftRequestCommand, SendGiftCommand, SendGiftCardCommand>;
using GiftingCommands = std::map<int, GiftingCommand>;  // by id, which is the order of queueing

// Creates the request of a batch, with every part present, even if empty. Each list names a received gift
// only once, but a gift to send as often as it was queued.
SendCollectIgnoreRequest CreateBatchBody(const GiftingCommands& commands);

}  // namespace bingo
