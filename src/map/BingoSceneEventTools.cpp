#include "map/BingoSceneEventTools.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "platform/drawing/Image.h"

namespace bingo {

std::string BingoSceneEventTools::GetBackgroundAssetNameStory(std::int64_t chapterId) {
    return fmt::format("Bundles/GameStoryChapter{0}/IMG_chapter_background_{0}", chapterId);
}

Routine<PicturePtr> BingoSceneEventTools::DoRoomBackground(std::string assetName) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    for (resources.Load(assetName); resources.IsLoading();)
        co_await NextStep();
    const auto image = resources.Get<ImageAsset>(assetName);
    co_return image ? image->Picture : nullptr;
}

}  // namespace bingo
