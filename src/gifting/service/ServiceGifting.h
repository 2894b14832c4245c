#pragma once
#include "app/scene/IService.h"
#include "gifting/controller/BingoGiftingController.h"
#include "gifting/service/MailBatches.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

class BingoOnlineManager;

// Between the controller and the screens: sorts the mail, accepts it and shows what it brought, and sends to
// friends. For a child, and before the start call, it counts nothing and sends nothing.
class ServiceGifting : public IService {
  public:
    using Users = ServiceSocialUser::Users;
    using UserIds = std::vector<std::int64_t>;
    static constexpr std::size_t MaxMailDisplayItems = 20;

    ServiceGifting(BingoOnlineManager& online, const Clock& time, EventBus& events,
                   const ServiceCoppa& coppa);

    BingoGiftingController Controller;

    void Init() override;
    void Deinit() override;  // forgets the player: his mail, and what he has queued
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isAvailable; }
    bool IsWorking() const { return _isWorking; }  // from its waiting popup to the last thing that it shows

    // The mail
    int GetUnreadMailCount() const;  // also what no batch holds
    MailBatches BuildMailItemBatches() const;
    int MailboxCapacity = 0;                                             // 0: any number
    void ApplyLocalCapacityLimit(IGiftingController& controller) const;  // drops the newest beyond it

    // Accepting. A gift is collected, with a gift back where it has one. A wish for diamonds is granted; one
    // for an item is put to the player afterwards, if it was among the last that were queued; until his
    // friends are known, it stays in the mailbox.
    void QueueGiftItemCommands(const GiftList& gifts);
    void ExecuteAndPresentGiftingCommands();

    // Who may be sent diamonds, or asked for some. The history is the server's: a queued gift isn't in it.
    bool CanSendSocialDiamonds() const { return _canSendSocialDiamonds; }
    bool CanRequestSocialDiamonds() const { return _canRequestSocialDiamonds; }
    bool CanSendDiamondGift(std::int64_t userId) const;
    bool CanRequestDiamondGift(std::int64_t userId) const;
    bool HasQueuedDiamondGift(std::int64_t userId) const;
    Users GetValidDiamondGiftUsers(bool isRequest) const;

    // Sending, under a waiting popup. The item is diamonds or a collection item.
    void PickFriendsFor(std::int64_t itemDefId, bool isRequest);  // without any he connects or invites first
    void HandleSocialUsersSelected(const SocialUserSelectResults& results, bool isRequest);
    void QueueAndExecuteSendDiamondsGift(const Users& recipients, bool isRequest);
    void QueueAndExecuteSendGiftFromInventory(const Users& recipients, bool isRequest,
                                              std::int64_t itemDefId);
    void SendAllDiamondGiftMessages();  // gives to all who may be given, and asks all who may be asked

    // These leave with the controller's next batch of their kind.
    void QueueSendDiamondGift(const UserIds& userIds, bool isRequest);
    void QueueSendGiftFromInventory(const UserIds& userIds, std::int64_t itemDefId, bool isRequest);

    static std::string CreateMessageSendDiamonds(bool isRequest);
    static std::string CreateMessageSendCollectionItem(std::int64_t itemDefId, bool isRequest);

  private:
    void StartWork(std::function<Routine<>()> work);
    Routine<> DoExecuteAndPresentGiftingCommands(GiftList wishes);
    Routine<> DoSendGiftFromInventory(bool isRequest);
    Routine<> PresentRequestedCollectionItems(GiftList wishes);
    void ExecuteSendGift();

    const ServiceCoppa& _coppa;
    GiftList _wishes;  // for collection items, as they were queued
    bool _isInitialized = false, _isAvailable = false, _isWorking = false;
    bool _canSendSocialDiamonds = false, _canRequestSocialDiamonds = false;
};

}  // namespace bingo
