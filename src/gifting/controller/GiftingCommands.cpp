#include "gifting/controller/GiftingCommands.h"

#include <algorithm>

namespace bingo {
namespace {

// Sorts commands into these lists, which the request contains even if they are empty.
struct Batch {
    std::vector<std::int64_t> ToCollect, ToIgnore, ToCollectAndSendBack, RequestsToConsume;
    std::vector<SendGiftDto> ToSendBack, Replies, ToSend;
    std::vector<SendGiftCardDto> CardsToSend;

    void operator()(const CollectGiftCommand& command) { AddOnce(ToCollect, command.GiftInstanceID); }
    void operator()(const IgnoreGiftCommand& command) { AddOnce(ToIgnore, command.GiftInstanceID); }
    void operator()(const CollectAndGiftBackCommand& command) {
        AddOnce(ToCollectAndSendBack, command.CollectGiftInstanceID);
        ToSendBack.push_back({command.SendGiftDefID, command.ToUserId, false, command.Message, command.Meta});
    }
    void operator()(const RespondToGiftRequestCommand& command) {
        AddOnce(RequestsToConsume, command.GiftInstanceID);
        Replies.push_back({command.GiftDefId, command.ToUserId, false, command.Message, command.Meta});
    }
    void operator()(const SendGiftCommand& command) {
        ToSend.push_back(
            {command.GiftDefId, command.ToUserId, command.IsRequest, command.Message, command.Meta});
    }
    void operator()(const SendGiftCardCommand& command) {
        CardsToSend.push_back({command.ToUserId, command.GiftCardId, command.Message, command.Meta});
    }

    static void AddOnce(std::vector<std::int64_t>& ids, std::int64_t id) {
        if (std::ranges::find(ids, id) == ids.end())
            ids.push_back(id);
    }
};

}  // namespace

SendCollectIgnoreRequest CreateBatchBody(const GiftingCommands& commands) {
    Batch batch;
    for (const auto& [id, command] : commands)
        std::visit(batch, command);

    return {
        .ignoreGiftRequest = std::make_shared<IgnoreGiftRequest>(batch.ToIgnore),
        .collectGiftRequest = std::make_shared<CollectGiftRequest>(batch.ToCollect),
        .giftRequestsToConsume = std::make_shared<CollectGiftRequest>(batch.RequestsToConsume),
        .requestedGifts = std::make_shared<SendGiftRequest>(batch.Replies),
        .collectAndGiftBackRequest =
            std::make_shared<CollectGiftAndGiftBackRequest>(batch.ToCollectAndSendBack, batch.ToSendBack),
        .sendGifts = std::make_shared<SendGiftRequest>(batch.ToSend, batch.CardsToSend),
    };
}

}  // namespace bingo
