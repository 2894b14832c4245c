#pragma once
#include "gifting/controller/GiftingInfo.h"
#include "online/clients/GiftingClient.h"

namespace bingo {

// The player's gifts, and the queue of commands for them, which are sent together as one batch. The two
// controllers differ in when they load and send, and in whom they notify.
class IGiftingController {
  public:
    using Gift = std::shared_ptr<GiftItem>;
    static constexpr int NotQueued = -1;

    virtual ~IGiftingController() = default;

    std::shared_ptr<GiftingInfo> AllGiftInfo;  // never null

    // Returns the last reported sends of a gift that still block another to the same user, or null.
    const std::vector<GiftRecentHistoryDto>* GetHistoryForGiftDef(std::int64_t giftDefId) const;
    bool CanSendToUser(std::int64_t giftDefId, std::int64_t userId, bool isRequest) const;

    // The first of each pair takes a response that came with another request.
    virtual void Start(const StartGiftingSystemResponse& response) = 0;
    void Start(std::function<void(const GiftingInfo& info)> onUpdate, FailureHandler onFailure);
    void Refresh(const RefreshGiftingSystemResponse& response);
    virtual void Refresh() = 0;

    // Each returns the id of its command, which is valid until the queue is next emptied, or NotQueued.
    int QueueCollectGift(const Gift& gift);
    int QueueIgnoreGift(const Gift& gift);
    int QueueCollectAndGiftBack(const Gift& gift, Text message, Text meta);           // only with a gift back
    int QueueRespondToGiftRequest(const Gift& giftRequest, Text message, Text meta);  // if it has no Command
    int QueueSendGift(std::int64_t giftDefId, std::int64_t toUserId, bool isRequest, Text message, Text meta);
    int QueueUseGiftCard(std::int64_t toUserId, std::int64_t giftCardId, Text message, Text meta);

    const GiftingCommands& PendingCommands() const { return _commands; }
    void CancelCommand(int id) { _commands.erase(id); }
    void ClearPendingCommands();
    virtual void ExecutePendingCommands() = 0;  // empties the queue, even if the batch then fails

    virtual void Tick(float seconds) = 0;

  protected:
    IGiftingController(RequestFactory& factory, ItemTxClient& items, const Clock& time,
                       float autoExecuteSeconds);

    virtual void LoadInfo() = 0;
    SendCollectIgnoreRequest TakeBatch();  // empties the queue
    bool IsDueAfter(float seconds);        // adds the seconds to the timer, which the caller resets

    GiftingClient _client;
    float _autoExecuteTimer = 0;

  private:
    template <class Command>
    int Queue(Command command, GiftItem* noteOn = nullptr);

    const float _autoExecuteTimeLimit;  // 0: never
    GiftingCommands _commands;
    int _nextCommandId = 0;
};

}  // namespace bingo
