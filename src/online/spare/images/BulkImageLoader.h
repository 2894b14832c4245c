#pragma once
#include "foundation/Routine.h"
#include "online/spare/images/ImageLibClient.h"

namespace bingo {

// Loads a list of images in one go.
struct BulkImageLoader {
    // An image to load.
    struct ImageToLoad {
        std::string name;
        int w = 0, h = 0;  // of a placeholder or an image from disk; 0 by 0: its own size
        std::string placeholderBytes;
    };
    using ImagesLoadedDelegate = std::function<void(const std::vector<ImageEntryPtr>& entries)>;

    // Waits until none of the images is downloading, then calls back with an entry for each, in order: the
    // image or its placeholder. The owner of the client has to Tick it meanwhile.
    static Routine<> LoadImagesAsync(ImageLibClient& imageLibClient, std::vector<ImageToLoad> images,
                                     int cacheExpiryMinutes, ImagesLoadedDelegate loadedCallback);
};

}  // namespace bingo
