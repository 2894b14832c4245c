#pragma once
#include <map>
#include <variant>

#include "online/records/Gifting.h"

namespace bingo {

// What the player wants done with the next batch. A command holds values, and so outlasts its gift item.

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

// Every part is present. A gift that is named twice travels once; what is to be sent travels as often as it
// was queued.
SendCollectIgnoreRequest CreateBatchBody(const GiftingCommands& commands);

}  // namespace bingo
