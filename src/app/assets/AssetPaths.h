#pragma once

namespace bingo {

// Paths of assets that the code loads. Assets in "Bundles" are in the bundle named after their folder; those
// in "Bundles/Builtin" are built into the game as well.
struct AssetPaths {
    // The list of news pictures.
    static constexpr auto AtlasNewsfeed = "Bundles/AtlasNewsfeed/AtlasNewsfeed";
    static constexpr auto AudioController = "Templates/Audio/AudioController";  // the list of sounds
    static constexpr auto BnAssetConfig = "Bundles/Builtin/Data/BnAssetConfigDto.csv";
    static constexpr auto BnGameplayLayout = "Bundles/Builtin/Data/BnGameplayLayoutDto.csv";
    static constexpr auto BnSceneObjectPool = "Bundles/Builtin/Data/BnSceneObjectPoolDto.csv";
    static constexpr auto BnStory = "Bundles/Builtin/Data/BnStoryDto.csv";
    static constexpr auto ColorById = "Bundles/Builtin/Data/ColorById.csv";
    static constexpr auto Config = "Data/Config";
    static constexpr auto Localization = "Bundles/Builtin/Loc/localization.csv";
    static constexpr auto MapCloudCover = "Bundles/Map/CloudCover";
    static constexpr auto MapRoomGroup = "Bundles/Map/RoomGroup_1";  // all chapters of the story
    static constexpr auto Scenes = "Templates/Scenes/";              // followed by the name of a scene
    static constexpr auto ServiceArt = "Templates/ServiceArt";
    static constexpr auto SpriteNameByItemDefId = "Bundles/Builtin/Data/SpriteNameByItemDefId.csv";
};

}  // namespace bingo
