#pragma once
#include "app/scene/IService.h"
#include "gifting/controller/BingoGiftingController.h"
#include "gifting/service/MailBatches.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

class BingoOnlineManager;

// The gifts, as the screens use them: sorts the mail, accepts it and shows what it brought, and sends gifts
// to friends. For a child, and before the start response, it counts no mail and queues no gifts to friends.
class ServiceGifting : public IService {
  public:
    using Users = ServiceSocialUser::Users;
    using UserIds = std::vector<std::int64_t>;
    static constexpr std::size_t MaxMailDisplayItems = 20;

    ServiceGifting(BingoOnlineManager& online, const Clock& time, EventBus& events,
                   const ServiceCoppa& coppa);

    BingoGiftingController Controller;

    void Init() override;
    void Deinit() override;  // forgets the player's mail and queue
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isAvailable; }
    bool IsWorking() const { return _isWorking; }  // from the waiting popup to the last result shown

    // The mail
    int GetUnreadMailCount() const;  // includes mail that is in no batch
    MailBatches BuildMailItemBatches() const;
    int MailboxCapacity = 0;                                             // 0: no limit
    void ApplyLocalCapacityLimit(IGiftingController& controller) const;  // removes the newest mail beyond it

    // Accepting mail. Gifts are collected, those of friends with a gift back if they have one, and requests
    // for diamonds or treats are granted. Friends' requests for items are shown to the player afterwards, if
    // they were in the last QueueGiftItemCommands; until the friends are known, they stay in the mailbox.
    void QueueGiftItemCommands(const GiftList& gifts);
    void ExecuteAndPresentGiftingCommands();

    // Whether the settings allow sending diamonds, or asking for some.
    bool CanSendSocialDiamonds() const { return _canSendSocialDiamonds; }
    bool CanRequestSocialDiamonds() const { return _canRequestSocialDiamonds; }
    // Who may be sent diamonds, or asked for some, according to the server, which doesn't know queued gifts.
    bool CanSendDiamondGift(std::int64_t userId) const;
    bool CanRequestDiamondGift(std::int64_t userId) const;
    bool HasQueuedDiamondGift(std::int64_t userId) const;
    Users GetValidDiamondGiftUsers(bool isRequest) const;

    // Sending, behind a waiting popup. The item is diamonds or a collection item.
    void PickFriendsFor(std::int64_t itemDefId, bool isRequest);  // without friends, offers to find some
    void HandleSocialUsersSelected(const SocialUserSelectResults& results, bool isRequest);
    void QueueAndExecuteSendDiamondsGift(const Users& recipients, bool isRequest);
    void QueueAndExecuteSendGiftFromInventory(const Users& recipients, bool isRequest,
                                              std::int64_t itemDefId);
    void SendAllDiamondGiftMessages();  // gives to and asks all friends that settings and history allow

    // Queue gifts for the controller's next batch of their kind.
    void QueueSendDiamondGift(const UserIds& userIds, bool isRequest);
    void QueueSendGiftFromInventory(const UserIds& userIds, std::int64_t itemDefId, bool isRequest);

    static std::string CreateMessageSendDiamonds(bool isRequest);
    static std::string CreateMessageSendCollectionItem(std::int64_t itemDefId, bool isRequest);

  private:
    void StartWork(std::function<Routine<>()> work);
    Routine<> DoExecuteAndPresentGiftingCommands(GiftList requests);
    Routine<> DoSendGiftFromInventory(bool isRequest);
    Routine<> PresentRequestedCollectionItems(GiftList requests);
    void ExecuteSendGift();

    const ServiceCoppa& _coppa;
    GiftList _itemRequests;  // requests for collection items, in the order of queueing
    bool _isInitialized = false, _isAvailable = false, _isWorking = false;
    bool _canSendSocialDiamonds = false, _canRequestSocialDiamonds = false;
};

}  // namespace bingo
