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

// What the manifest says of an image.
struct ImageCacheEntryDto {
    ImageDto imageDto;  // the first one: later answers don't change it
    Date resolvedOn = UnixEpoch;
    Date downloadedOn = UnixEpoch;
    Date lastAccessTime = UnixEpoch;
    Text lastModifiedOn = "";  // as its server put it
    bool expiredDeleteMeNextBoot = false;
    ImageSource imageSource = ImageSource::FILECACHE;
    bool resolvedThisSession = false;
    bool downloadedThisSession = false;
    ImageDownloadState state = ImageDownloadState::UNCHECKED;
};

// And where it is to be had.
struct ImageCacheEntry : ImageCacheEntryDto {
    bool IsPlaceholder() const { return imageSource == ImageSource::PLACEHOLDER; }
    std::shared_ptr<IAtlasBuilder> atlasBuilder;  // none until it is loaded in this run
};
using ImageEntryPtr = std::shared_ptr<ImageCacheEntry>;

// The entries of the image client, and their files. Trouble with the disk reaches no caller: it is logged,
// and the run goes on without files.
class ImageCache {
  public:
    static constexpr auto MANIFEST_FILE_NAME = "image_lib_manifest.json";
    static constexpr int DiskCacheLifeTimeDays = 30;

    explicit ImageCache(const Clock& clock) : _clock(clock) {}

    // What nobody has looked up for that long is marked, and deleted at the next start unless somebody does.
    void Open(const std::filesystem::path& folder);

    ImageEntryPtr Find(const std::string& name);  // counts as an access
    ImageEntryPtr Add(const ImageDto& image);
    void Remove(const std::string& name);
    void Clear();

    std::string ReadImage(const std::string& name) const;  // empty when there is none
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
