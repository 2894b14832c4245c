#pragma once
#include "app/ISocialUser.h"
#include "foundation/text/StringTools.h"
#include "online/records/BnEvent.h"

namespace bingo {
class CharacterTeam;
}

// The rules of timed events, shared by the service, screens and flows. No function changes the event, which
// must have its EventProperties.
namespace bingo::GameEventHelper {

// Its time
std::optional<Date> GetEventExpiry(const BnEventDto& event);  // the player's own deadline takes precedence
std::optional<TimeSpan> GetEventTimeLeft(const BnEventDto& event);
bool HasTimeRunOut(const BnEventDto& event);
bool IsEventExpired(const BnEventDto& event);  // time has run out, or MaxLevel is reached
bool CanEnterEvent(const BnEventDto& event);

// Its kind
bool IsScheduledEvent(const BnEventDto& event);
bool IsTopDogEvent(const BnEventDto& event);  // only the lead counts
bool IsRankedEvent(const BnEventDto& event);
bool IsUserSegmentEvent(const BnEventDto& event, std::string_view userSegmentId);

// What it costs and pays
std::int64_t GetEntryCost(const BnEventDto& event);                      // in diamonds; 0 while it is free
const List<BnItemQuantityDto>& GetRewardItems(const BnEventDto& event);  // for ranks, or for finishing
bool HasProcessedEventRewards(const BnEventDto& event);

// The player's progress. Rooms count from 0.
int CurrentRoomIndex(const BnEventDto& event);
bool IsEventEntered(const BnEventDto& event);
bool IsEventComplete(const BnEventDto& event);
bool IsEventLastRoom(const BnEventDto& event);
int GetEventStarsForRoom(const BnEventDto& event, int roomIndex);
const BnEventRoomDto* GetEventCurrentRoomInfo(const BnEventDto& event);
// Returns the event's team, set up again, if the room prescribes one, otherwise the player's general team.
CharacterTeam& GetEventCharacterTeamForRoom(const BnEventDto& event, int roomIndex);

// Other players. The leader is absent unless the event is scheduled.
std::span<const BnEventLeaderboardEntryDto> GetLeaderboardEntries(const BnEventDto& event);
bool IsEventLeader(const BnEventDto& event);
Text GetEventLeaderSocialId(const BnEventDto& event);
std::optional<SocialUser> GetEventLeader(const BnEventDto& event);
// Whether this player is linked and has finished the event, but somebody else leads.
bool IsEventRankLost(const BnEventDto& event);
std::string GetEventLeaderboardUserName(std::string_view socialId);

// Its texts. In a key, {} stands for the event's LocKey.
std::string GetEventText(const BnEventDto& event, const std::string& keyPattern,
                         const std::vector<TextToken>& tokens = {});
std::string GetEventName(const BnEventDto& event);
std::string GetTextWithEventName(const BnEventDto& event, const std::string& key);
std::string GetTokenReplacedEventRuleText(const BnEventDto& event, const std::string& keyPattern);

std::string GetBadgeImage(const BnEventDto& event);  // the sprite of its theme

}  // namespace bingo::GameEventHelper
