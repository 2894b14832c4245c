#pragma once
#include "foundation/containers/XDictionary.h"
#include "foundation/fields/CsvReader.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// The colours of a daub and of the star on it. As text, they are separated by a space.
struct DaubColour {
    Colour ColourDaub, ColourStar;
};
bool ParseText(std::string_view text, DaubColour& value);
template <>
struct Describe<DaubColour> : DescribeWithText<DaubColour> {};

// Colours, sizes and looks of displays. Designers set them in Templates/ServiceArt and in two tables of the
// data bundle.
class ServiceArt : public Component {
  public:
    // One for each column, B to O, and a spare one. Unused: the balls of this game are pictures.
    List<Colour> BallColours{Colour::Rgb(0xD81919), Colour::Rgb(0xBA17DD), Colour::Rgb(0x0260E1),
                             Colour::Rgb(0xFF9600), Colour::Rgb(0x1FBC0F), Colour::Rgb(0xFBE527)};
    Colour ColourOfBall(int ballValue) const { return BallColours.at((ballValue - 1) / 15); }
    List<DaubColour> ColourDaub;  // by length of the combo

    std::string SpriteOverlayStandard = "IMG_team_overlay";
    std::string SpriteOverlayPowerPlay = "IMG_team_pp_overlay";

    Colour ColourGameplayBackground, ColourGameplayBackgroundFaded = Colour::Rgb(0x969696);
    Colour ColourSquareLabelStandard, ColourSquareLabelBonus;
    Colour ColourCollectionIconNone, ColourCollectionIconSome, ColourCollectionIconMapNone;
    Colour ColourCharacterIconLost, ColourCharacterIconFound, ColourCharacterIconRescued;
    Colour ColourCharacterBackgroundLost, ColourCharacterBackgroundFound, ColourCharacterBackgroundRescued;
    Colour ColourCharacterTeamLocked, ColourCharacterTeamUnlocked;
    Colour ColourMapHudIconLocked;
    List<Colour> Secondary;  // the light tones of the game's colours

    // Shades of sprites: for what the player has, for what isn't available, and for what is still missing.
    Shade ShaderColour = Shade::Colour;
    Shade ShaderGreyscale = Shade::Grey;
    Shade ShaderSilhouette = Shade::Silhouette;

    Vector2 LevelSizeSmall{78, 78}, LevelSizeLarge{128, 96};

    // Values of CharacterAvatarMaster::Emotion and CharacterDisplayMaster::Pose.
    std::int32_t EmotionLost = 0, EmotionFound = 0, EmotionRescued = 0;
    std::int32_t PoseInfo = 0, PoseWheel = 0, PoseFound = 0, PoseRescued = 0;

    // Colours by id, from rows of id and RRGGBBAA. Those of a character have ids such as "CC_IR_3000".
    void UpdateColorById(const std::vector<CsvRow>& rows);
    bool HasColorById(const std::string& id) const { return _colours.ContainsKey(id); }
    Colour GetColorById(const std::string& id) const;  // white if missing
    Colour GetColorByCharacterId(std::int64_t characterId, const std::string& context, Colour fallback) const;

    // Sprites of items, from rows of item definition id and sprite name.
    void UpdateSpriteNameByItemDefId(const std::vector<CsvRow>& rows);
    bool HasSpriteNameByItemDefId(std::int64_t id) const { return _sprites.ContainsKey(id); }
    std::string GetSpriteNameByItemDefId(std::int64_t id) const;  // empty if missing

    static Colour ToGreyscale(Colour colour);  // with the same perceived brightness, opaque

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    XDictionary<std::string, Colour> _colours;
    XDictionary<std::int64_t, std::string> _sprites;
};

}  // namespace bingo
