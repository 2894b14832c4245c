#include "gifting/service/GiftFlows.h"

#include "analytics/BingoAnalyticsManager.h"
#include "collection/rescue/CollectionFlows.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "foundation/Reply.h"
#include "gifting/service/MailBatches.h"
#include "player/AwaitResponse.h"
#include "player/BingoOnlineManager.h"
#include "player/ClientManager.h"
#include "player/CollectionItems.h"
#include "player/InventoryTools.h"
#include "social/invite/SocialPrompts.h"
#include "social/people/ServiceSocialUser.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo::GiftFlows {
namespace {

template <class Response>
using Execute = void (BingoGiftingController::*)(BingoGiftingController::OnComplete<Response>);

template <class Response>
Routine<std::optional<Response>> SendBatch(BingoGiftingController& controller, Execute<Response> execute) {
    const Reply<std::optional<Response>> reply;
    const auto onComplete = [reply](const Response* response) {
        reply(response ? std::optional(*response) : std::nullopt);
    };
    (controller.*execute)(onComplete);
    std::optional<Response> response = co_await reply.Wait();
    if (!response)
        BingoService::Online->SyncUserState();  // perhaps only the response was lost
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Working_Min", 1);
    co_return response;
}

std::vector<const CollectGiftResponse*> GetCollections(const SendCollectIgnoreResponse& response) {
    std::vector<const CollectGiftResponse*> collections{response.collectGiftResponse.get()};
    if (response.collectAndGiftBackResponse)
        collections.push_back(response.collectAndGiftBackResponse->collectionResponse.get());
    std::erase(collections, nullptr);
    return collections;
}

// Returns the quantity of each item, in the order of arrival.
XDictionary<std::int64_t, std::int64_t> SumGrants(const SendCollectIgnoreResponse& response) {
    XDictionary<std::int64_t, std::int64_t> sums;
    for (const CollectGiftResponse* const collection : GetCollections(response))
        for (const ItemTxResponse::TxOutputDto& output : collection->itemTxOutputs)
            if (GetSuccessfulItemTxOutput(&output))
                for (const auto& run : output.txInstanceOutputs)
                    for (const ItemDelta& delta : run.itemDeltas)
                        sums[delta.itemDef_id] += delta.quantityDelta;
    return sums;
}

const char* GetWarningKey(GiftResult result) {
    switch (result) {
        case GiftResult::Failed_ThrottleTimeNotExpired:
            return "Warning_Gifting_Throttled";
        case GiftResult::Failed_SendUnconsumedByrecipient:
            return "Warning_Gifting_Unconsumed";
        case GiftResult::Failed_CollectTransactionFailure:
            return "Warning_Gifting_CollectFailed";
        default:
            return "Warning_Gifting_General";
    }
}

Routine<> HandleGiftResults(List<GiftResult> results) {
    for (const std::string& key : GetWarningKeys(results))
        co_await WaitForResult(&BingoPopup::ShowMessage(key));
}

List<GiftResult> GetResults(const SendGiftResponse* response) {
    List<GiftResult> results;
    if (response)
        for (const GiftResultDto& entry : response->perGiftResults)
            results.push_back(entry.result);
    return results;
}

// Updates the friends if a gift was refused because its recipient no longer is one. Either of the two may
// have left the social network.
Routine<> FollowFriends(List<GiftResult> results) {
    if (std::ranges::count(results, GiftResult::Failed_SendToInvalidUser) == 0)
        co_return;
    co_await AwaitResponse(BingoService::ClientManager->AccountsClient.UpdateMe({}));
    if (IsLinkedWithNetwork())
        BingoService::SocialUser->RequestFacebookUsersFriends();
    else
        BingoService::SocialUser->ForgetFriends();
}

Routine<> PresentCurrency(std::int64_t itemDefId, std::int64_t quantity) {
    BingoService::Analytics->OnCurrencyChanged(itemDefId == BnItemDefId::SOFT_CURRENCY
                                                   ? CurrencyChange::GIFT_COLLECT_DIAMOND
                                                   : CurrencyChange::GIFT_COLLECT_TREAT);
    return WaitForResult(&BingoPopup::Show<PopupPurchaseSuccess>(
        [&](PopupPurchaseSuccess& popup) { popup.Setup(itemDefId, quantity, "Popup_RedeemSuccess_Title"); }));
}

}  // namespace

Routine<> WaitForResult(Ref<Popup> popup) {
    co_await BingoFlowTools::WaitWhilePushed(popup);
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.25);
}

Routine<> WhileWaiting(std::string titleKey, Routine<> step) {
    BingoPopup::WaitingPopup waiting(titleKey);
    co_await std::move(step);
    waiting.Close();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.25);
}

Routine<> SendCommands(BingoGiftingController& controller,
                       std::optional<SendCollectIgnoreResponse>* response) {
    auto outcome = co_await SendBatch<SendCollectIgnoreResponse>(
        controller, &BingoGiftingController::ExecutePendingCommands);
    co_await FollowFriends(GetResults(outcome ? outcome->sendGiftResponse.get() : nullptr));
    if (response)
        *response = std::move(outcome);
}

Routine<> DoBatchSendFromInventory(BingoGiftingController& controller, bool* isSent) {
    if (!controller.HasQueuedSendFromInventoryMessages())
        co_return;
    const auto response = co_await SendBatch<BnGiftCollectionItemResponse>(
        controller, &BingoGiftingController::ExecuteBatchSendFromInventory);
    if (!response)
        co_return;
    const List<GiftResult> results = GetResults(response->SendGiftResponse.get());
    co_await FollowFriends(results);
    co_await HandleGiftResults(results);
    if (isSent)
        *isSent = !results.empty() && GetWarningKeys(results).empty();
}

Routine<> PresentReceived(SendCollectIgnoreResponse response) {
    std::vector<std::int64_t> items;
    for (const auto& [itemDefId, quantity] : SumGrants(response)) {
        if (IsCollectionItem(itemDefId, *BingoService::InventoryTools))
            items.push_back(itemDefId);
        else if (IsValidGiftingCurrency(itemDefId))
            co_await PresentCurrency(itemDefId, quantity);
    }
    if (items.empty())
        co_return;
    co_await WaitForResult(&BingoPopup::Show<PopupCollectionItem>(
        [&](PopupCollectionItem& popup) { popup.InitReceived(items); }));

    for (int number = 0; number < BingoService::CollectionItems->GetCharacterCount(); ++number)
        if (const std::int64_t id = BnItemDefIdOffset::CHARACTER_OFFSET + number; CanRescue(id))
            co_await FollowRescueOffer(&BingoPopup::ShowCharacterRescue(id));
}

Routine<> PresentResponseGiftResults(SendCollectIgnoreResponse response) {
    List<GiftResult> results;
    for (const CollectGiftResponse* const collection : GetCollections(response))
        results.insert(results.end(), collection->results.begin(), collection->results.end());
    std::ranges::copy(GetResults(response.giftResultsFromGiftRequests.get()), std::back_inserter(results));
    co_await HandleGiftResults(results);
}

std::vector<std::string> GetWarningKeys(const List<GiftResult>& results) {
    std::vector<std::string> keys;
    for (const GiftResult result : results)
        if (result != GiftResult::Success && result != GiftResult::Failed_CollectNoGifts &&
            std::ranges::count(keys, GetWarningKey(result)) == 0)
            keys.push_back(GetWarningKey(result));
    return keys;
}

}  // namespace bingo::GiftFlows
