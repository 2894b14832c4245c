#include "gifting/service/ServiceGifting.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/BingoLocalization.h"
#include "app/settings/ServiceConfig.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "gifting/service/GiftFlows.h"
#include "player/BingoOnlineManager.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "social/invite/FriendPickers.h"
#include "social/invite/SocialPrompts.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

constexpr auto SendingKey = "Popup_Waiting_Sending";

std::int64_t GetDiamondGiftDefId(bool isRequest) {
    return isRequest ? BnGiftDefId::GiftRequestCurrencyDiamond : BnGiftDefId::GiftSendCurrencyDiamond;
}

int GetQuantity(std::int64_t giftDefId) {
    const auto grant = BingoService::InventoryTools->GetTxParamsForGiftDefId(giftDefId);
    return grant ? grant->outChangeQuantity : 0;
}

// For messages to others, whose devices may have fonts that this one lacks: so the name stays complete.
std::string GetTextWithOwnName(const std::string& key, std::vector<TextToken> tokens = {}) {
    const BingoLocalization& texts = *BingoService::Localization;
    const Text& name = BingoService::User->GetFacebookUserName();
    tokens.push_back({"[name]", name.empty() ? texts.Get("Account_UserNameGuest") : std::string(name)});
    return texts.Get(key, tokens);
}

ServiceGifting::UserIds GetDistinctIds(const ServiceGifting::Users& users) {
    ServiceGifting::UserIds ids;
    for (const SocialUser& user : users)
        if (std::ranges::count(ids, user.ZeltaUserId) == 0)
            ids.push_back(user.ZeltaUserId);
    return ids;
}

void ReportSent(std::int64_t userId, std::int64_t itemDefId, std::int64_t giftDefId, bool isRequest) {
    if (isRequest)
        BingoService::Analytics->GiftRequested(userId, itemDefId, GetQuantity(giftDefId));
    else
        BingoService::Analytics->GiftSent(userId, false, itemDefId, GetQuantity(giftDefId));
}

// Leaves out requests already handled on another device: ignoring them failed.
GiftList GetOpenRequests(const GiftList& requests, const IgnoreGiftResponse* response) {
    if (!response || response->results.size() != requests.size())
        return requests;
    GiftList open;
    for (std::size_t i = 0; i < requests.size(); ++i)
        if (response->results[i] == GiftResult::Success)
            open.push_back(requests[i]);
    return open;
}

// Keeps the flag true while the work runs, however it ends.
Routine<> RunWithFlag(bool& flag, Routine<> work) {
    const struct Raised {
        bool& Flag;
        ~Raised() { Flag = false; }
    } raised{flag = true};
    co_await std::move(work);
}

}  // namespace

ServiceGifting::ServiceGifting(BingoOnlineManager& online, const Clock& time, EventBus& events,
                               const ServiceCoppa& coppa)
    : Controller(online.Factory, online.Client, time, events, coppa), _coppa(coppa) {}

void ServiceGifting::Init() {
    if (std::exchange(_isInitialized, true))
        return;
    _canSendSocialDiamonds = BingoService::Config->QueryAsJson("Social_EnableSendCurrency", 0) > 0;
    _canRequestSocialDiamonds = BingoService::Config->QueryAsJson("Social_EnableRequestCurrency", 0) > 0;
    _isAvailable = !_coppa.IsAgeRestricted();
}

void ServiceGifting::Deinit() {
    _isInitialized = _isAvailable = false;
    _itemRequests.clear();
    Controller.Reset();
}

void ServiceGifting::StartWork(std::function<Routine<>()> work) {
    BingoFlowTools::StartRoutine([this, work = std::move(work)] { return RunWithFlag(_isWorking, work()); });
}

// --- The mail ---

int ServiceGifting::GetUnreadMailCount() const {
    return _isAvailable ? int(Controller.AllGiftInfo->GiftItems.size()) : 0;
}

MailBatches ServiceGifting::BuildMailItemBatches() const {
    return MailBatches::Sort(*Controller.AllGiftInfo, *BingoService::InventoryTools);
}

void ServiceGifting::ApplyLocalCapacityLimit(IGiftingController& controller) const {
    if (MailboxCapacity < 1)
        return;
    auto& gifts = controller.AllGiftInfo->GiftItems;
    std::vector<std::int64_t> surplus;
    std::ranges::copy(gifts.Keys() | std::views::drop(MailboxCapacity), std::back_inserter(surplus));
    for (const std::int64_t id : surplus)
        gifts.Remove(id);
}

// --- Accepting ---

