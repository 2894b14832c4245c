#pragma once
#include "foundation/containers/XDictionary.h"
#include "foundation/fields/CsvReader.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// A stamp's ink, and the star on it. Its text is both of them with a blank between.
struct DaubColour {
    Colour ColourDaub, ColourStar;
};
bool ParseText(std::string_view text, DaubColour& value);
template <>
struct Describe<DaubColour> : DescribeWithText<DaubColour> {};

// What displays take their colours, sizes and looks from. A designer sets them in Templates/ServiceArt and in
// two tables, which come with the data bundle.
class ServiceArt : public Component {
  public:
    // Of columns B to O; the last one is for balls of another kind. The balls of this game are pictures.
    List<Colour> BallColours{Colour::Rgb(0xD81919), Colour::Rgb(0xBA17DD), Colour::Rgb(0x0260E1),
                             Colour::Rgb(0xFF9600), Colour::Rgb(0x1FBC0F), Colour::Rgb(0xFBE527)};
    Colour ColourOfBall(int ballValue) const { return BallColours.at((ballValue - 1) / 15); }
    List<DaubColour> ColourDaub;  // by the length of the combo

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

    // How a sprite shows what is there, what is not, and what is not known yet: for its Shade.
    Shade ShaderColour = Shade::Colour;
    Shade ShaderGreyscale = Shade::Grey;
    Shade ShaderSilhouette = Shade::Silhouette;

    Vector2 LevelSizeSmall{78, 78}, LevelSizeLarge{128, 96};

    // Numbers of CharacterAvatarMaster::Emotion and CharacterDisplayMaster::Pose.
    std::int32_t EmotionLost = 0, EmotionFound = 0, EmotionRescued = 0;
    std::int32_t PoseInfo = 0, PoseWheel = 0, PoseFound = 0, PoseRescued = 0;

    // Colours by a text: id, RRGGBBAA. Those of a character are called "CC_IL_3000", the context first.
    void UpdateColorById(const std::vector<CsvRow>& rows);
    bool HasColorById(const std::string& id) const { return _colours.ContainsKey(id); }
    Colour GetColorById(const std::string& id) const;  // white when there is none
    Colour GetColorByCharacterId(std::int64_t characterId, const std::string& context, Colour fallback) const;

    // Sprites of items: the number of their definition, the name of the sprite.
    void UpdateSpriteNameByItemDefId(const std::vector<CsvRow>& rows);
    bool HasSpriteNameByItemDefId(std::int64_t id) const { return _sprites.ContainsKey(id); }
    std::string GetSpriteNameByItemDefId(std::int64_t id) const;  // empty when there is none

    static Colour ToGreyscale(Colour colour);  // as bright as it looks, and opaque

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    XDictionary<std::string, Colour> _colours;
    XDictionary<std::int64_t, std::string> _sprites;
};

}  // namespace bingo
