#include "gameevent/EventSceneTools.h"

#include <fmt/format.h>

namespace bingo {

std::string BingoSceneEventTools::GetChapterAssetName(std::string_view themeKey) {
    return fmt::format("Bundles/GameEvent{0}/Map_Event_{0}", themeKey.empty() ? DefaultThemeKey : themeKey);
}

std::string BingoSceneEventTools::GetBackgroundAssetNameEvent(std::string_view themeKey) {
    return fmt::format("Bundles/GameEvent{0}/IMG_Event_{0}", themeKey.empty() ? DefaultThemeKey : themeKey);
}

}  // namespace bingo
