#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

enum class CharacterState : int;

// A character's whole figure in one pose: all sprites and tweens below its object.
class CharacterDisplay : public Component {
  public:
    void SetStyle(Shade shade, std::optional<Colour> tint = {});  // without a tint, each part keeps its own
    void EnableTweens(bool isEnabled);  // starts or stops the tweens at their ends, the resting pose

  private:
    std::vector<Colour> _colours;  // original tints of the parts
};

// Contains the figures of all characters and shows one: 320 by 340 units, with its feet at the object's
// position. Each place that shows a figure keeps a clone of its own, which no other screen can take away:
//
//     BingoService::Pool->TrySafeSetObjectClone(_figure, "CharacterDisplayMaster", *PanelCharacter);
//     CharacterDisplayTools::SetContext(characterId, state, *_figure);
class CharacterDisplayMaster : public Component {
  public:
    enum class Pose { Default, Happy };

    Ref<SceneObject> PanelCharacters;  // its children: "Character_3001", "Character_3001_Happy"
    Ref<CharacterDisplay> Plain;       // the child for characters without a figure
    Ref<CharacterDisplay> Displayed;
    std::int64_t ItemDefId = 0;

    SceneObject* FindFigure(std::int64_t characterId, Pose pose) const;  // null if there is no such figure
    void SetCharacter(std::int64_t characterId, Pose pose);
    void EnableTweens(bool isEnabled);  // plays the panel's own tweens from their start, a hop for any figure
};

// Rescued characters are shown in colour, others as silhouettes, except on the wheel.
namespace CharacterDisplayTools {

// Shows the character, moving a little once rescued.
void SetContext(std::int64_t characterId, CharacterState state, CharacterDisplayMaster& figure);
// Shows the character standing still.
void SetContextInfo(std::int64_t characterId, CharacterState state, CharacterDisplayMaster& figure);
// Shows the character for the wheel: grey once found, not a silhouette.
void SetContextWheel(std::int64_t characterId, CharacterState state, CharacterDisplayMaster& figure);

}  // namespace CharacterDisplayTools

}  // namespace bingo
