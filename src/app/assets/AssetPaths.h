#pragma once

namespace bingo {

// Every asset that the code asks for by its path. What lies under "Bundles" travels in the bundle that is
// named after its folder; what lies under "Builtin" there is in the game as well.
struct AssetPaths {
    // The names of the news' pictures.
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
    static constexpr auto Scenes = "Templates/Scenes/";              // before the name of one
    static constexpr auto ServiceArt = "Templates/ServiceArt";
    static constexpr auto SpriteNameByItemDefId = "Bundles/Builtin/Data/SpriteNameByItemDefId.csv";
};

}  // namespace bingo
