#pragma once
#include "foundation/Routine.h"

namespace bingo::BingoFlowTools {

// A preference: the last room whose story this device has shown. Stories of earlier rooms are skipped.
constexpr const char* StorySeenKey = "bingo.story";

// Shows the story of a room, if it has one for the given BnStoryTrigger that wasn't shown yet. A story that
// can't be loaded counts as shown. The player has to tap through it, so hold no InteractionBlock meanwhile.
Routine<> ShowStory(std::int64_t roomId, std::int32_t trigger);

}  // namespace bingo::BingoFlowTools
