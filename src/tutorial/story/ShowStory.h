#pragma once
#include "foundation/Routine.h"

namespace bingo::BingoFlowTools {

// A preference: the last room whose story was told on this device. Those of earlier rooms come no more.
constexpr const char* StorySeenKey = "bingo.story";

// Tells the story of a room, if it has one for that BnStoryTrigger and the player has not seen it. One that
// can't be loaded counts as seen. He has to tap through it, so keep no InteractionBlock meanwhile.
Routine<> ShowStory(std::int64_t roomId, std::int32_t trigger);

}  // namespace bingo::BingoFlowTools
