#include "online/spare/images/ImageLibClient.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/Guard.h"
#include "foundation/text/StringTools.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

using enum ImageDownloadState;

constexpr int NotModified = 304;

void CheckImage(const std::string& name, const IAtlasSprite& placeholder) {
    if (name.empty() || !placeholder.Native())
        throw std::invalid_argument("Stop IT!");
}

void CheckSize(std::string_view operation, int w, int h) {
    if ((w == 0) != (h == 0))
        throw std::invalid_argument(fmt::format(
            "{}: Cant half specify the dimensions, either pass both w/h as valid or both as 0", operation));
}

bool IsYoungerThan(std::int64_t seconds, Date date, const Clock& clock) {
    return std::chrono::floor<std::chrono::seconds>(clock.UtcNow() - date).count() < seconds;
}

}  // namespace

bool ImageLibClient::Tick() {
    if (_isJobRunning)
        return true;
    if (IsIdle())
        return false;

    _isJobRunning = true;
    if (!_namesToResolveQueue.empty())
        RequestUrls();
    else
        RequestNextQueuedImage();
    return true;
}

// --- What callers ask for ---

ImageEntryPtr ImageLibClient::GetImage(const std::string& name, int w, int h,
                                       std::string_view placeholderBytes, std::int64_t cacheExpiryTimeSeconds,
                                       bool isHighPriority) {
    return GetImage(name, w, h, *_atlasFactory.CreateSprite(placeholderBytes), cacheExpiryTimeSeconds,
                    isHighPriority);
}

ImageEntryPtr ImageLibClient::GetImage(const std::string& name, int w, int h, const IAtlasSprite& placeholder,
                                       std::int64_t cacheExpiryTimeSeconds, bool isHighPriority) {
    CheckImage(name, placeholder);
    CheckSize("GetImage", w, h);

    ImageDownloadState state = DownloadImage(name, cacheExpiryTimeSeconds, isHighPriority);
    ImageEntryPtr entry = GetImageState(name);
    if (entry) {
        entry->state = state;
        const bool isLoaded = entry->atlasBuilder && entry->atlasBuilder->HasSprite(name);
        if ((state == CHECKED_UP_TO_DATE && isLoaded) || LoadFromFile(name, w, h, *entry))
            return entry;
    }
    if (entry && !entry->IsPlaceholder()) {  // its file is missing or broken
        _cache.Remove(name);
        entry = nullptr;
        if (state == CHECKED_UP_TO_DATE)
            state = DownloadImage(name, cacheExpiryTimeSeconds, isHighPriority);
    }

    const auto atlas = AddToAtlas(name, w, h, placeholder);
    if (!entry)
        entry = _cache.Add({name, "", atlas->Width(), atlas->Height(), "", ""});
    entry->imageSource = ImageSource::PLACEHOLDER;
    entry->state = state;
    entry->atlasBuilder = atlas;
    return entry;
}

ImageEntryPtr ImageLibClient::GetImageFromURL(const std::string& name, const std::string& url, int w, int h,
                                              const IAtlasSprite& placeholder,
                                              std::int64_t cacheExpiryTimeSeconds, bool isHighPriority) {
    CheckSize("DownloadImageFromURL", w, h);
    CheckImage(name, placeholder);

    Resolution& resolution = _resolutions[name];
    resolution.Url = url;
    resolution.Time = UnixEpoch;
    if (const ImageEntryPtr known = GetImageState(name)) {
        resolution.Time = known->resolvedOn;
        if (!resolution.HasDownloadFailed)
            known->state = CHECKED_UP_TO_DATE;
    }

    const ImageEntryPtr entry = GetImage(name, w, h, placeholder, cacheExpiryTimeSeconds, isHighPriority);
    // The services may just have had no address for the name, but the given one hasn't been tried yet.
    const bool isUntried = entry->state == CHECKED_URL_FAILED && !resolution.HasDownloadFailed;
    if (entry->state == RESOLVING_NAME || isUntried) {
        const ImageDto image{name, "", w, h, url, ""};
        Resolve(name, &image);
    }
    return entry;
}

ImageDownloadState ImageLibClient::DownloadImage(const std::string& name, std::int64_t cacheExpiryTimeSeconds,
                                                 bool isHighPriority) {
    const ImageEntryPtr entry = GetImageState(name);
    if (entry) {
        const bool isCurrent = entry->state == CHECKED_UP_TO_DATE && !entry->IsPlaceholder();
        if (isCurrent && IsYoungerThan(cacheExpiryTimeSeconds, entry->downloadedOn, _clock))
            return CHECKED_UP_TO_DATE;
        if (const auto result = RecentResult(name, *entry))
            return *result;
    }
    if (std::ranges::count(_namesToResolveQueue, name) > 0)
        return RESOLVING_NAME;

    _namesToResolveQueue.insert(isHighPriority ? _namesToResolveQueue.begin() : _namesToResolveQueue.end(),
                                name);
    if (entry)
        entry->state = RESOLVING_NAME;
    return RESOLVING_NAME;
}

