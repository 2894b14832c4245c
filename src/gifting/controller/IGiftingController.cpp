#include "gifting/controller/IGiftingController.h"

#include <algorithm>

namespace bingo {

IGiftingController::IGiftingController(RequestFactory& factory, ItemTxClient& items, const Clock& time,
                                       float autoExecuteSeconds)
    : _client(factory, items, time), _autoExecuteTimeLimit(autoExecuteSeconds) {
    AllGiftInfo = std::make_shared<GiftingInfo>(_client.Cache);
}

const std::vector<GiftRecentHistoryDto>* IGiftingController::GetHistoryForGiftDef(
    std::int64_t giftDefId) const {
    return AllGiftInfo->GiftHistoryByGiftDefId.Find(giftDefId);
}

bool IGiftingController::CanSendToUser(std::int64_t giftDefId, std::int64_t userId, bool isRequest) const {
    const std::vector<GiftRecentHistoryDto>* history = GetHistoryForGiftDef(giftDefId);
    return !history || std::ranges::none_of(*history, [&](const GiftRecentHistoryDto& send) {
        return send.to_user_id == userId && send.isRequest == isRequest;
    });
}

void IGiftingController::Start(std::function<void(const GiftingInfo& info)> onUpdate,
                               FailureHandler onFailure) {
    _client.StartSystem()
        .WithSuccessHandler([this, onUpdate](const StartGiftingSystemResponse&) {
            LoadInfo();
            if (onUpdate)
                onUpdate(*AllGiftInfo);
        })
        .WithFailureHandler([onFailure](const RequestInfo& failure) {
            if (onFailure)
                onFailure(failure);
            return false;
        })
        .Execute();
}

void IGiftingController::Refresh(const RefreshGiftingSystemResponse& response) {
    _client.Cache.UpdateCache(response);
    LoadInfo();
}

bool IGiftingController::IsDueAfter(float seconds) {
    _autoExecuteTimer += seconds;
    return _autoExecuteTimeLimit > 0 && _autoExecuteTimer >= _autoExecuteTimeLimit;
}

// --- The queue ---

template <class Command>
int IGiftingController::Queue(Command command, GiftItem* noteOn) {
    command.Id = _nextCommandId++;
    _commands.emplace(command.Id, command);
    if (noteOn)
        noteOn->Command = command;
    return command.Id;
}

int IGiftingController::QueueCollectGift(const Gift& gift) {
    return gift ? Queue(CollectGiftCommand{.GiftInstanceID = gift->Gift.id}, gift.get()) : NotQueued;
}

int IGiftingController::QueueIgnoreGift(const Gift& gift) {
    return gift ? Queue(IgnoreGiftCommand{.GiftInstanceID = gift->Gift.id}, gift.get()) : NotQueued;
}

int IGiftingController::QueueCollectAndGiftBack(const Gift& gift, Text message, Text meta) {
    if (!gift || gift->GiftBacks.empty())
        return NotQueued;
    return Queue(CollectAndGiftBackCommand{.CollectGiftInstanceID = gift->Gift.id,
                                           .ToUserId = gift->Gift.sender_user_id,
                                           .SendGiftDefID = gift->GiftBacks[gift->SelectedGiftBackIndex],
                                           .Message = message,
                                           .Meta = meta});
}

int IGiftingController::QueueRespondToGiftRequest(const Gift& giftRequest, Text message, Text meta) {
    if (!giftRequest || giftRequest->Command)
        return NotQueued;
    return Queue(RespondToGiftRequestCommand{.GiftInstanceID = giftRequest->Gift.id,
                                             .GiftDefId = giftRequest->Gift.giftDef_id,
                                             .ToUserId = giftRequest->Gift.sender_user_id,
                                             .Message = message,
                                             .Meta = meta},
                 giftRequest.get());
}

int IGiftingController::QueueSendGift(std::int64_t giftDefId, std::int64_t toUserId, bool isRequest,
                                      Text message, Text meta) {
    return Queue(SendGiftCommand{.GiftDefId = giftDefId,
                                 .ToUserId = toUserId,
                                 .IsRequest = isRequest,
                                 .Message = message,
                                 .Meta = meta});
}

int IGiftingController::QueueUseGiftCard(std::int64_t toUserId, std::int64_t giftCardId, Text message,
                                         Text meta) {
    return Queue(SendGiftCardCommand{
        .ToUserId = toUserId, .GiftCardId = giftCardId, .Message = message, .Meta = meta});
}

void IGiftingController::ClearPendingCommands() {
    _commands.clear();
    _nextCommandId = 0;
}

SendCollectIgnoreRequest IGiftingController::TakeBatch() {
    SendCollectIgnoreRequest batch = CreateBatchBody(_commands);
    ClearPendingCommands();
    return batch;
}

}  // namespace bingo
