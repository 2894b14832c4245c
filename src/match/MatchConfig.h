#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

// One match, from the player's choice to its end. The flows hand it on.
struct MatchConfig {
    bool HasPlayed = false;  // else it is one of a new player's first, after which the next room is offered
    BnMatchType MatchType = BnMatchType::MatchStandard;
    std::int64_t RoomId = 0;
    std::int64_t EventId = 0;
    std::int32_t CardNumber = 0;
    List<std::int64_t> CharacterTeam;
    // How many rooms he had won when this was offered as the next one; none when he plays it again.
    std::optional<std::int64_t> Progress;

    // What the service answers
    bool StartSuccess = false;
    std::shared_ptr<BnMatchMetaDto> MatchMeta;
    std::shared_ptr<BnMatchTuningDto> MatchTuning;
};

}  // namespace bingo
