#pragma once
#include <cstdint>
#include <utility>

namespace bingo {

// Characters that stand in for friends on a leaderboard, with the paths of their pictures (ImageAsset).
struct CharacterSocialAvatar {
    static constexpr std::pair<std::int64_t, const char*> CharacterIdToFillTextureId[] = {
        {3000, "Textures/IMG_unknown_user_fill_01"}, {3001, "Textures/IMG_unknown_user_fill_02"},
        {3002, "Textures/IMG_unknown_user_fill_03"}, {3003, "Textures/IMG_unknown_user_fill_04"},
        {3004, "Textures/IMG_unknown_user_fill_05"},
    };
};

}  // namespace bingo
