#pragma once
#include <filesystem>

#include "app/settings/IConfigProvider.h"
#include "online/clients/BingoClient.h"
#include "online/request/RequestFactory.h"
#include "player/IBingoInventory.h"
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

// The game's front to the services. It sends and receives, and keeps the player's record and items in step
// with the answers. What the features put into a call and take from its answer is in flows/OnlineLists.h.
//
// It shows nothing: every call ends in exactly one callback, or in its ticket, also when taking the answer in
// throws.
class BingoOnlineManager {
  public:
    template <class Answer>
    using OnAnswer = std::function<void(const Answer& answer)>;
    using OnFailure = std::function<void(ApplicationCode code)>;

    static constexpr auto StaticDataKey = "static.json";

    BingoOnlineManager(CallHelper& calls, Clock& time, DeviceInfoId& deviceId, CredentialStore& credentials,
                       const std::filesystem::path& dataFolder);

    void Init();  // from the configuration, before the first call; only once
    bool IsInitialized() const { return _isInitialized; }

    RequestFactory Factory;
    BingoClient Client;
    bingo::TicketSet TicketSet;
    ManualConfigProvider HealthcheckConfig;  // the health check fills it

    // The call after each login. It asks for the static data only when that of the last run is out of date.
    // An answer that reaches `onSuccess` has the user, his items and their definitions, and Cache() is there.
    void BnStart(BnStartRequest request, OnAnswer<BnStartResponse> onSuccess, OnFailure onFailure);
    std::shared_ptr<const BnStaticDataDto> Cache() const { return _cache; }
    bool UseStaticCache = true;

    // What these two get is in Client.BnMatchClient.
    Ticket MatchStart(std::int64_t roomId, int cardNumber, const std::vector<std::int64_t>& characterIds,
                      const Text& roomSegmentId = "", std::optional<std::int64_t> progress = {});
    Ticket MatchPurchaseBonusBingo(std::int64_t bonusBingoId);

    // These add the inventory's unsent changes to the batch and settle them; `apply` hands out the rest of
    // the answer. Nothing is applied of an answer that lacks the changes or the report.
    Ticket BatchMatchReport(BnBatchMatchReportRequest batch, OnAnswer<BnBatchMatchReportResponse> apply);
    Ticket BatchEventMatchReport(BnBatchEventMatchReportRequest batch,
                                 OnAnswer<BnBatchEventMatchReportResponse> apply);

    Ticket ItemInstanceDelta();  // the unsent changes by themselves
    Ticket SyncUserState();      // reads the user and his items again; what they haven't heard of stays

    // The callbacks may be empty. The answer tells whether the services did what was asked.
    Ticket ChallengeClaim(const List<BnRequirementStateDto>& progress,
                          OnAnswer<BnChallengeClaimResponse> onSuccess, OnFailure onFailure);
    void RunItemTx(std::int64_t itemTxId, int runCount, OnAnswer<ItemTxResponse> onSuccess,
                   OnFailure onFailure);
    void RedeemCode(const Text& code, OnAnswer<RedeemProductKeyResponse> onSuccess, OnFailure onFailure);

  private:
    int LoadCacheVersion(int format);
    bool TakeStartResponse(const BnStartResponse& response, int format);
    template <class Batch, class Send, class Answer, class Report>
    Ticket SendBatch(Batch batch, Send send, Report Answer::* report, OnAnswer<Answer> apply);
    void HandleApplyItemInstanceDeltaRequestSuccess(const BnApplyItemInstanceDeltaResponse& response,
                                                    const InventoryDelta& sent);
    void HandleOnItemTxCacheUpdated();

    // For one call, so that no other carries them too. They are underway as long as that holds them.
    using Changes = std::shared_ptr<const InventoryDelta>;
    Changes TakeChanges();
    InventoryDelta GetUnheardChanges() const;

    DeviceInfoId& _deviceId;
    CredentialStore& _credentials;
    std::filesystem::path _cacheFile;
    std::shared_ptr<BnStaticDataDto> _cache;
    std::vector<std::weak_ptr<const InventoryDelta>> _underway;
    std::int64_t _userId = 0;  // whose the inventory's unsent changes are
    bool _isInitialized = false;
};

}  // namespace bingo
