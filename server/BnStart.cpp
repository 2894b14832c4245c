#include "online/records/BnStart.h"

#include "online/records/BnBankedReward.h"
#include "online/records/BnBonusReward.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnEvent.h"
#include "online/records/HealthCheck.h"
#include "server/AllServices.h"
#include "server/ItemKinds.h"
#include "server/gifts/Gifts.h"

namespace bingo {
namespace {

void CountLogin(Services& services, const Caller& user, const Text& clientType) {
    static constexpr std::pair<const char*, std::int32_t BnUserDto::*> Counts[] = {
        {ClientType::Editor, &BnUserDto::editorLoginCount},
        {ClientType::Ios, &BnUserDto::iosLoginCount},
        {ClientType::AndroidGoogle, &BnUserDto::androidLoginCount},
        {ClientType::AndroidAmazon, &BnUserDto::amazonLoginCount}};

    BnUserDto record = services.Users.GetRecord(user.Id);
    record.lastLogin = services.Time.UtcNow();
    record.lastLoginPlatform = ClientType::Unknown;
    for (const auto& [platform, count] : Counts) {
        if (clientType == platform) {
            record.lastLoginPlatform = platform;
            ++(record.*count);
        }
    }
    services.Users.SaveRecord(record);
}

// Gives back items that older versions took for a rescue.
void ReturnCollectionItems(Services& services, std::int64_t userId) {
    std::vector<ItemChange> missing;
    for (const ItemInstanceDto& item : services.Items.GetAll(userId)) {
        if (!IsCharacter(item.itemDef_id) || item.level == 0)
            continue;
        // A character's rescue has its id.
        for (const ItemTxParamDto& line : services.Content->GetLines(item.itemDef_id))
            if (IsCollectionItem(line.in_ItemDef_id) &&
                services.Items.Get(userId, line.in_ItemDef_id).quantity == 0)
                missing.push_back({line.in_ItemDef_id, 1});
    }
    if (!missing.empty())
        services.Items.Change(userId, missing);
}

// Handles the start request. Each part that has a service needs a line here.
BnStartResponse Start(Services& services, const BnStartRequest& request, const Caller& user) {
    BnStartResponse response;
    CountLogin(services, user, request.clientType);
    ReturnCollectionItems(services, user.Id);
    response.staticDataResponse = services.AskPart(request.staticDataRequest, user);
    response.newsfeedSyncResponse = services.AskPart(request.newsfeedSyncRequest, user);
    response.userEventsGetResponse = services.AskPart(std::make_shared<BnEventSyncRequest>(), user);
    response.dailyRewardsStartResponse = StartStreak(services, request, user);
    response.bonusRewardNextScheduledResponse =
        services.AskPart(request.bonusRewardNextScheduledRequest, user);
    if (request.newsfeedSyncRequest)
        SetMailLocale(services, user.Id, request.newsfeedSyncRequest->Locale);
    response.giftingSystemStartResponse = std::make_shared<StartGiftingSystemResponse>();
    response.giftingSystemStartResponse->gifts =
        services.AskPart(std::make_shared<RefreshGiftingSystemRequest>(), user);
    response.challengeCreateResponse = services.AskPart(request.challengeRefreshRequest, user);
    response.bankedRewardSyncResponse = services.AskPart(request.bankedRewardSyncRequest, user);

    // The user and the items come last, to include what the other parts have paid.
    response.userData = std::make_shared<BnUserDto>(services.Users.GetRecord(user.Id));
    response.itemTxSystemStartResponse =
        std::make_shared<StartItemTxSystemResponse>(StartItemTxSystemResponse{
            .userItemInstances = services.Items.GetAll(user.Id), .serverTimeUTCNow = services.Time.UtcNow()});
    return response;
}

BnRewardMigrationResponse RewardMigration(Services& services, const BnRewardMigrationRequest&,
                                          const Caller& user) {
    using Result = BnRewardMigrationResponse::RequestResult;
    if (services.Items.Get(user.Id, BnItemDefId::Rewarded_Migration_1).quantity > 0)
        return {Result::Failure_AlreadyClaimed};
    const TxOutput reward = services.Items.Run(user.Id, BnItemTxId::RewardMigration1);
    return {Succeeded(reward) ? Result::Success : Result::Failure_ItemTx, reward};
}

}  // namespace

void AddBnStart(Services& services) {
    services.On<BnStartRequest>(std::bind_front(Start, std::ref(services)));
    services.On<BnRewardMigrationRequest>(std::bind_front(RewardMigration, std::ref(services)));

    services.On<BnStaticDataRequest>([&services](const BnStaticDataRequest& request, const Caller&) {
        const std::shared_ptr<BnStaticDataDto>& data = services.Content->StaticData;
        return BnStaticDataResponse{request.Version == data->version ? nullptr : data};
    });

    services.On<BnSyncRequest>([&services](const BnSyncRequest&, const Caller& user) {
        return BnSyncResponse{std::make_shared<BnUserDto>(services.Users.GetRecord(user.Id)),
                              std::make_shared<GetInventoryResponse>(services.Items.GetAll(user.Id))};
    });
}

}  // namespace bingo
