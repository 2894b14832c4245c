#pragma once
#include <filesystem>

#include "app/CallHelper.h"
#include "foundation/Clock.h"
#include "foundation/Event.h"
#include "platform/system/AssetManifest.h"

namespace bingo {

// The asset bundles, downloaded from the server and cached in a folder. The manifest has the hash of each, so
// only changed bundles are downloaded again.
class AssetBundleManager {
  public:
    AssetBundleManager(CallHelper& calls, const Clock& clock, std::filesystem::path cacheFolder)
        : _calls(calls), _clock(clock), _cacheFolder(std::move(cacheFolder)) {}

    // Downloads the manifest, which is needed to load any bundle. Can be called again after a failure.
    void Initialize(std::string manifestName, std::string urlBase, std::string urlExtension,
                    std::function<void(bool isInitialized)> onDone);
    bool IsInitialized() const { return _manifest.has_value(); }

    void LoadAssetBundle(const std::string& name);  // together with its dependencies
    // Call this once for each load. Loads that shared a download count as one, and the first call releases
    // the dependencies.
    void UnloadAssetBundle(const std::string& name);
    Routine<std::shared_ptr<Asset>> LoadAsset(std::string bundleName, std::string path);  // null if it failed

    // Returns null until the bundle is loaded, and while one of its dependencies is downloading.
    const Pack* GetLoadedAssetBundle(const std::string& name) const;
    bool IsErrorAssetBundle(const std::string& name) const { return Is(name, State::Failed); }
    std::string GetAssetBundleUrl(const std::string& name) const {
        return _urlBase + "/" + name + _urlExtension;
    }

    int CountDownloadCurrent() const { return Count(State::Downloading); }
    int CountDownloadSuccess() const { return Count(State::Loaded); }
    int CountDownloadFailure() const { return Count(State::Failed); }  // until they are retried
    bool HasCacheFailed() const { return _hasCacheFailed; }            // the last download couldn't be stored
    Event<std::shared_ptr<const CallStatus>> OnDownload;  // of the manifest or a bundle, for a progress bar

  private:
    enum class State { Absent, Downloading, Loaded, Failed };
    struct Bundle {
        AssetBundleManager::State State = State::Absent;
        int ReferenceCount = 0;
        std::unique_ptr<Pack> Files;
        std::vector<std::string> Dependencies;  // loaded together with it
    };

    bool Load(const std::string& name);
    void Download(const std::string& name, const std::string& hash);
    void Open(Bundle& bundle, const std::string& hash);
    void Release(const std::string& name);
    bool IsWaiting(const std::string& name) const;
    bool Is(const std::string& name, State state) const;
    int Count(State state) const;
    void RemoveOldFiles() const;
    std::filesystem::path GetCacheFile(const std::string& hash) const;

    CallHelper& _calls;
    const Clock& _clock;
    std::filesystem::path _cacheFolder;
    bool _hasCacheFailed = false;
    std::string _urlBase;
    std::string _urlExtension;
    std::optional<BundleManifest> _manifest;
    std::map<std::string, Bundle> _bundles;
};

}  // namespace bingo
