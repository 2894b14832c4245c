#pragma once
#include <filesystem>

#include "app/CallHelper.h"
#include "foundation/Clock.h"
#include "foundation/Event.h"
#include "platform/system/AssetManifest.h"

namespace bingo {

// Fetches bundles from the server and keeps them in a folder of their own. The manifest gives each its hash,
// so only what has changed is fetched again.
class AssetBundleManager {
  public:
    AssetBundleManager(CallHelper& calls, const Clock& clock, std::filesystem::path cacheFolder)
        : _calls(calls), _clock(clock), _cacheFolder(std::move(cacheFolder)) {}

    // Fetches the manifest, without which there are no bundles. May be tried again when that has failed.
    void Initialize(std::string manifestName, std::string urlBase, std::string urlExtension,
                    std::function<void(bool isInitialized)> onDone);
    bool IsInitialized() const { return _manifest.has_value(); }

    void LoadAssetBundle(const std::string& name);    // together with those that it needs
    void UnloadAssetBundle(const std::string& name);  // once for each time that it was loaded
    Routine<std::shared_ptr<Asset>> LoadAsset(std::string bundleName, std::string path);  // none: it failed

    const Pack* GetLoadedAssetBundle(const std::string& name) const;  // none until all that it needs has come
    bool IsErrorAssetBundle(const std::string& name) const { return Is(name, State::Failed); }
    std::string GetAssetBundleUrl(const std::string& name) const {
        return _urlBase + "/" + name + _urlExtension;
    }

    int CountDownloadCurrent() const { return Count(State::Downloading); }
    int CountDownloadSuccess() const { return Count(State::Loaded); }
    int CountDownloadFailure() const { return Count(State::Failed); }  // until they are loaded again
    bool HasCacheFailed() const { return _hasCacheFailed; }  // the last one that came could not be stored
    Event<std::shared_ptr<const CallStatus>> OnDownload;  // of the manifest or a bundle, for a progress bar

  private:
    enum class State { Absent, Downloading, Loaded, Failed };
    struct Bundle {
        AssetBundleManager::State State = State::Absent;
        int ReferenceCount = 0;
        std::unique_ptr<Pack> Files;
        std::vector<std::string> Dependencies;  // loaded with it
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
