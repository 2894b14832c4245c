#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

enum class CharacterState : int;

// A character's whole figure in one pose: all sprites and tweens below its object.
class CharacterDisplay : public Component {
  public:
    void SetStyle(Shade shade, std::optional<Colour> tint = {});  // without a tint each part has its own
    void EnableTweens(bool isEnabled);                            // from their ends, where it is at rest

  private:
    std::vector<Colour> _colours;  // of its parts, as the template gave them
};

// Holds the figures of all characters, and shows one of them: 320 by 340 units, with its feet on the object's
// place. Each place that shows a figure keeps its own, which no other window can take away:
//
//     BingoService::Pool->TrySafeSetObjectClone(_figure, "CharacterDisplayMaster", *PanelCharacter);
//     CharacterDisplayTools::SetContext(characterId, state, *_figure);
class CharacterDisplayMaster : public Component {
  public:
    enum class Pose { Default, Happy };

    Ref<SceneObject> PanelCharacters;  // its children: "Character_3001", "Character_3001_Happy"
    Ref<CharacterDisplay> Plain;       // the one among them for a character who has none
    Ref<CharacterDisplay> Displayed;
    std::int64_t ItemDefId = 0;

    SceneObject* FindFigure(std::int64_t characterId, Pose pose) const;  // in just that pose, or none
    void SetCharacter(std::int64_t characterId, Pose pose);
    void EnableTweens(bool isEnabled);  // its own, from their beginnings: a hop, whoever is shown
};

// Rescued characters are seen in colour, all others as silhouettes.
namespace CharacterDisplayTools {

// Once rescued he moves a little.
void SetContext(std::int64_t characterId, CharacterState state, CharacterDisplayMaster& figure);
// He stands still.
void SetContextInfo(std::int64_t characterId, CharacterState state, CharacterDisplayMaster& figure);
// He is grey once he is found.
void SetContextWheel(std::int64_t characterId, CharacterState state, CharacterDisplayMaster& figure);

}  // namespace CharacterDisplayTools

}  // namespace bingo
