#pragma once
#include "platform/widgets/Widgets.h"
#include "ui/SpriteName.h"

namespace bingo {

// The face of the guide. Give her sprite only a height or a width, so that each face keeps its proportions:
//
//     <Sprite Name="Pippet" Image="IMG_PippetNeutral" Size="0,190" With="PippetsFeelings"/>
class PippetsFeelings : public Component {
  public:
    Ref<Sprite> ImagePippet;  // by default the sprite of its object

    void Neutral() { Feeling(CharacterEmotion::Neutral); }
    void Happy() { Feeling(CharacterEmotion::Happy); }
    void Ecstatic() { Feeling(CharacterEmotion::Ecstatic); }
    void Sad() { Feeling(CharacterEmotion::Sad); }
    void Anxious() { Feeling(CharacterEmotion::Anxious); }
    void Feeling(std::string_view emotion);  // a CharacterEmotion; others are logged and change nothing

    void FeelAboutResult(bool isWon, std::int64_t stars);
};

}  // namespace bingo
