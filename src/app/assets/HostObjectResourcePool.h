#pragma once
#include "foundation/saving/Files.h"
#include "platform/system/Resources.h"

namespace bingo {

// Built-in assets, kept in memory until they are unloaded:
//
//     pool.Load<Template>("Templates/Roots/Root_MapStory")
class HostObjectResourcePool {
  public:
    explicit HostObjectResourcePool(const std::filesystem::path& folder = ContentFolder()) {
        for (const std::filesystem::path& file : ListFiles(folder))
            if (file.extension() == ".zip")
                _packs.push_back(std::make_unique<Pack>(file));
    }

    // Returns null if the asset is missing or invalid.
    template <class T>
    std::shared_ptr<const T> Load(const std::string& path) {
        const std::shared_ptr<Asset> asset = Load(path);
        return asset ? asset->As<T>() : nullptr;
    }
    std::shared_ptr<Asset> Load(const std::string& path) {
        const auto found = _assets.find(path);
        if (found != _assets.end())
            return found->second;
        for (const auto& pack : _packs)
            if (const std::shared_ptr<Asset> asset = pack->Load(path)) {
                ++CountLoad;
                return _assets[path] = asset;
            }
        return nullptr;
    }
    bool Has(const std::string& path) const { return _assets.contains(path); }  // whether it is in memory

    // Drops the asset, which lives on while others hold it. Returns whether it was loaded.
    bool Unload(const std::string& path) {
        const bool wasLoaded = _assets.erase(path) > 0;
        CountUnload += wasLoaded;
        return wasLoaded;
    }

    int CountLoad = 0;
    int CountUnload = 0;
    int CountRequestAsync = 0;  // assets that ResourceFacade::Load didn't find in memory

  protected:
    std::map<std::string, std::shared_ptr<Asset>> _assets;

  private:
    std::vector<std::unique_ptr<Pack>> _packs;
};

}  // namespace bingo
