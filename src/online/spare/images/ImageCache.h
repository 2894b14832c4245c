#pragma once
#include "foundation/fields/Fields.h"
#include "foundation/saving/Persistors.h"
#include "online/records/ImageLibrary.h"
#include "online/spare/images/Atlas.h"

namespace bingo {

class Clock;

ENUM(ImageSource, URL, FILECACHE, PLACEHOLDER)
ENUM(ImageDownloadState, UNCHECKED, QUEUED_RESOLVING_NAME, RESOLVING_NAME, CHECKED_RESOLVE_FAILED,
     CHECKED_RESOLVE_SERVER_BROKEN, CHECKED_NAME_NOT_FOUND, QUEUED_DOWNLOAD, DOWNLOADING, CHECKED_URL_FAILED,
     CHECKED_UP_TO_DATE)

// The state of an image, as stored in the manifest.
struct ImageCacheEntryDto {
    ImageDto imageDto;  // set when the entry is created; responses don't change it
    Date resolvedOn = UnixEpoch;
    Date downloadedOn = UnixEpoch;
    Date lastAccessTime = UnixEpoch;
    Text lastModifiedOn = "";  // as sent by its server
    bool expiredDeleteMeNextBoot = false;
    ImageSource imageSource = ImageSource::FILECACHE;
    bool resolvedThisSession = false;
    bool downloadedThisSession = false;
    ImageDownloadState state = ImageDownloadState::UNCHECKED;
};

// The state of an image, and its atlas.
struct ImageCacheEntry : ImageCacheEntryDto {
    bool IsPlaceholder() const { return imageSource == ImageSource::PLACEHOLDER; }
    std::shared_ptr<IAtlasBuilder> atlasBuilder;  // has the image or a placeholder; null before
};
using ImageEntryPtr = std::shared_ptr<ImageCacheEntry>;

// The entries of the image client, and their files. Disk errors are only logged; if the folder can't be
// written, the run continues without files.
class ImageCache {
  public:
    static constexpr auto MANIFEST_FILE_NAME = "image_lib_manifest.json";
    static constexpr int DiskCacheLifeTimeDays = 30;

    explicit ImageCache(const Clock& clock) : _clock(clock) {}

    // Loads the manifest. Images unused for DiskCacheLifeTimeDays are marked, and deleted at the next start
    // unless they are used before.
    void Open(const std::filesystem::path& folder);

    ImageEntryPtr Find(const std::string& name);  // counts as an access
    ImageEntryPtr Add(const ImageDto& image);
    void Remove(const std::string& name);
    void Clear();

    std::string ReadImage(const std::string& name) const;  // empty if there is none
    void WriteImage(const std::string& name, std::string_view bytes);

  private:
    void LoadCache();
    void SaveCacheManifest();
    void DeleteFileCache();
    void DeleteFile(const std::string& name);
    void GiveUpFiles(const std::exception& error);

    const Clock& _clock;
    std::map<std::string, ImageEntryPtr> _entries;
    std::optional<DirectoryPersistor> _files;
};

}  // namespace bingo