void ServiceGifting::QueueGiftItemCommands(const GiftList& gifts) {
    BingoAnalyticsManager& analytics = *BingoService::Analytics;
    _itemRequests.clear();
    for (const std::shared_ptr<GiftItem>& gift : gifts) {
        const std::int64_t itemDefId = GetItemDefId(*gift);
        const std::int64_t senderId = gift->Gift.sender_user_id;
        const int quantity = GetQuantity(gift->GiftDef.id);
        if (GetInviteReward(*gift) == InviteReward::Sent)
            analytics.GiftCollectInviteReward(quantity);

        if (!gift->Gift.isRequest) {
            analytics.GiftCollected(senderId, itemDefId, quantity);
            if (gift->GiftBacks.empty() || gift->Gift.isGiftFromAdmin)
                Controller.QueueCollectGift(gift);
            else
                Controller.QueueCollectAndGiftBack(gift, GetTextWithOwnName("Gift_ReceiveTreat"),
                                                   R"({"isGiftBack":true})");
        } else if (IsCollectionItem(itemDefId, *BingoService::InventoryTools)) {
            const ServiceSocialUser& people = *BingoService::SocialUser;
            if (!people.KnowsVerified() && !people.GetVerifiedFriend(senderId))
                continue;  // the sender can't be shown yet, so it stays in the mailbox
            _itemRequests.push_back(gift);
            Controller.QueueIgnoreGift(gift);
        } else if (IsValidGiftingCurrency(itemDefId)) {
            analytics.GiftSent(senderId, true, itemDefId, quantity);
            Controller.QueueRespondToGiftRequest(gift, "", "");
        }
    }
}

void ServiceGifting::ExecuteAndPresentGiftingCommands() {
    StartWork([this, requests = std::exchange(_itemRequests, {})] {
        return DoExecuteAndPresentGiftingCommands(requests);
    });
}

Routine<> ServiceGifting::DoExecuteAndPresentGiftingCommands(GiftList requests) {
    std::optional<SendCollectIgnoreResponse> response;
    co_await GiftFlows::WhileWaiting("Popup_Waiting", GiftFlows::SendCommands(Controller, &response));
    if (!response)
        co_return;  // the mail is still there, or the mailbox's next refresh removes it
    co_await GiftFlows::PresentReceived(*response);
    co_await PresentRequestedCollectionItems(GetOpenRequests(requests, response->ignoreGiftResponse.get()));
    co_await GiftFlows::PresentResponseGiftResults(*response);
}

Routine<> ServiceGifting::PresentRequestedCollectionItems(GiftList requests) {
    const auto show = [this](std::int64_t itemDefId, const SocialUser& requester) {
        const std::string subtitle = BingoService::Localization->Get("Popup_CollectionItem_Request",
                                                                     {{"[name]", NameOrGuest(&requester)}});
        const auto give = [this, itemDefId, id = requester.ZeltaUserId] {
            QueueSendGiftFromInventory({id}, itemDefId, false);
        };
        return &BingoPopup::Show<PopupCollectionItem>(
            [&](PopupCollectionItem& popup) { popup.InitRequest(itemDefId, subtitle, give); });
    };
    for (const std::shared_ptr<GiftItem>& request : requests)
        for (const SocialUser& requester :
             BingoService::SocialUser->GetVerifiedFriends({request->Gift.sender_user_id}))
            co_await GiftFlows::WaitForResult(show(GetItemDefId(*request), requester));
    co_await GiftFlows::DoBatchSendFromInventory(Controller);
}

// --- Who may be sent diamonds ---

bool ServiceGifting::CanSendDiamondGift(std::int64_t userId) const {
    return _isAvailable && Controller.CanSendToUser(GetDiamondGiftDefId(false), userId, false);
}

bool ServiceGifting::CanRequestDiamondGift(std::int64_t userId) const {
    return _isAvailable && Controller.CanSendToUser(GetDiamondGiftDefId(true), userId, true);
}

bool ServiceGifting::HasQueuedDiamondGift(std::int64_t userId) const {
    return std::ranges::any_of(Controller.PendingCommands(), [&](const auto& entry) {
        const auto* const send = std::get_if<SendGiftCommand>(&entry.second);
        return send && send->ToUserId == userId && send->GiftDefId == GetDiamondGiftDefId(false);
    });
}

ServiceGifting::Users ServiceGifting::GetValidDiamondGiftUsers(bool isRequest) const {
    Users users = BingoService::SocialUser->GetSocialUsersVerified();
    std::erase_if(users, [&](const SocialUser& user) {
        return isRequest ? !CanRequestDiamondGift(user.ZeltaUserId) : !CanSendDiamondGift(user.ZeltaUserId);
    });
    return users;
}

// --- Sending ---

void ServiceGifting::PickFriendsFor(std::int64_t itemDefId, bool isRequest) {
    if (!_isAvailable) {  // the start response had no gifts; a child has no button that leads here
        BingoPopup::ShowError("Warning_Network_Server");
        return;
    }
    const auto send = [this, isRequest](const SocialUserSelectResults& results) {
        HandleSocialUsersSelected(results, isRequest);
    };
    const std::int64_t limit = isRequest ? 1 : BingoService::Inventory->GetQuantity(itemDefId) - 1;

    if (!RequireNetworkLink())
        return;
    if (BingoService::SocialUser->GetSocialUsersVerified().empty()) {
        InviteFriends();
    } else if (itemDefId == BnItemDefId::SOFT_CURRENCY) {
        if (const Users users = GetValidDiamondGiftUsers(isRequest); !users.empty())
            BingoPopup::Show<PopupSocialFriendSelect>(
                [&](PopupSocialFriendSelect& picker) { picker.Init(users, send, 0, itemDefId); });
    } else if (limit > 0) {  // the player keeps the last one
        BingoPopup::Show<PopupSocialFriendSelect>(
            [&](PopupSocialFriendSelect& picker) { picker.Init(false, send, limit, itemDefId); });
    }
}

