#include "map/BingoSceneEventTools.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "foundation/Reply.h"
#include "platform/drawing/Image.h"
#include "platform/scene/Scene.h"

namespace bingo {

std::string BingoSceneEventTools::GetBackgroundAssetNameStory(std::int64_t chapterId) {
    return fmt::format("Bundles/GameStoryChapter{0}/IMG_chapter_background_{0}", chapterId);
}

Routine<PicturePtr> BingoSceneEventTools::DoRoomBackground(std::string assetName) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    const Reply<bool> isLoaded;
    resources.Load(assetName, isLoaded);

    constexpr double TimeoutSeconds = 4;  // the screen is dark meanwhile
    co_await isLoaded.WaitAtMost(BingoService::Application->Time, TimeoutSeconds);
    const auto image = resources.Get<ImageAsset>(assetName);
    resources.Unload(assetName);  // a large picture: its last user frees it
    co_return image ? image->Picture : nullptr;
}

}  // namespace bingo
