#include "ui/PippetsFeelings.h"

namespace bingo {

FIELDS(PippetsFeelings, CALL(Neutral), CALL(Happy), CALL(Ecstatic), CALL(Sad), CALL(Anxious), ImagePippet)

void PippetsFeelings::Feeling(std::string_view emotion) {
    const std::string_view face = SpriteName::CharacterEmotionToSprite(emotion);
    if (face.empty())
        return LogWarning("The guide has no face for \"" + std::string(emotion) + "\"");
    if (!ImagePippet)
        ImagePippet = Object().Find<Sprite>();
    ImagePippet->Image = face;
}

void PippetsFeelings::FeelAboutResult(bool isWon, std::int64_t stars) {
    if (!isWon)
        Sad();
    else if (stars == 1)
        Neutral();
    else if (stars == 2)
        Happy();
    else if (stars == 3)
        Ecstatic();
}

}  // namespace bingo