// Returns the last result, or nothing if a new request is allowed.
std::optional<ImageDownloadState> ImageLibClient::RecentResult(const std::string& name,
                                                               const ImageCacheEntry& entry) const {
    const auto found = _resolutions.find(name);
    if (found == _resolutions.end() || !entry.resolvedThisSession)
        return std::nullopt;
    const Resolution& last = found->second;
    if (!IsYoungerThan(BadResultExpiryTimeSeconds, last.Time, _clock))
        return std::nullopt;

    if (!last.Url)
        return CHECKED_RESOLVE_FAILED;
    if (last.Url->empty())
        return CHECKED_NAME_NOT_FOUND;
    if (IsQueuedForDownload(name))
        return entry.state == DOWNLOADING ? DOWNLOADING : QUEUED_DOWNLOAD;
    return last.HasDownloadFailed || entry.IsPlaceholder() ? CHECKED_URL_FAILED : CHECKED_UP_TO_DATE;
}

bool ImageLibClient::IsDownloading(const std::string& name) const {
    return std::ranges::count(_namesToResolveQueue, name) > 0 || _namesBeingResolved.contains(name) ||
           IsQueuedForDownload(name);
}

bool ImageLibClient::IsQueuedForDownload(const std::string& name) const {
    return std::ranges::any_of(_downloadQueue,
                               [&](const auto& download) { return download.Image.name == name; });
}

// --- Atlases ---

bool ImageLibClient::LoadFromFile(const std::string& name, int w, int h, ImageCacheEntry& entry) {
    const std::string bytes = _cache.ReadImage(name);
    const auto sprite = bytes.empty() ? nullptr : _atlasFactory.CreateSprite(bytes);
    if (!sprite || !sprite->Native())
        return false;
    entry.atlasBuilder = AddToAtlas(name, w, h, *sprite);
    entry.imageSource = ImageSource::FILECACHE;
    return true;
}

std::shared_ptr<IAtlasBuilder> ImageLibClient::AddToAtlas(const std::string& name, int w, int h,
                                                          const IAtlasSprite& sprite) {
    const auto atlas = GetOrCreateAtlasBySize(w != 0 ? w : sprite.Width(), h != 0 ? h : sprite.Height());
    atlas->AddSprite(name, sprite);
    return _atlasByName[name] = atlas;
}

std::shared_ptr<IAtlasBuilder> ImageLibClient::GetAtlasBySize(int width, int height) const {
    if (!_atlasByDimension.contains({width, height}))
        throw std::out_of_range(fmt::format("There is no atlas for images of {} by {}", width, height));
    return _atlasByDimension.at({width, height});
}

std::shared_ptr<IAtlasBuilder> ImageLibClient::GetAtlasByImageName(const std::string& name) const {
    if (!_atlasByName.contains(name))
        throw std::out_of_range(fmt::format("There is no atlas with the image \"{}\"", name));
    return _atlasByName.at(name);
}

std::shared_ptr<IAtlasBuilder> ImageLibClient::GetOrCreateAtlasBySize(int width, int height) {
    if (!_atlasByDimension.contains({width, height}))
        _atlasByDimension.emplace(Dimension(width, height), _atlasFactory.CreateAtlasBuilder(width, height));
    return GetAtlasBySize(width, height);
}

// --- From names to addresses ---

ServiceRequest<GetImageURLsResponse> ImageLibClient::GetImageURLs(const List<Text>& names) {
    return _factory.Call(GetImageURLsRequest{names});
}

void ImageLibClient::RequestUrls() {
    List<Text> names;
    for (; !_namesToResolveQueue.empty() && names.size() < NamesPerRequest; _namesToResolveQueue.pop_front())
        names.push_back(_namesToResolveQueue.front());
    _namesBeingResolved.insert(names.begin(), names.end());

    GetImageURLs(names)
        .WithSuccessHandler(
            _life.Tie([this](const GetImageURLsResponse& response) { OnUrlsReceived(response); }))
        .WithFailureHandler(
            _life.TieFailure([this](const RequestInfo&) { EndResolving(CHECKED_RESOLVE_FAILED); }))
        .Execute();
}

void ImageLibClient::OnUrlsReceived(const GetImageURLsResponse& response) {
    for (const auto& [name, image] : response.nameToInfo)
        Resolve(name, image.get());
    EndResolving(CHECKED_RESOLVE_SERVER_BROKEN);
}

