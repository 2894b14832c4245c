#pragma once
#include "app/assets/AssetBundleManager.h"
#include "app/assets/HostObjectResourcePool.h"
#include "app/settings/IConfigProvider.h"

namespace bingo {

class Template;

// Every asset by its path, from the bundle that the path names or else from the copy in the game:
//
//     facade.Load("Bundles/Map/CloudCover");
//     while (facade.IsLoading())
//         co_await NextStep();
//     if (facade.CountErrors() == 0)
//         facade.Get<Template>("Bundles/Map/CloudCover")->Instantiate(map);
class ResourceFacade {
  public:
    ResourceFacade(const IConfigProvider& config, HostObjectResourcePool& builtIn, RoutineRunner& async,
                   CallHelper& calls, const Clock& clock, std::filesystem::path cacheFolder)
        : Bundles(calls, clock, std::move(cacheFolder)), _config(config), _builtIn(builtIn), _async(async) {}

    void Init();  // before the first asset of a bundle; may be tried again when it has failed
    bool IsInitializing() const { return _isInitializing; }
    bool IsInitialized() const { return Bundles.IsInitialized(); }

    // Calls back false only after an exception. Whether anything was found, Get and CountErrors tell.
    void Load(const std::string& path, std::function<void(bool hasEnded)> onDone = {});
    bool IsLoading() const { return _loadCount > 0; }
    bool IsDownloading() const { return Bundles.CountDownloadCurrent() > 0; }
    int CountErrors() const { return Bundles.CountDownloadFailure(); }  // bundles that could not be fetched

    // What was loaded from its bundle, or else the copy in the game. None when there is neither.
    template <class T>
    std::shared_ptr<const T> Get(const std::string& path) {
        const std::shared_ptr<Asset> asset = Find(path);
        return asset ? asset->As<T>() : nullptr;
    }
    void Unload(const std::string& path);

    // What a template uses: "Parts/Price" is built in, and those of bundles go by their whole path. Their
    // bundle has come with that of the template.
    std::shared_ptr<const Template> FindTemplate(const std::string& name);

    // All that lies in one bundle.
    void LoadGroup(const std::string& bundleName) { Bundles.LoadAssetBundle(bundleName); }
    void UnloadGroup(const std::string& bundleName) { Bundles.UnloadAssetBundle(bundleName); }

    AssetBundleManager Bundles;
    bool IsLoadingAllowedBundle = true;
    bool IsLoadingAllowedResource = true;

    // The start-up says so once the server has answered. They hold nothing back: what is built in is loaded
    // before.
    bool IsDownloadingAllowed = false;
    bool IsLoadingAllowed = false;

  private:
    std::shared_ptr<Asset> Find(const std::string& path);
    Routine<> Run(std::string path);

    const IConfigProvider& _config;
    HostObjectResourcePool& _builtIn;
    RoutineRunner& _async;
    std::map<std::string, std::shared_ptr<Asset>, std::less<>> _assets;  // of bundles, without extension
    bool _isInitializing = false;
    int _loadCount = 0;
};

}  // namespace bingo
