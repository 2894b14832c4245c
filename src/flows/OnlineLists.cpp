#include "flows/OnlineLists.h"

#include "app/BingoService.h"
#include "app/ServiceLanguage.h"
#include "behaviour/BehaviourData.h"
#include "collection/wheel/BingoGachaManager.h"
#include "flows/BingoFlowLoginToMap.h"
#include "gameevent/ServiceGameEvent.h"
#include "gifting/news/ServiceNewsfeed.h"
#include "gifting/service/ServiceGifting.h"
#include "match/MatchConfig.h"
#include "online/clients/BingoServicesClient.h"
#include "online/clients/BnBankedRewardClient.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnLeaderboardClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/BnNewsfeedClient.h"
#include "online/clients/BnSocialPlatformClient.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/StaticData.h"
#include "online/records/BnStaticData.h"
#include "player/CharacterTeam.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "rewards/bank/ServiceBankedReward.h"
#include "rewards/bonus/BonusRewardsController.h"
#include "rewards/challenge/ChallengeManager.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/network/ServiceSocialPlatform.h"
#include "social/people/ServiceSocialUser.h"
#include "store/style/ServiceStyle.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "tutorial/tips/GameplayTipManager.h"

namespace bingo {
namespace {

template <class Part>
std::shared_ptr<Part> AsPart(Part part) {
    return std::make_shared<Part>(std::move(part));
}

}  // namespace

// --- What the start request carries ---

BnStartRequest CreateStartRequest() {
    BingoOnlineManager& online = *BingoService::Online;
    Map<std::string, Text> facts;
    facts["coppa.reportedbirthyear"] = std::to_string(BingoService::Coppa->ReportedBirthYear());

    // Also requests the challenge, the news, the bonus and the bank. The segments are empty, since no player
    // is in one. The online manager adds the version of the static data.
    BnStartRequest request = online.Client.ServiceClient->CreateBnStartRequest(
        facts, online.Factory.ClientType, 0, 0, BingoService::Language->GetLocale(), std::vector<Text>(), "",
        "");
    request.startDailyRewardRequest = AsPart(BingoService::DailyRewards->CreateStartRequest());
    return request;
}

// --- Who gets the response to the start request ---

// The user, the items and the static data are always present. Any other part may be absent, and its feature
// must cope with that. Each step must also cope with a second login in the same run, as another user.
void HandleBnStartResponseSuccess(const BnStartResponse& response) {
    const BingoClient& client = BingoService::Online->Client;
    const std::shared_ptr<const BnStaticDataDto> data = BingoService::Online->Cache();

    // Inventory, user and static data come first, since everything else reads them. The first step sends
    // OnInventoryUpdated, before the other two are done.
    client.ItemTxClient->CacheItemTxData(*response.itemTxSystemStartResponse);
    BingoService::User->SetBnUser(response.userData);
    BingoService::Data->Update(data);

    // The features around the match
    client.BnSocialPlatformClient->Start(data->bnSocialPlatform, data->bnSocialPlatformStatDef,
                                         data->bnSocialPlatformStatMap);
    BingoService::SocialPlatform->Init();
    BingoService::SocialPlatform->ClearAccumulatedStats();
    BingoService::BnGachaManager->Init(data->bnGachaItem);
    BingoService::Gifting->Deinit();
    if (response.giftingSystemStartResponse)
        BingoService::Gifting->Controller.Start(*response.giftingSystemStartResponse);
    BingoService::GameEvent->Init(response.userEventsGetResponse ? *response.userEventsGetResponse
                                                                 : BnEventSyncResponse());
    BingoService::DailyRewards->Init(response.dailyRewardsStartResponse.get());
    if (response.giftingSystemStartResponse)
        BingoService::Gifting->Init();
    BingoService::Style->Init();
    BingoService::Newsfeed->Init();
    if (response.newsfeedSyncResponse)
        client.BnNewsfeedClient->HandleBnNewsfeedSyncResponseSuccess(*response.newsfeedSyncResponse);
    BingoService::Newsfeed->OnSynced();
    BingoService::BonusRewards->Init(response.bonusRewardNextScheduledResponse.get());
    BingoService::BankedReward->Deinit();
    BingoService::BankedReward->Init();
    if (response.bankedRewardSyncResponse)
        BingoService::BankedReward->HandleSyncResponse(*response.bankedRewardSyncResponse);
    client.LeaderboardClient->Reset();

    // What a match needs, and the features that observe it
    BingoService::CharacterTeam->Load();
    BingoService::CharacterTeam->Fill();
    BingoService::CharacterTeam->Save();
    BingoService::BehaviourData->Init(data->bnBehaviour, data->bnBehaviourTree, "Behaviour/{0}");
    BingoService::Tutorial->Init(*BingoService::Tick, data->bnTutorial);
    BingoService::GameplayTip->Init(data->bnGameplayTip);
    BingoService::ChallengeManager->Init(response.userData->challengeProgress);
}

namespace {

// --- What is sent with the report of any match ---

// The online manager adds the inventory's changes.
template <class Batch>
Batch CreateBatch() {
    const BingoClient& client = BingoService::Online->Client;
    const Text locale = BingoService::Language->GetLocale();

    Batch batch;
    batch.NewsfeedSyncRequest =
        AsPart(client.BnNewsfeedClient->CreateSyncRequest(locale, std::vector<Text>()));
    batch.EventSyncRequest = AsPart(BnEventClient::CreateEventSyncRequest());
    batch.SocialPlatformStatUpdateRequest = AsPart(BingoService::SocialPlatform->CreateUpdateRequest());
    return batch;
}

// --- Who gets the response to a report, after the inventory and the client of the match ---

// Any part of the response that is read here may be absent.
template <class Response>
void HandleBatchResponse(const Response& response, const std::shared_ptr<BnUserDto>& user) {
    const BingoClient& client = BingoService::Online->Client;

    if (response.NewsfeedSyncResponse)
        client.BnNewsfeedClient->HandleBnNewsfeedSyncResponseSuccess(*response.NewsfeedSyncResponse);
    if (response.EventSyncResponse)
        client.BnEventClient->HandleEventSyncSuccess(*response.EventSyncResponse);
    if (user)
        BingoService::User->SetBnUser(user);
    BingoService::Newsfeed->OnSynced();
    if (response.EventSyncResponse)
        BingoService::GameEvent->UpdateAllEventsCache(*response.EventSyncResponse);
    BingoService::SocialPlatform->HandleUpdateResponse(response.SocialPlatformStatUpdateResponse.get());
}

}  // namespace

// --- What only one kind of match has ---

Ticket SendMatchReport(const BnMatchReportRequest& report, std::int64_t roomId, int cardNumber,
                       int bonusBingoCount) {
    auto batch = CreateBatch<BnBatchMatchReportRequest>();
    batch.MatchReportRequest = AsPart(report);
    batch.BankedRewardAddFromMatchRequest =
        AsPart(BnBankedRewardClient::CreateAddFromMatchRequest("", roomId, cardNumber, bonusBingoCount));

    return BingoService::Online->BatchMatchReport(batch, [](const BnBatchMatchReportResponse& response) {
        BingoService::Online->Client.BnMatchClient->HandleMatchReportSuccess(*response.MatchReportResponse);
        HandleBatchResponse(response, response.MatchReportResponse->User);
        BingoService::BankedReward->HandleAddResponse(response.BankedRewardAddResponse);
    });
}

Ticket SendEventMatchReport(const BnEventMatchReportRequest& report) {
    auto batch = CreateBatch<BnBatchEventMatchReportRequest>();
    batch.EventMatchReportRequest = AsPart(report);

    return BingoService::Online->BatchEventMatchReport(
        batch, [](const BnBatchEventMatchReportResponse& response) {
            const BnEventMatchReportResponse& judged = *response.EventMatchReportResponse;
            BingoService::Online->Client.BnEventClient->HandleEventMatchReportSuccess(judged);
            HandleBatchResponse(response, judged.User);
        });
}

// In the story, only a room whose win is still unreported has to wait.
bool IsBehindOverdueReport(const MatchConfig& config) {
    const RequestFactory& factory = BingoService::Online->Factory;
    if (config.MatchType == BnMatchType::MatchEvent)
        return !factory.FindBlocking(BnBatchEventMatchReportRequest::Route::Path).empty();
    const auto reports = factory.FindBlocking(BnBatchMatchReportRequest::Route::Path);
    return config.Progress && std::ranges::any_of(reports, [&](const KeptCall& kept) {
               const auto batch = FromJson<BnBatchMatchReportRequest>(kept.Body);
               return batch.MatchReportRequest->Report->StarEarned > 0 &&
                      batch.BankedRewardAddFromMatchRequest->RoomId == config.RoomId;
           });
}

// --- Who is ticked ---

// Runs even before the first login.
void TickOnlineFeatures(double seconds) {
    BingoService::SocialUser->Tick();
    BingoService::GameEvent->Tick(seconds);
    BingoService::Gifting->Controller.Tick(float(seconds));
    BeginNewDay();
}

}  // namespace bingo
