#include "ui/SpriteName.h"

#include <algorithm>

namespace bingo {
namespace {

// An obstacle on a square. If IsDaubable, it can be daubed, which counts as a hit.
struct Blocker {
    int Id;
    std::string_view Sprite;
    bool IsDaubable;
};
constexpr Blocker Blockers[] = {
    {1, "IMG_blocker_sand", false},      {2, "IMG_blocker_mud", false},
    {3, "IMG_blocker_grass", false},     {4, "IMG_blocker_snow", false},
    {11, "IMG_tennisBall_green", true},  {12, "IMG_tennisBall_yellow", true},
    {13, "IMG_tennisBall_orange", true}, {21, "IMG_blockerDisc01", true},
    {22, "IMG_blockerDisc02", true},     {23, "IMG_blockerDisc03", true},
};

const Blocker& FindBlocker(int id) {
    static constexpr Blocker Unknown{};
    const auto* const found = std::ranges::find(Blockers, id, &Blocker::Id);
    return found != std::end(Blockers) ? *found : Unknown;
}

}  // namespace

std::string_view SpriteName::BlockerIdToSprite(int blockerId) {
    return FindBlocker(blockerId).Sprite;
}

bool SpriteName::BlockerIdToIsDaubable(int blockerId) {
    return FindBlocker(blockerId).IsDaubable;
}

std::string_view SpriteName::CharacterEmotionToSprite(std::string_view emotion) {
    struct Face {
        std::string_view Emotion, Sprite;
    };
    static constexpr Face Faces[] = {
        {CharacterEmotion::Neutral, "IMG_PippetNeutral"},   {CharacterEmotion::Happy, "IMG_PippetHappy"},
        {CharacterEmotion::Ecstatic, "IMG_PippetEcstatic"}, {CharacterEmotion::Sad, "IMG_PippetSad"},
        {CharacterEmotion::Anxious, "IMG_PippetAnxious"},
    };
    const auto* const found = std::ranges::find(Faces, emotion, &Face::Emotion);
    return found != std::end(Faces) ? found->Sprite : "";
}

}  // namespace bingo
