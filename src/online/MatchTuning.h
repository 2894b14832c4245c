#pragma once
#include <filesystem>

#include "online/records/BnMatch.h"
#include "platform/system/Resources.h"

namespace bingo {

struct BnStaticDataDto;

// How matches play, as content/tuning has it. Each file goes over the one before: match.json holds for all,
// room-3.json for one room, and room-3-cards-2.json for two cards in it. None when there is no such match;
// throws when a file has a mistake.
inline std::filesystem::path MatchTuningFolder() {
    return ContentFolder() + "tuning";
}
std::optional<BnMatchTuningDto> ReadRoomTuning(const std::filesystem::path& folder, std::int64_t roomId);
std::optional<BnMatchTuningDto> ReadMatchTuning(const std::filesystem::path& folder, std::int64_t roomId,
                                                int cardNumber);

// The stored static data leaves them open, so that they stand in one place.
void FillStarThresholds(BnStaticDataDto& data);

}  // namespace bingo
