#include "online/spare/images/ImageCache.h"

#include <fmt/format.h>

#include <utility>

#include "foundation/Clock.h"
#include "foundation/Guard.h"
#include "foundation/fields/Convert.h"

namespace bingo {

// An entry as written to the manifest.
struct ImageManifestRow : ImageCacheEntryDto {
    Text atlasBuilder;  // always null, but part of the format
};
using ImageManifest = Map<std::string, ImageManifestRow>;

FIELDS(ImageCacheEntryDto, imageDto, resolvedOn, downloadedOn, lastAccessTime, lastModifiedOn,
       expiredDeleteMeNextBoot, imageSource, resolvedThisSession, downloadedThisSession, state)
FIELDS(ImageManifestRow, BASE(ImageCacheEntryDto), atlasBuilder)

void ImageCache::Open(const std::filesystem::path& folder) {
    try {
        _files.emplace(folder);
    } catch (const std::exception& error) {
        return GiveUpFiles(error);
    }
    LoadCache();
}

void ImageCache::LoadCache() {
    const std::string json = ReadImage(MANIFEST_FILE_NAME);
    if (json.empty())
        return;
    ImageManifest manifest;
    try {
        manifest = FromJson<ImageManifest>(json);
    } catch (const std::exception& error) {
        LogWarning(fmt::format("{}: {}; going on with an empty cache", MANIFEST_FILE_NAME, error.what()));
    }

    _entries.clear();
    bool hasChanged = false;
    for (auto& [name, row] : manifest) {
        const bool isExpired =
            _clock.UtcNow() - row.lastAccessTime > std::chrono::days(DiskCacheLifeTimeDays);
        const bool isGone = isExpired ? row.expiredDeleteMeNextBoot : _files->GetFileSize(name) <= 0;
        row.expiredDeleteMeNextBoot |= isExpired;
        hasChanged |= isExpired || isGone;
        if (isGone)
            DeleteFile(name);
        else
            _entries[name] = std::make_shared<ImageCacheEntry>(ImageCacheEntry{row});
    }
    if (hasChanged)
        SaveCacheManifest();
}

ImageEntryPtr ImageCache::Find(const std::string& name) {
    const auto found = _entries.find(name);
    if (found == _entries.end())
        return nullptr;

    ImageCacheEntry& entry = *found->second;
    entry.lastAccessTime = _clock.UtcNow();
    if (std::exchange(entry.expiredDeleteMeNextBoot, false))
        SaveCacheManifest();  // otherwise the next start would delete it
    return found->second;
}

ImageEntryPtr ImageCache::Add(const ImageDto& image) {
    return _entries[image.name] = std::make_shared<ImageCacheEntry>(
               ImageCacheEntry{{.imageDto = image, .lastAccessTime = _clock.UtcNow()}});
}

void ImageCache::Remove(const std::string& name) {
    DeleteFile(name);
    _entries.erase(name);
    SaveCacheManifest();
}

void ImageCache::Clear() {
    DeleteFileCache();
    _entries.clear();
}

std::string ImageCache::ReadImage(const std::string& name) const {
    return _files ? _files->Load(name).value_or("") : "";
}

void ImageCache::WriteImage(const std::string& name, std::string_view bytes) {
    if (!_files)
        return;
    try {
        _files->Remove(name);  // if the disk is full, the old picture must not remain
        _files->Save(name, bytes);
    } catch (const std::exception& error) {
        GiveUpFiles(error);
    }
    SaveCacheManifest();
}

void ImageCache::SaveCacheManifest() {
    if (!_files)
        return;
    ImageManifest manifest = XDictionary<std::string, ImageManifestRow>();
    for (const auto& [name, entry] : _entries)
        if (!entry->IsPlaceholder())
            manifest[name] = {*entry};
    try {
        _files->Save(MANIFEST_FILE_NAME, ToJson(manifest));
    } catch (const std::exception& error) {
        DeleteFileCache();
        GiveUpFiles(error);
    }
}

void ImageCache::DeleteFileCache() {
    for (const auto& [name, entry] : _entries)
        DeleteFile(name);
    DeleteFile(MANIFEST_FILE_NAME);
}

void ImageCache::DeleteFile(const std::string& name) {
    if (_files)
        Guard([&] { _files->Remove(name); });
}

void ImageCache::GiveUpFiles(const std::exception& error) {
    LogWarning(fmt::format("{}; going on without a file cache for images", error.what()));
    _files.reset();
}

}  // namespace bingo
