#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

enum class CharacterState : int;

// The sprites of a face. An avatar copies another face sprite by sprite, in the order of this list.
class CharacterAvatarParts : public Component {
  public:
    List<Ref<Sprite>> ImageParts;
};

// Contains a face of each character for each emotion, named like "Panel_Character_3001_Happy".
class CharacterAvatarMaster : public Component {
  public:
    enum class Emotion { Happy, Sad };

    Ref<CharacterAvatarParts> Plain;  // for characters without a face

    const CharacterAvatarParts* GetCharacterAvatarParts(std::int64_t characterId, Emotion emotion) const;
};

// A character's portrait in its frame, 200 units wide: Parts/CharacterAvatar, or the pool "CharacterAvatar".
// Fill it with CharacterAvatarTools.
class CharacterAvatar : public Component {
  public:
    enum class Facing { Left, Right };

    Ref<Sprite> ImageSelected, ImageLocked, ImageBackground, ImageOverlay;
    Ref<CharacterAvatarParts> Parts;
    List<std::string> Overlays;  // sprite names by CharacterState
    std::int64_t ItemDefId = 0;  // of the character

    // Sets what a tap does. Without it, touches pass through to what lies behind.
    void SetOnSelected(std::function<void()> onSelected);

    void SetFace(std::int64_t characterId, CharacterAvatarMaster::Emotion emotion, int depthOffset = 0);
    void SetPartsLike(const CharacterAvatarParts& model, int depthOffset);
    void SetPartsStyle(Shade shade, Colour tint);
    void SetFacing(Facing facing);
    void ShowCharacter(bool isShown) { Parts->Object().SetActive(isShown); }
    void SetSelected(bool isSelected) { ImageSelected->Object().SetActive(isSelected); }
    void SetLocked(bool isLocked) { ImageLocked->Object().SetActive(isLocked); }
    void SetBackgroundColour(Colour colour) { ImageBackground->Tint = colour; }
    void SetOverlay(const std::string& sprite) { ImageOverlay->Image = sprite; }

    void OnClick() override;

  private:
    std::function<void()> _onSelected;
};

namespace CharacterAvatarTools {

// Styles an avatar for lists and panels: a silhouette while lost, grey once found, in colour once rescued.
void SetContextInfo(std::int64_t characterId, CharacterState state, CharacterAvatar& avatar,
                    CharacterAvatar::Facing facing, int depthOffset = 0);

// Styles an avatar for the choice of a team: only rescued characters are visible.
void SetContextTeamSelection(std::int64_t characterId, CharacterState state, CharacterAvatar& avatar,
                             CharacterAvatar::Facing facing);

}  // namespace CharacterAvatarTools

}  // namespace bingo