void ImageLibClient::Resolve(const std::string& name, const ImageDto* image) {
    _namesBeingResolved.erase(name);
    Resolution& resolution = _resolutions[name];
    resolution = {.Url = ""};
    if (!image)
        return NoteResolved(name, CHECKED_NAME_NOT_FOUND);
    if (!EqualsIgnoringCase(image->url.substr(0, 4), "http"))
        return NoteResolved(name, CHECKED_URL_FAILED);

    resolution.Url = image->url;
    const ImageEntryPtr entry = GetImageState(name);
    if (entry && entry->imageDto.hash == image->hash && entry->imageDto.url == image->url)
        return NoteResolved(name, std::nullopt);

    _downloadQueue.push_back({*image});
    _downloadQueue.back().Image.name = name;  // callers wait for this name, even if the record has another
    NoteResolved(name, QUEUED_DOWNLOAD);
}

void ImageLibClient::EndResolving(ImageDownloadState remainingState) {
    for (const std::string& name : std::exchange(_namesBeingResolved, {}))
        NoteResolved(name, remainingState);
    _isJobRunning = false;
}

void ImageLibClient::NoteResolved(const std::string& name, std::optional<ImageDownloadState> state) {
    const Date now = _clock.UtcNow();
    _resolutions[name].Time = now;
    if (const ImageEntryPtr entry = GetImageState(name)) {
        entry->state = state.value_or(entry->state);
        entry->resolvedOn = now;
        entry->resolvedThisSession = true;
    }
}

// --- From addresses to pictures ---

ServiceRequest<std::string> ImageLibClient::GetRawImage(const Text& url, const Text& lastModifiedOn) {
    return _factory.Call(ExternalGetRequest{url}).WithHeader(Headers::IfModifiedSince, lastModifiedOn);
}

void ImageLibClient::RequestNextQueuedImage() {
    const ImageDto& image = _downloadQueue.front().Image;
    const ImageEntryPtr entry = GetImageState(image.name);
    if (entry)
        entry->state = DOWNLOADING;

    GetRawImage(image.url, entry ? entry->lastModifiedOn : Text())
        .WithSuccessHandler(_life.Tie(
            [this](const std::string& bytes, const RequestInfo& info) { OnRawImageReceived(bytes, info); }))
        .WithFailureHandler(_life.TieFailure(
            [this](const RequestInfo& failure) { EndWithoutImage(failure.HttpStatusCode == NotModified); }))
        .Execute();
}

void ImageLibClient::OnRawImageReceived(const std::string& bytes, const RequestInfo& info) {
    _isJobRunning = false;
    const bool isLastAttempt = ++_downloadQueue.front().Attempts >= MaxDownloadAttempts;
    std::unique_ptr<IAtlasSprite> sprite;
    Guard([&] { sprite = _atlasFactory.CreateSprite(bytes); });
    if (!sprite || !sprite->Native()) {
        if (isLastAttempt)
            EndWithoutImage(false);
        return;
    }

    ImageDto image = _downloadQueue.front().Image;
    std::shared_ptr<IAtlasBuilder> atlas;
    Guard([&] { atlas = AddToAtlas(image.name, image.width, image.height, *sprite); });
    if (!atlas)
        return EndWithoutImage(false);  // the record has an invalid size
    image.width = atlas->Width();
    image.height = atlas->Height();
    _downloadQueue.pop_front();

    Resolution& resolution = _resolutions[image.name];
    resolution.HasDownloadFailed = false;
    ImageEntryPtr entry = GetImageState(image.name);
    if (!entry) {
        entry = _cache.Add(image);
        entry->resolvedThisSession = true;
        entry->resolvedOn = resolution.Time;
    }
    entry->imageSource = ImageSource::URL;
    entry->state = CHECKED_UP_TO_DATE;
    entry->downloadedThisSession = true;
    entry->downloadedOn = _clock.UtcNow();
    entry->atlasBuilder = atlas;
    entry->lastModifiedOn =
        WithDefault(GetHeader(info.ResponseHeaders, Headers::LastModified), entry->lastModifiedOn);
    _cache.WriteImage(image.name, bytes);
}

void ImageLibClient::EndWithoutImage(bool isNotModified) {
    const std::string name = _downloadQueue.front().Image.name;
    _downloadQueue.pop_front();
    _isJobRunning = false;

    const ImageEntryPtr entry = GetImageState(name);
    const bool isCurrent = isNotModified && entry && !entry->IsPlaceholder();
    _resolutions[name].HasDownloadFailed = !isCurrent;
    if (entry)
        entry->state = isCurrent ? CHECKED_UP_TO_DATE : CHECKED_URL_FAILED;
}

}  // namespace bingo
