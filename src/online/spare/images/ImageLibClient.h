#pragma once
#include <deque>
#include <set>

#include "online/spare/Lifeline.h"
#include "online/spare/images/ImageCache.h"

namespace bingo {

class RequestFactory;

// Fetches images by name: first their addresses from the services, then the images themselves. Caches them on
// disk, and shows a placeholder until an image is available.
//
//     const ImageEntryPtr logo = images.GetImage("logo", 64, 64, placeholder, 3600, false);
//     logo->atlasBuilder->SetUITextureById("logo", texture);
class ImageLibClient {
  public:
    static constexpr int MaxDownloadAttempts = 3;  // for bytes that can't be decoded
    static constexpr int BadResultExpiryTimeSeconds = 10;
    static constexpr std::size_t NamesPerRequest = 50;

    ImageLibClient(RequestFactory& factory, IAtlasBuilderFactory& atlasFactory, const Clock& clock)
        : _factory(factory), _atlasFactory(atlasFactory), _clock(clock), _cache(clock) {}
    void Init(const std::filesystem::path& dataPath) { _cache.Open(dataPath / "images"); }

    // Sends the next request if none is pending. Call it each frame. Returns false when idle.
    bool Tick();

    // Return an entry whose atlas has the image or the placeholder. A size of 0 by 0 means the picture's own.
    // Throw if the name or size is invalid, or the placeholder isn't a picture.
    ImageEntryPtr GetImage(const std::string& name, int w, int h, std::string_view placeholderBytes,
                           std::int64_t cacheExpiryTimeSeconds, bool isHighPriority);
    ImageEntryPtr GetImage(const std::string& name, int w, int h, const IAtlasSprite& placeholder,
                           std::int64_t cacheExpiryTimeSeconds, bool isHighPriority);
    ImageEntryPtr GetImageFromURL(const std::string& name, const std::string& url, int w, int h,
                                  const IAtlasSprite& placeholder, std::int64_t cacheExpiryTimeSeconds,
                                  bool isHighPriority);
    // Queues the download if it is due, and returns the state of the image.
    ImageDownloadState DownloadImage(const std::string& name, std::int64_t cacheExpiryTimeSeconds,
                                     bool isHighPriority = true);

    ImageEntryPtr GetImageState(const std::string& name) { return _cache.Find(name); }  // counts as an access
    bool IsDownloading(const std::string& name) const;
    bool IsDownloading() const { return !IsIdle(); }
    bool IsIdle() const { return !_isJobRunning && _namesToResolveQueue.empty() && _downloadQueue.empty(); }
    void ClearCache() { _cache.Clear(); }  // keeps atlases, addresses and queues

    // The first two throw if there is no such atlas.
    std::shared_ptr<IAtlasBuilder> GetAtlasBySize(int width, int height) const;
    std::shared_ptr<IAtlasBuilder> GetAtlasByImageName(const std::string& name) const;
    std::shared_ptr<IAtlasBuilder> GetOrCreateAtlasBySize(int width, int height);

    ServiceRequest<GetImageURLsResponse> GetImageURLs(const List<Text>& names);
    ServiceRequest<std::string> GetRawImage(const Text& url, const Text& lastModifiedOn);

  private:
    using Dimension = std::pair<int, int>;

    // The last result for a name in this run.
    struct Resolution {
        Date Time = UnixEpoch;
        std::optional<std::string> Url;  // absent: not resolved yet; empty: no usable address
        bool HasDownloadFailed = false;
    };
    // A queued download.
    struct ImageDownload {
        ImageDto Image;
        int Attempts = 0;
    };

    std::optional<ImageDownloadState> RecentResult(const std::string& name,
                                                   const ImageCacheEntry& entry) const;
    bool IsQueuedForDownload(const std::string& name) const;
    bool LoadFromFile(const std::string& name, int w, int h, ImageCacheEntry& entry);
    std::shared_ptr<IAtlasBuilder> AddToAtlas(const std::string& name, int w, int h,
                                              const IAtlasSprite& sprite);

    void RequestUrls();
    void OnUrlsReceived(const GetImageURLsResponse& response);
    void Resolve(const std::string& name, const ImageDto* image);
    void EndResolving(ImageDownloadState remainingState);
    void NoteResolved(const std::string& name, std::optional<ImageDownloadState> state);

    void RequestNextQueuedImage();
    void OnRawImageReceived(const std::string& bytes, const RequestInfo& info);
    void EndWithoutImage(bool isNotModified);

    RequestFactory& _factory;
    IAtlasBuilderFactory& _atlasFactory;
    const Clock& _clock;
    ImageCache _cache;

    bool _isJobRunning = false;
    std::deque<std::string> _namesToResolveQueue;
    std::set<std::string> _namesBeingResolved;
    std::map<std::string, Resolution> _resolutions;
    std::deque<ImageDownload> _downloadQueue;  // the first one stays until its download ends

    std::map<Dimension, std::shared_ptr<IAtlasBuilder>> _atlasByDimension;
    std::map<std::string, std::shared_ptr<IAtlasBuilder>> _atlasByName;
    Lifeline _life;
};

}  // namespace bingo
