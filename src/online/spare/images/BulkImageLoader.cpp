#include "online/spare/images/BulkImageLoader.h"

#include <algorithm>

namespace bingo {
namespace {

// An older image from the disk is fetched again, whatever cacheExpiryMinutes says.
constexpr int FallbackExpirySeconds = 240;
constexpr bool IsHighPriority = false;  // keeps the order of the list

}  // namespace

Routine<> BulkImageLoader::LoadImagesAsync(ImageLibClient& imageLibClient, std::vector<ImageToLoad> images,
                                           int cacheExpiryMinutes, ImagesLoadedDelegate loadedCallback) {
    for (const ImageToLoad& image : images)
        imageLibClient.DownloadImage(image.name, std::int64_t(cacheExpiryMinutes) * 60, IsHighPriority);

    const auto isDownloading = [&](const ImageToLoad& image) {
        return imageLibClient.IsDownloading(image.name);
    };
    while (std::ranges::any_of(images, isDownloading))
        co_await NextStep();

    std::vector<ImageEntryPtr> entries;
    for (const ImageToLoad& image : images) {
        ImageEntryPtr entry = imageLibClient.GetImageState(image.name);
        if (!entry || !entry->atlasBuilder)
            entry = imageLibClient.GetImage(image.name, image.w, image.h, image.placeholderBytes,
                                            FallbackExpirySeconds, IsHighPriority);
        entries.push_back(entry);
    }
    if (loadedCallback)
        loadedCallback(entries);
}

}  // namespace bingo
