#pragma once
#include "foundation/Routine.h"
#include "online/spare/images/ImageLibClient.h"

namespace bingo {

// Loads a list of images in one go.
struct BulkImageLoader {
    // One of the list.
    struct ImageToLoad {
        std::string name;
        int w = 0, h = 0;  // 0 by 0: its own size
        std::string placeholderBytes;
    };
    using ImagesLoadedDelegate = std::function<void(const std::vector<ImageEntryPtr>& entries)>;

    // Waits for as long as any of them travels, and doesn't tick the client: its owner has to. Then it calls
    // back with an entry for each, in their order: the image, or its placeholder.
    static Routine<> LoadImagesAsync(ImageLibClient& imageLibClient, std::vector<ImageToLoad> images,
                                     int cacheExpiryMinutes, ImagesLoadedDelegate loadedCallback);
};

}  // namespace bingo
