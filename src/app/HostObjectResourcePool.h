#pragma once
#include "platform/Resources.h"

namespace bingo {

// The built-in assets that are in use, each read once:
// `pool.Load<Template>("Templates/Screens/Popup_Error")`.
class HostObjectResourcePool {
  public:
    explicit HostObjectResourcePool(const std::string& zipFile = BuiltInPack()) : _builtIn(zipFile) {}

    // None when it is missing or has a mistake.
    template <class T>
    std::shared_ptr<const T> Load(const std::string& path) {
        const std::shared_ptr<Asset> asset = Load(path);
        return asset ? asset->As<T>() : nullptr;
    }
    std::shared_ptr<Asset> Load(const std::string& path) {
        const auto found = _assets.find(path);
        if (found != _assets.end())
            return found->second;
        const std::shared_ptr<Asset> asset = _builtIn.Load(path);
        if (asset)
            _assets[path] = asset;
        return asset;
    }

    // Whoever holds the asset keeps it. Returns whether it was loaded.
    bool Unload(const std::string& path) { return _assets.erase(path) > 0; }

  private:
    Pack _builtIn;
    std::map<std::string, std::shared_ptr<Asset>> _assets;
};

}  // namespace bingo
