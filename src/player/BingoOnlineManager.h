#pragma once
#include <filesystem>

#include "app/settings/IConfigProvider.h"
#include "online/clients/BingoClient.h"
#include "online/request/RequestFactory.h"
#include "player/BasicInventory.h"
#include "player/TicketSet.h"

namespace bingo {

class CredentialStore;
class DeviceInfoId;
struct BnApplyItemInstanceDeltaResponse;
struct BnBatchEventMatchReportRequest;
struct BnBatchEventMatchReportResponse;
struct BnBatchMatchReportRequest;
struct BnBatchMatchReportResponse;
struct BnChallengeClaimResponse;
struct BnRequirementStateDto;
struct BnStartRequest;
struct BnStartResponse;
struct BnStaticDataDto;
struct ItemTxResponse;
struct RedeemProductKeyResponse;

// The game's access to the services. It sends requests, and updates the player's record and items from the
// responses. What the features add to the shared requests, and who gets the responses, is in
// flows/OnlineLists.h.
//
// It has no UI. Every request ends in exactly one callback, or in its ticket, even if handling the response
// throws.
class BingoOnlineManager {
  public:
    template <class Response>
    using OnResponse = std::function<void(const Response& response)>;
    using OnFailure = std::function<void(ApplicationCode code)>;

    static constexpr auto StaticDataKey = "static.json";

    BingoOnlineManager(CallHelper& calls, Clock& time, DeviceInfoId& deviceId, CredentialStore& credentials,
                       const std::filesystem::path& dataFolder);

    void Init();  // reads the configuration; call it before the first request
    bool IsInitialized() const { return _isInitialized; }

    RequestFactory Factory;
    BingoClient Client;
    bingo::TicketSet TicketSet;
    ManualConfigProvider HealthcheckConfig;  // the health check fills it

    // Sends the start request, after each login. It fetches the static data only if the cache lacks the
    // latest. In onSuccess the response has the user, the items and their definitions, and Cache() isn't
    // null.
    void BnStart(BnStartRequest request, OnResponse<BnStartResponse> onSuccess, OnFailure onFailure);
    std::shared_ptr<const BnStaticDataDto> Cache() const { return _cache; }
    bool UseStaticCache = true;

    // The responses to these two are in Client.BnMatchClient.
    Ticket MatchStart(std::int64_t roomId, int cardNumber, const std::vector<std::int64_t>& characterIds,
                      const Text& roomSegmentId = "", std::optional<std::int64_t> progress = {});
    Ticket MatchPurchaseBonusBingo(std::int64_t bonusBingoId);

    // Send a batch with the inventory's unsent changes added. `apply` handles the rest of the response, and
    // isn't called if the response lacks the changes or the report.
    Ticket BatchMatchReport(BnBatchMatchReportRequest batch, OnResponse<BnBatchMatchReportResponse> apply);
    Ticket BatchEventMatchReport(BnBatchEventMatchReportRequest batch,
                                 OnResponse<BnBatchEventMatchReportResponse> apply);

    Ticket ItemInstanceDelta();  // sends only the unsent changes
    // Reloads the user and the items. Changes that are unsent or under way stay.
    Ticket SyncUserState();

    // The callbacks may be empty. A refusal is a response too: check its result.
    Ticket ChallengeClaim(const List<BnRequirementStateDto>& progress,
                          OnResponse<BnChallengeClaimResponse> onSuccess, OnFailure onFailure);
    void RunItemTx(std::int64_t itemTxId, int runCount, OnResponse<ItemTxResponse> onSuccess,
                   OnFailure onFailure, std::optional<std::int64_t> progress = {});
    void RedeemCode(const Text& code, OnResponse<RedeemProductKeyResponse> onSuccess, OnFailure onFailure);

  private:
    int LoadCacheVersion(int format);
    bool TakeStartResponse(const BnStartResponse& response, int format);
    template <class Batch, class Send, class Response, class Report>
    Ticket SendBatch(Batch batch, Send send, Report Response::* report, OnResponse<Response> apply);
    void HandleApplyItemInstanceDeltaRequestSuccess(const BnApplyItemInstanceDeltaResponse& response,
                                                    const InventoryDelta& sent);
    void HandleOnItemTxCacheUpdated();

    // Takes the unsent changes for a request, so that no other sends them too. Each request settles its own
    // once, before its response is applied. Changes that aren't booked, and won't be by a retry, become
    // unsent again.
    InventoryDelta TakeChanges();
    void SettleChanges(const InventoryDelta& sent, bool isBooked);
    std::int64_t CountUnbooked(std::int64_t itemDefId) const;

    DeviceInfoId& _deviceId;
    CredentialStore& _credentials;
    std::filesystem::path _cacheFile;
    std::shared_ptr<BnStaticDataDto> _cache;
    BasicInventory _underway;  // the changes in requests that haven't ended
    std::int64_t _userId = 0;  // owner of the inventory's unsent changes
    bool _isInitialized = false;
};

}  // namespace bingo
