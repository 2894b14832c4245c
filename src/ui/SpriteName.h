#pragma once
#include <string_view>

namespace bingo {

// The moods of the guide.
struct CharacterEmotion {
    static constexpr auto Neutral = "neutral", Happy = "happy", Ecstatic = "ecstatic", Sad = "sad",
                          Anxious = "anxious";
};

// Sprite names of blockers and moods; empty if unknown. Those of items are in ServiceArt.h, those of bonuses
// in RoomBonus.h.
struct SpriteName {
    static constexpr auto MissingSprite = "missing_texture";  // unused

    static std::string_view BlockerIdToSprite(int blockerId);
    static bool BlockerIdToIsDaubable(int blockerId);
    static std::string_view CharacterEmotionToSprite(std::string_view emotion);
};

}  // namespace bingo
