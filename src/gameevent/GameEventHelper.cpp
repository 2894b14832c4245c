#include "gameevent/GameEventHelper.h"

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "gameevent/ServiceGameEvent.h"
#include "player/CollectionItems.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "social/invite/FriendList.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo::GameEventHelper {
namespace {

bool IsCollectable(const BnItemQuantityDto& item) {
    return BingoService::InventoryTools->HasItemDefTag(item.ItemDefId, BnItemDefTag::Collection);
}

std::string GetItemName(const BnItemQuantityDto& item) {
    if (IsCollectable(item))
        return BingoService::Localization->Get(CollectionItems::GetCollectionItemNameKey(item.ItemDefId));
    return BingoService::Localization->Get((item.Quantity == 1 ? "BN_ItemDef_" : "BN_ItemDef_P_") +
                                           std::to_string(item.ItemDefId));
}

const BnEventRoomDto* GetRoom(const BnEventDto& event, int roomIndex) {
    const List<BnEventRoomDto>& rooms = event.EventProperties->RoomsInfo;
    return roomIndex >= 0 && roomIndex < std::ssize(rooms) ? &rooms[std::size_t(roomIndex)] : nullptr;
}

}  // namespace

// --- Its time ---

std::optional<Date> GetEventExpiry(const BnEventDto& event) {
    if (event.EventInstance && event.EventInstance->ExpireDate)
        return event.EventInstance->ExpireDate;
    return event.EventProperties->EndTime;
}

std::optional<TimeSpan> GetEventTimeLeft(const BnEventDto& event) {
    const std::optional<Date> expiry = GetEventExpiry(event);
    if (!expiry)
        return {};
    return *expiry - BingoService::Application->Time.ServerNow();
}

bool HasTimeRunOut(const BnEventDto& event) {
    const std::optional<TimeSpan> left = GetEventTimeLeft(event);
    return left && *left <= TimeSpan::zero();
}

bool IsEventExpired(const BnEventDto& event) {
    const int maxLevel = event.EventProperties->MaxLevel;
    return HasTimeRunOut(event) || (maxLevel >= 1 && BingoService::User->GetProgress() >= maxLevel);
}

bool CanEnterEvent(const BnEventDto& event) {
    if (IsEventExpired(event))
        return false;
    const auto isBelow = [](int count, std::optional<int> limit) { return !limit || count < *limit; };
    const BnEventInstanceDto* const run = event.EventInstance.get();
    return !run || (isBelow(run->EntryCount, event.EventProperties->MaxEntryCount) &&
                    isBelow(run->CompleteCount, event.EventProperties->MaxCompleteCount));
}

// --- Its kind ---

bool IsScheduledEvent(const BnEventDto& event) {
    const BnEventPropertiesDto& properties = *event.EventProperties;
    return properties.StartTime && (properties.EndTime || properties.DurationInSeconds);
}

bool IsTopDogEvent(const BnEventDto& event) {
    return IsScheduledEvent(event) && event.EventProperties->ThresholdRank == 1;
}

bool IsRankedEvent(const BnEventDto& event) {
    return !event.EventProperties->RewardItemsRanked.empty();
}

bool IsUserSegmentEvent(const BnEventDto& event, std::string_view userSegmentId) {
    return !userSegmentId.empty() && userSegmentId == std::string_view(event.EventProperties->SegmentId);
}

// --- What it costs and pays ---

std::int64_t GetEntryCost(const BnEventDto& event) {
    const BnEventPropertiesDto& properties = *event.EventProperties;
    if ((event.EventInstance ? event.EventInstance->EntryCount : 0) < properties.FreeEntryCount)
        return 0;
    const BnItemQuantityDto* const cost =
        FindBy(properties.EntryCosts, &BnItemQuantityDto::ItemDefId, BnItemDefId::SOFT_CURRENCY);
    return cost ? std::max<std::int64_t>(cost->Quantity, 0) : 0;
}

const List<BnItemQuantityDto>& GetRewardItems(const BnEventDto& event) {
    const BnEventPropertiesDto& properties = *event.EventProperties;
    return IsRankedEvent(event) ? properties.RewardItemsRanked : properties.RewardItems;
}

bool HasProcessedEventRewards(const BnEventDto& event) {
    const BnEventRewardsDto* const paid = event.EventRewards.get();
    return paid &&
           (paid->ProcessedCompleteRewards || paid->ProcessedRankRewards || paid->ProcessedBonusRewards);
}

// --- The player's progress ---

int CurrentRoomIndex(const BnEventDto& event) {
    return event.EventInstance ? event.EventInstance->CurrentRoom : 0;
}

bool IsEventEntered(const BnEventDto& event) {
    return event.EventInstance && event.EventInstance->IsEntered;
}

bool IsEventComplete(const BnEventDto& event) {
    return event.EventInstance && CurrentRoomIndex(event) >= event.EventProperties->TotalRooms;
}

