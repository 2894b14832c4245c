#pragma once
#include "app/assets/AssetBundleManager.h"
#include "app/assets/HostObjectResourcePool.h"
#include "app/settings/IConfigProvider.h"

namespace bingo {

class Template;

// Access to any asset by its path, from the bundle in the path or from the copy built into the game:
//
//     facade.Load("Bundles/Map/CloudCover");
//     while (facade.IsLoading())
//         co_await NextStep();
//     if (const auto clouds = facade.Get<Template>("Bundles/Map/CloudCover"))
//         clouds->Instantiate(map);
class ResourceFacade {
  public:
    ResourceFacade(const IConfigProvider& config, HostObjectResourcePool& builtIn, RoutineRunner& async,
                   CallHelper& calls, const Clock& clock, std::filesystem::path cacheFolder)
        : Bundles(calls, clock, std::move(cacheFolder)), _config(config), _builtIn(builtIn), _async(async) {}

    void Init();  // before loading from bundles; can be called again after a failure
    bool IsInitializing() const { return _isInitializing; }
    bool IsInitialized() const { return Bundles.IsInitialized(); }

    // Calls back with false only after an exception. To see if the asset was found, use Get and CountErrors.
    void Load(const std::string& path, std::function<void(bool hasEnded)> onDone = {});
    bool IsLoading() const { return _loadCount > 0; }
    bool IsDownloading() const { return Bundles.CountDownloadCurrent() > 0; }
    int CountErrors() const { return Bundles.CountDownloadFailure(); }  // failed bundles

    // Returns the asset loaded from its bundle, or else the built-in copy, or null.
    template <class T>
    std::shared_ptr<const T> Get(const std::string& path) {
        const std::shared_ptr<Asset> asset = Find(path);
        return asset ? asset->As<T>() : nullptr;
    }
    void Unload(const std::string& path);

    // Finds a template that another one uses. A name such as "Parts/Ball" means a built-in template. A whole
    // path means one in a bundle, which must already be loaded.
    std::shared_ptr<const Template> FindTemplate(const std::string& name);

    // Loads or unloads a whole bundle.
    void LoadGroup(const std::string& bundleName) { Bundles.LoadAssetBundle(bundleName); }
    void UnloadGroup(const std::string& bundleName) { Bundles.UnloadAssetBundle(bundleName); }

    AssetBundleManager Bundles;
    bool IsLoadingAllowedBundle = true;
    bool IsLoadingAllowedResource = true;

    // Set by the start-up flow once the server has responded. They are only for information: nothing waits
    // for them.
    bool IsDownloadingAllowed = false;
    bool IsLoadingAllowed = false;

  private:
    std::shared_ptr<Asset> Find(const std::string& path);
    Routine<> Run(std::string path);

    const IConfigProvider& _config;
    HostObjectResourcePool& _builtIn;
    RoutineRunner& _async;
    // Assets loaded from bundles, by path without extension.
    std::map<std::string, std::shared_ptr<Asset>, std::less<>> _assets;
    bool _isInitializing = false;
    int _loadCount = 0;
};

}  // namespace bingo
