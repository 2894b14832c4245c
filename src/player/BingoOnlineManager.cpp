#include "player/BingoOnlineManager.h"

#include <algorithm>

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/settings/DeviceInfo.h"
#include "app/settings/PersistenceTools.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/Guard.h"
#include "online/LocalServer.h"
#include "online/clients/BingoServicesClient.h"
#include "online/clients/BnChallengeClient.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/IapClient.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/ProductKeyClient.h"
#include "online/clients/StaticData.h"
#include "online/records/BnCommon.h"
#include "online/records/BnStaticData.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/User.h"

namespace bingo {
namespace {

constexpr auto HasSucceeded = [](const auto& response) { return response.Result == "SUCCESS"; };

template <class Response>
ServiceRequest<Response> WithCallbacks(ServiceRequest<Response> request,
                                       BingoOnlineManager::OnResponse<Response> onSuccess,
                                       BingoOnlineManager::OnFailure onFailure) {
    if (onSuccess)
        request.WithSuccessHandler(std::move(onSuccess));
    return request.WithFailureHandler([onFailure](const RequestInfo& failure) {
        if (onFailure)
            onFailure(failure.Code);
        return false;
    });
}

// Checks for the tables that every game needs, as any JSON object decodes as static data.
bool HasTables(const BnStaticDataDto& data) {
    return !data.bnRoom.IsAbsent() && !data.itemDefs.IsAbsent();
}

// Copies the definitions of items and gifts from the static data into the parts of the response where their
// clients expect them.
void CopyDefinitions(const BnStaticDataDto& data, const BnStartResponse& response) {
    StartItemTxSystemResponse& items = *response.itemTxSystemStartResponse;
    items.itemDefs = data.itemDefs;
    items.itemDef_itemDefTags = data.itemDef_itemDefTags;
    items.itemDefTags = data.itemDefTags;
    items.itemTxs = data.itemTxs;
    items.itemTx_itemTxTags = data.itemTx_itemTxTags;
    items.itemTxTags = data.itemTxTags;
    items.itemTxParams = data.itemTxParams;

    if (!response.giftingSystemStartResponse)
        return;
    StartGiftingSystemResponse& gifts = *response.giftingSystemStartResponse;
    gifts.giftDefs = data.giftDefs;
    gifts.giftDefTags = data.giftDefTags;
    gifts.giftDef_giftDefTags = data.giftDef_giftDefTags;
    gifts.giftThrottles = data.giftThrottles;
    gifts.giftThrottleTags = data.giftThrottleTags;
    gifts.giftThrottle_giftThrottleTags = data.giftThrottle_giftThrottleTags;
    gifts.giftBacks = data.giftBacks;
}

}  // namespace

BingoOnlineManager::BingoOnlineManager(CallHelper& calls, Clock& time, DeviceInfoId& deviceId,
                                       CredentialStore& credentials, const std::filesystem::path& dataFolder)
    : Factory(calls, time, ""),
      Client(Factory, time),
      _deviceId(deviceId),
      _credentials(credentials),
      _cacheFile(dataFolder / StaticDataKey) {}

void BingoOnlineManager::Init() {
    if (std::exchange(_isInitialized, true))
        return;

    const IConfigProvider& config = *BingoService::Config;
    Factory.Signer = TamperProofing(GetChecksumSecret(config, _credentials));
    Client.IapClient->SetClientSecret(GetClientSecret(config, _credentials));
    Factory.Kept.KeepIn(*BingoService::Preferences);
    Factory.DeviceUniqueIdentifier = _deviceId.Get();
    Factory.ClientType = config.Query("client.ClientType", "Unknown");
    Factory.ClientVersion = config.Query("version.Code", BnVersionDefault::Code);
    Factory.ServerRootUrl = config.Query("client.ServerUrl", "1");

    // Never removed, since the client ends with this object.
    Client.ItemTxClient->CountUnbooked = std::bind_front(&BingoOnlineManager::CountUnbooked, this);
    Client.ItemTxClient->OnItemTxCacheUpdated.Add({this, &BingoOnlineManager::HandleOnItemTxCacheUpdated});
}

void BingoOnlineManager::HandleOnItemTxCacheUpdated() {
    BingoService::CollectionItems->UpdateCache();
    Guard([] { BingoService::EventBus->Send(OnInventoryUpdated()); });
}

// --- The start call ---

void BingoOnlineManager::BnStart(BnStartRequest request, OnResponse<BnStartResponse> onSuccess,
                                 OnFailure onFailure) {
    const int format = FromText<int>(BingoService::Config->Query("version.Code", "0")).value_or(0);
    if (!request.staticDataRequest)
        request.staticDataRequest = std::make_shared<BnStaticDataRequest>();
    request.staticDataRequest->Version = LoadCacheVersion(format);
    request.staticDataRequest->Format = format;

    const auto onResponse = [this, format, onSuccess, onFailure](const BnStartResponse& response) {
        bool isTaken = false;
        Guard([&] { isTaken = TakeStartResponse(response, format); });
        if (isTaken)
            onSuccess(response);
        else
            onFailure(ApplicationCode::HttpClientUnknownError);
    };
    WithCallbacks<BnStartResponse>(Client.ServiceClient->Start(request), onResponse, onFailure).Execute();
}

// Returns the version of the saved static data. Drops data that another version of the game has saved, as it
// may lack members.
int BingoOnlineManager::LoadCacheVersion(int format) {
    if (!UseStaticCache)
        return BnStaticDataDto::VersionInvalid;
    if (!_cache)
        if (auto stored = PersistenceTools::TryLoadObject<BnStaticDataDto>(_cacheFile))
            _cache = std::make_shared<BnStaticDataDto>(std::move(*stored));
    if (_cache && (_cache->format != format || !HasTables(*_cache)))
        _cache = nullptr;

    const int version = _cache ? _cache->version : BnStaticDataDto::VersionInvalid;
    if (version == BnStaticDataDto::VersionInvalid)
        PersistenceTools::TryDelete(_cacheFile);
    return version;
}

// Returns false, and keeps the current data, if the game can't start with the response.
bool BingoOnlineManager::TakeStartResponse(const BnStartResponse& response, int format) {
    const auto received = response.staticDataResponse ? response.staticDataResponse->StaticData : nullptr;
    const std::shared_ptr<BnStaticDataDto> data = received ? received : _cache;
    if (!data)
        PersistenceTools::TryDelete(_cacheFile);
    if (!data || !HasTables(*data) || !response.userData || !response.itemTxSystemStartResponse ||
        response.itemTxSystemStartResponse->userItemInstances.IsAbsent())
        return false;

    if (received) {  // saved with all rooms, as the next run may have assets for more
        received->format = format;
        PersistenceTools::TrySaveObject(_cacheFile, *received);
    }
    const auto roomIdMax = BingoService::Data->GetAssetConfig<std::int64_t>("data.room.max", 1000);
    std::erase_if(data->bnRoom, [&](const BnRoomDto& room) { return room.id > roomIdMax; });
    CopyDefinitions(*data, response);
    _cache = data;

    if (std::exchange(_userId, response.userData->user_id) != response.userData->user_id)
        BingoService::Inventory->ResetDelta();
    return true;
}

// --- Matches ---

Ticket BingoOnlineManager::MatchStart(std::int64_t roomId, int cardNumber,
                                      const std::vector<std::int64_t>& characterIds,
                                      const Text& roomSegmentId, std::optional<std::int64_t> progress) {
    const auto request =
        BnMatchClient::CreateBnMatchStartRequest(roomId, cardNumber, characterIds, roomSegmentId);
    const auto onResponse = [](const BnMatchStartResponse& response) {
        if (HasSucceeded(response))
            BingoService::EventBus->Send(OnBalanceChanged{"LEVEL_STARTED"});
        return HasSucceeded(response);
    };
    return TicketSet.Execute(Client.BnMatchClient->MatchStart(request).IfProgressIs(progress), onResponse);
}

// The caller reports the cost to analytics, as it knows whether the match is an event's.
Ticket BingoOnlineManager::MatchPurchaseBonusBingo(std::int64_t bonusBingoId) {
    const auto request = BnMatchClient::CreateBnMatchPurchaseBonusBingoRequest(bonusBingoId);
    return TicketSet.Execute(Client.BnMatchClient->MatchPurchaseBonusBingo(request), HasSucceeded);
}

template <class Batch, class Send, class Response, class Report>
Ticket BingoOnlineManager::SendBatch(Batch batch, Send send, Report Response::* report,
                                     OnResponse<Response> apply) {
    const InventoryDelta sent = TakeChanges();
    batch.ApplyItemInstanceDeltaRequest = std::make_shared<BnApplyItemInstanceDeltaRequest>(
        BingoServicesClient::CreateBnApplyItemInstanceDeltaRequest(sent));

    const auto onResponse = [this, sent, report, apply](const Response& response) {
        if (!response.ApplyItemInstanceDeltaResponse) {
            SettleChanges(sent, /*isBooked=*/false);
            return false;
        }
        HandleApplyItemInstanceDeltaRequestSuccess(*response.ApplyItemInstanceDeltaResponse, sent);
        if (!(response.*report) || !(response.*report)->Report)
            return false;  // only the report is refused
        apply(response);
        return true;
    };
    const auto onFailure = [this, sent](const RequestInfo& failure) {
        SettleChanges(sent, failure.WillBeRetried);
        return true;
    };
    return TicketSet.Execute(std::invoke(send, *Client.ServiceClient, batch), onResponse, onFailure);
}

Ticket BingoOnlineManager::BatchMatchReport(BnBatchMatchReportRequest batch,
                                            OnResponse<BnBatchMatchReportResponse> apply) {
    Client.BnMatchClient->MatchReportResponse.reset();
    return SendBatch(std::move(batch), &BingoServicesClient::BatchMatchReport,
                     &BnBatchMatchReportResponse::MatchReportResponse, std::move(apply));
}

Ticket BingoOnlineManager::BatchEventMatchReport(BnBatchEventMatchReportRequest batch,
                                                 OnResponse<BnBatchEventMatchReportResponse> apply) {
    Client.BnEventClient->MatchReportResponse.reset();
    return SendBatch(std::move(batch), &BingoServicesClient::BatchEventMatchReport,
                     &BnBatchEventMatchReportResponse::EventMatchReportResponse, std::move(apply));
}

// --- What the player has ---

InventoryDelta BingoOnlineManager::TakeChanges() {
    const InventoryDelta changes = BingoService::Inventory->GetDelta();
    BingoService::Inventory->ResetDelta();
    for (const auto& [itemDefId, change] : changes)
        _underway.AddQuantity(itemDefId, change);
    return changes;
}

void BingoOnlineManager::SettleChanges(const InventoryDelta& sent, bool isBooked) {
    for (const auto& [itemDefId, change] : sent)
        _underway.AddQuantity(itemDefId, -change);
    if (!isBooked)
        BingoService::Inventory->ReturnDelta(sent);
}

std::int64_t BingoOnlineManager::CountUnbooked(std::int64_t itemDefId) const {
    return BingoService::Inventory->GetDelta()[itemDefId] + _underway.GetQuantity(itemDefId);
}

Ticket BingoOnlineManager::ItemInstanceDelta() {
    const InventoryDelta sent = TakeChanges();
    const auto onResponse = [this, sent](const BnApplyItemInstanceDeltaResponse& response) {
        HandleApplyItemInstanceDeltaRequestSuccess(response, sent);
        return true;
    };
    const auto onFailure = [this, sent](const RequestInfo& failure) {
        SettleChanges(sent, failure.WillBeRetried);
        return false;
    };
    return TicketSet.Execute(Client.ServiceClient->ApplyItemInstanceDelta(
                                 BingoServicesClient::CreateBnApplyItemInstanceDeltaRequest(sent)),
                             onResponse, onFailure);
}

void BingoOnlineManager::HandleApplyItemInstanceDeltaRequestSuccess(
    const BnApplyItemInstanceDeltaResponse& response, const InventoryDelta& sent) {
    SettleChanges(sent, response.Result == BnApplyItemInstanceDeltaResponse::RequestResult::Success);
    if (response.TxOutput)
        Client.ItemTxClient->UpdateUserCache(*response.TxOutput);
}

Ticket BingoOnlineManager::SyncUserState() {
    const auto onResponse = [this](const BnSyncResponse& response) {
        if (response.BnUser)
            BingoService::User->SetBnUser(response.BnUser);
        if (const auto inventory = response.ItemTxGetInventoryResponse)
            Client.ItemTxClient->UpdateUserItemInstanceCache(inventory->inventoryItems);
        return true;
    };
    return TicketSet.Execute(Client.ServiceClient->SyncUserState(), onResponse, IsReportedByCaller);
}

Ticket BingoOnlineManager::ChallengeClaim(const List<BnRequirementStateDto>& progress,
                                          OnResponse<BnChallengeClaimResponse> onSuccess,
                                          OnFailure onFailure) {
    auto request = Client.BnChallengeClient->BnChallengeClaim(progress);
    request.WithSuccessHandler([](const BnChallengeClaimResponse& response) {
        if (!HasSucceeded(response))
            return;
        if (response.User)
            BingoService::User->SetBnUser(response.User);
        BingoService::EventBus->Send(OnBalanceChanged{"CHALLENGE_REWARD"});
    });
    return TicketSet.Execute(WithCallbacks(request, onSuccess, onFailure), HasSucceeded);
}

void BingoOnlineManager::RunItemTx(std::int64_t itemTxId, int runCount, OnResponse<ItemTxResponse> onSuccess,
                                   OnFailure onFailure, std::optional<std::int64_t> progress) {
    auto request = Client.ItemTxClient->RunItemTx(itemTxId, BnItemTxVersion::Ignore, {}, runCount);
    WithCallbacks(request.IfProgressIs(progress), onSuccess, onFailure).Execute();
}

void BingoOnlineManager::RedeemCode(const Text& code, OnResponse<RedeemProductKeyResponse> onSuccess,
                                    OnFailure onFailure) {
    WithCallbacks(Client.ProductKeyClient->RedeemProductKey(code), onSuccess, onFailure).Execute();
}

}  // namespace bingo