bool IsEventLastRoom(const BnEventDto& event) {
    return event.EventInstance &&
           std::int64_t(CurrentRoomIndex(event)) + 1 == event.EventProperties->TotalRooms;
}

int GetEventStarsForRoom(const BnEventDto& event, int roomIndex) {
    if (!event.EventInstance || roomIndex < 0 || roomIndex >= std::ssize(event.EventInstance->Trophies))
        return 0;
    return event.EventInstance->Trophies[std::size_t(roomIndex)];
}

const BnEventRoomDto* GetEventCurrentRoomInfo(const BnEventDto& event) {
    return GetRoom(event, CurrentRoomIndex(event));
}

CharacterTeam& GetEventCharacterTeamForRoom(const BnEventDto& event, int roomIndex) {
    ServiceGameEvent& events = *BingoService::GameEvent;
    return events.SetupEventCharacterTeam(event, roomIndex) ? events.EventTeam()
                                                            : *BingoService::CharacterTeam;
}

// --- Other players ---

std::span<const BnEventLeaderboardEntryDto> GetLeaderboardEntries(const BnEventDto& event) {
    if (!event.EventLeaderboard)
        return {};
    return event.EventLeaderboard->Entries;
}

bool IsEventLeader(const BnEventDto& event) {
    return event.EventInstance && event.EventInstance->CurrentRank == 0;
}

Text GetEventLeaderSocialId(const BnEventDto& event) {
    const auto entries = GetLeaderboardEntries(event);
    return !entries.empty() && IsScheduledEvent(event) ? entries.front().SocialId : Text();
}

std::optional<SocialUser> GetEventLeader(const BnEventDto& event) {
    const Text socialId = GetEventLeaderSocialId(event);
    if (socialId.empty())
        return {};
    const User& user = *BingoService::User;
    if (socialId != user.GetFacebookUserId())
        return BingoService::SocialUser->GetSocialUserEventLeaderboard(socialId);

    SocialUser self;
    self.ZeltaUserId = user.GetZeltaUserId();
    self.FacebookUserId = socialId;
    self.FacebookUserName = user.GetFacebookUserName();
    self.Progress = user.GetProgress();
    return self;
}

bool IsEventRankLost(const BnEventDto& event) {
    if (!event.EventInstance || event.EventInstance->CompleteCount <= 0)
        return false;
    const Text leaderId = GetEventLeaderSocialId(event);
    const Text& ownId = BingoService::User->GetFacebookUserId();
    return !leaderId.empty() && !ownId.empty() && leaderId != ownId;
}

std::string GetEventLeaderboardUserName(std::string_view socialId) {
    const auto user = BingoService::SocialUser->GetSocialUserEventLeaderboard(socialId);
    return NameOrGuest(user ? &*user : nullptr);
}

// --- Its texts ---

std::string GetEventText(const BnEventDto& event, const std::string& keyPattern,
                         const std::vector<TextToken>& tokens) {
    return BingoService::Localization->Get(ReplaceAll(keyPattern, {{"{}", event.EventProperties->LocKey}}),
                                           tokens);
}

std::string GetEventName(const BnEventDto& event) {
    return GetEventText(event, "GE_EventName_{}");
}

std::string GetTextWithEventName(const BnEventDto& event, const std::string& key) {
    return GetEventText(event, key, {{"[eventname]", GetEventName(event)}});
}

std::string GetTokenReplacedEventRuleText(const BnEventDto& event, const std::string& keyPattern) {
    const BnEventPropertiesDto& properties = *event.EventProperties;
    const auto collectable = std::ranges::find_if(properties.RewardItems, IsCollectable);
    const BnItemQuantityDto* const bonus =
        properties.RewardItemsBonus.empty() ? nullptr : &properties.RewardItemsBonus.front();
    return GetEventText(event, keyPattern,
                        {{"[count_total_rooms]", properties.TotalRooms},
                         {"[max_level]", properties.MaxLevel},
                         {"[name_collectables_item]",
                          collectable != properties.RewardItems.end() ? GetItemName(*collectable) : ""},
                         {"[count_topdog_reward]", bonus ? bonus->Quantity : 0},
                         {"[type_topdog_reward]", bonus ? GetItemName(*bonus) : ""},
                         {"[interval_topdog_reward]", bonus ? properties.BonusRewardInterval : 0},
                         {"[count_ranked_top]", properties.ThresholdRank},
                         // A placeholder: no text uses this token.
                         {"[name_collectables_powerplay]", "name_collectables_powerplay_TODO"}});
}

std::string GetBadgeImage(const BnEventDto& event) {
    const Text& theme = event.EventProperties->ThemeKey;
    return "event-badge-" + (theme.empty() ? "Default" : std::string(theme));
}

}  // namespace bingo::GameEventHelper
