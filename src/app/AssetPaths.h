#pragma once

namespace bingo {

// Every asset that the code asks for by its path. What lies under "Bundles" travels in the bundle that is
// named after its folder; what lies under "Builtin" there is in the game as well.
struct AssetPaths {
    static constexpr auto AudioController = "Templates/Audio/AudioController";  // the list of sounds
    static constexpr auto Config = "Data/Config";
    static constexpr auto Localization = "Bundles/Builtin/Loc/localization.csv";
};

}  // namespace bingo
