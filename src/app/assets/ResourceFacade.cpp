#include "app/assets/ResourceFacade.h"

#include "app/settings/SettingError.h"
#include "platform/scene/Template.h"

namespace bingo {

void ResourceFacade::Init() {
    if (_isInitializing || IsInitialized())
        return;
    const std::string manifestName = _config.Query("client.AssetBundleManifest", "");
    if (manifestName.empty())
        throw SettingError("configuration: client.AssetBundleManifest is missing");
    _isInitializing = true;
    Bundles.Initialize(manifestName, _config.Query("client.AssetBundleUrl", ""),
                       _config.Query("client.AssetBundleFileExtension", ""),
                       [this](bool) { _isInitializing = false; });
}

void ResourceFacade::Load(const std::string& path, std::function<void(bool)> onDone) {
    ++_loadCount;
    const auto end = [=, this](bool hasEnded) {
        --_loadCount;
        if (onDone)
            onDone(hasEnded);
    };
    _async.Enqueue([=, this] { return Run(path); }, [=] { end(true); },
                   [=](const std::exception& error) {
                       LogException(error);
                       end(false);
                   });
}

Routine<> ResourceFacade::Run(std::string path) {
    const AssetManifest asset(path);
    const std::string key(WithoutExtension(path));
    if (asset.IsBundle() && IsLoadingAllowedBundle && !_assets.contains(key))
        if (const auto loaded = co_await Bundles.LoadAsset(asset.BundleName, path))
            _assets[key] = loaded;
    if (asset.IsResource() && IsLoadingAllowedResource && !_assets.contains(key)) {
        _builtIn.CountRequestAsync += !_builtIn.Has(asset.ResourcePath);
        _builtIn.Load(asset.ResourcePath);
    }
}

std::shared_ptr<Asset> ResourceFacade::Find(const std::string& path) {
    const auto found = _assets.find(WithoutExtension(path));
    return found == _assets.end() ? _builtIn.Load(AssetManifest(path).ResourcePath) : found->second;
}

void ResourceFacade::Unload(const std::string& path) {
    _assets.erase(std::string(WithoutExtension(path)));
}

std::shared_ptr<const Template> ResourceFacade::FindTemplate(const std::string& name) {
    if (!name.starts_with("Bundles/"))
        return _builtIn.Load<Template>("Templates/" + name);
    Run(name).Advance();  // completes at once if the bundle is loaded
    return Get<Template>(name);
}

}  // namespace bingo
