#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

// One match, passed on by the flows from the player's choice to its end.
struct MatchConfig {
    bool HasPlayed = false;  // false for a new player's first matches, which have no map between them
    BnMatchType MatchType = BnMatchType::MatchStandard;
    std::int64_t RoomId = 0;
    std::int64_t EventId = 0;
    std::int32_t CardNumber = 0;
    List<std::int64_t> CharacterTeam;
    // Rooms won when this one was offered as the next, to notice if it is won on another device meanwhile.
    // Absent if the player replays it.
    std::optional<std::int64_t> Progress;

    // The services' response
    bool StartSuccess = false;
    std::shared_ptr<BnMatchMetaDto> MatchMeta;
    std::shared_ptr<BnMatchTuningDto> MatchTuning;
};

}  // namespace bingo