void ServiceGifting::HandleSocialUsersSelected(const SocialUserSelectResults& results, bool isRequest) {
    if (results.ContextItemDefId == BnItemDefId::SOFT_CURRENCY)
        QueueAndExecuteSendDiamondsGift(results.SelectedUsers, isRequest);
    else if (IsCollectionItem(results.ContextItemDefId, *BingoService::InventoryTools))
        QueueAndExecuteSendGiftFromInventory(results.SelectedUsers, isRequest, results.ContextItemDefId);
}

void ServiceGifting::QueueAndExecuteSendDiamondsGift(const Users& recipients, bool isRequest) {
    if (!_isAvailable)
        return;
    QueueSendDiamondGift(GetDistinctIds(recipients), isRequest);
    ExecuteSendGift();
}

void ServiceGifting::QueueAndExecuteSendGiftFromInventory(const Users& recipients, bool isRequest,
                                                          std::int64_t itemDefId) {
    if (!_isAvailable)
        return;
    QueueSendGiftFromInventory(GetDistinctIds(recipients), itemDefId, isRequest);
    StartWork([this, isRequest] { return DoSendGiftFromInventory(isRequest); });
}

Routine<> ServiceGifting::DoSendGiftFromInventory(bool isRequest) {
    bool isSent = false;
    co_await GiftFlows::WhileWaiting(SendingKey, GiftFlows::DoBatchSendFromInventory(Controller, &isSent));
    if (isRequest && isSent)
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowMessage("Gift_Asked"));
}

void ServiceGifting::SendAllDiamondGiftMessages() {
    UserIds toGive, toAsk;
    if (_canSendSocialDiamonds)
        toGive = GetDistinctIds(GetValidDiamondGiftUsers(false));
    if (_canRequestSocialDiamonds)
        toAsk = GetDistinctIds(GetValidDiamondGiftUsers(true));
    if (toGive.empty() && toAsk.empty())
        return;
    QueueSendDiamondGift(toGive, false);
    QueueSendDiamondGift(toAsk, true);
    ExecuteSendGift();
}

// Shows no refusals: the history in the response tells who was reached.
void ServiceGifting::ExecuteSendGift() {
    StartWork(
        [this] { return GiftFlows::WhileWaiting(SendingKey, GiftFlows::SendCommands(Controller, nullptr)); });
}

void ServiceGifting::QueueSendDiamondGift(const UserIds& userIds, bool isRequest) {
    if (!_isAvailable)
        return;
    const std::int64_t giftDefId = GetDiamondGiftDefId(isRequest);
    for (const std::int64_t userId : userIds) {
        ReportSent(userId, BnItemDefId::SOFT_CURRENCY, giftDefId, isRequest);
        Controller.QueueSendGift(giftDefId, userId, isRequest, CreateMessageSendDiamonds(isRequest), {});
    }
}

void ServiceGifting::QueueSendGiftFromInventory(const UserIds& userIds, std::int64_t itemDefId,
                                                bool isRequest) {
    const std::int64_t giftDefId = BingoService::InventoryTools->GetGiftDefIdForItemDef(itemDefId);
    if (!_isAvailable || giftDefId == 0)
        return;
    for (const std::int64_t userId : userIds)
        ReportSent(userId, itemDefId, giftDefId, isRequest);
    Controller.QueueBatchSendFromInventory(userIds, CreateMessageSendCollectionItem(itemDefId, isRequest),
                                           giftDefId, isRequest);
}

std::string ServiceGifting::CreateMessageSendDiamonds(bool isRequest) {
    return GetTextWithOwnName(isRequest ? "MailItem_RequestDiamond_Message" : "MailItem_SendDiamond_Message");
}

std::string ServiceGifting::CreateMessageSendCollectionItem(std::int64_t itemDefId, bool isRequest) {
    const BingoLocalization& texts = *BingoService::Localization;
    const std::int64_t characterId =
        BingoService::CollectionItems->GetCharacterIdForCollectionItem(itemDefId);
    return GetTextWithOwnName(
        isRequest ? "Gift_RequestCollectionItem" : "Gift_ReceiveCollectionItem",
        {{"[dogname]", texts.Get(CollectionItems::GetCharacterNameKey(characterId))},
         {"[itemname]", texts.Get(CollectionItems::GetCollectionItemNameKey(itemDefId))}});
}

}  // namespace bingo
