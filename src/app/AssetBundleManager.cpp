#include "app/AssetBundleManager.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/Convert.h"
#include "foundation/Files.h"

namespace bingo {
namespace {

// Throws when none came.
const std::string& GetFile(const WebResponse& response, bool isError) {
    if (isError)
        throw std::runtime_error("no answer. " + response.Error);
    if (response.Status >= 400)
        throw std::runtime_error("HTTP status " + std::to_string(response.Status));
    return response.Body;
}

}  // namespace

void AssetBundleManager::Initialize(std::string manifestName, std::string urlBase, std::string urlExtension,
                                    std::function<void(bool)> onDone) {
    if (_manifest)
        return onDone(true);
    _urlBase = std::move(urlBase);
    _urlExtension = std::move(urlExtension);

    // The number keeps caches on the way from answering with an old one.
    const std::string url = GetUrl(manifestName) + "?r=" + std::to_string(_clock.UtcNow().Ticks);
    const auto onAnswer = [=, this](const WebResponse& response, bool isError) {
        try {
            _manifest = FromJson<BundleManifest>(GetFile(response, isError));
            RemoveOldFiles();
        } catch (const std::exception& error) {
            LogError(url + ": " + error.what());
        }
        onDone(_manifest.has_value());
    };
    OnDownload.Raise(_calls.Enqueue({.Url = url}, onAnswer));
}

void AssetBundleManager::LoadAssetBundle(const std::string& name) {
    if (!_manifest || !Load(name))
        return;
    for (const std::string& dependency : _bundles[name].Dependencies)
        Load(dependency);
}

// Returns whether it is new here.
bool AssetBundleManager::Load(const std::string& name) {
    Bundle& bundle = _bundles[name];
    if (bundle.State == State::Loaded)
        ++bundle.ReferenceCount;
    if (bundle.State == State::Loaded || bundle.State == State::Downloading)
        return false;

    const BundleInfo* const info = _manifest->Bundles.Find(name);
    if (!info) {
        LogError("The manifest has no bundle " + name);
        bundle.State = State::Failed;
        return false;
    }
    bundle.Dependencies = info->Dependencies;
    const std::string hash = info->Hash;
    if (BundleHash(ReadFile(GetCacheFile(hash)).value_or("")) == hash) {
        Open(bundle, hash);
        return true;
    }

    const std::string url = GetUrl(name) + "?h=" + hash;
    const auto onAnswer = [=, this, &bundle](const WebResponse& response, bool isError) {
        try {
            const std::string& zip = GetFile(response, isError);
            if (BundleHash(zip) != hash)
                throw std::runtime_error("not the file of the manifest");
            WriteFile(GetCacheFile(hash), zip);
            Open(bundle, hash);
        } catch (const std::exception& error) {
            LogError(url + ": " + error.what());
            bundle.State = State::Failed;
        }
    };
    bundle.State = State::Downloading;
    OnDownload.Raise(_calls.Enqueue({.Url = url}, onAnswer));
    return true;
}

void AssetBundleManager::Open(Bundle& bundle, const std::string& hash) {
    bundle.Files = std::make_unique<Pack>(GetCacheFile(hash));
    bundle.State = State::Loaded;
    bundle.ReferenceCount = 1;
}

void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
    Release(name);
    for (const std::string& dependency : std::exchange(_bundles[name].Dependencies, {}))
        Release(dependency);
}

void AssetBundleManager::Release(const std::string& name) {
    Bundle& bundle = _bundles[name];
    if (bundle.State != State::Loaded || IsWaiting(bundle) || --bundle.ReferenceCount > 0)
        return;
    bundle.Files = nullptr;
    bundle.State = State::Absent;
}

// A dependency that has failed holds up nothing.
bool AssetBundleManager::IsWaiting(const Bundle& bundle) {
    return bundle.State == State::Downloading ||
           std::ranges::any_of(bundle.Dependencies, [this](const std::string& dependency) {
               return _bundles[dependency].State == State::Downloading;
           });
}

Routine<std::shared_ptr<Asset>> AssetBundleManager::LoadAsset(std::string bundleName, std::string path) {
    LoadAssetBundle(bundleName);
    const Bundle& bundle = _bundles[bundleName];
    while (IsWaiting(bundle))
        co_await NextStep();
    co_return bundle.Files ? bundle.Files->Load(path) : nullptr;
}

int AssetBundleManager::Count(State state) const {
    return int(std::ranges::count(_bundles, state, [](const auto& entry) { return entry.second.State; }));
}

// The hash comes from outside: what it names has to lie in the folder.
std::filesystem::path AssetBundleManager::GetCacheFile(const std::string& hash) const {
    return _cacheFolder / (EscapeUri(hash) + ".zip");
}

void AssetBundleManager::RemoveOldFiles() const {
    std::vector<std::filesystem::path> current;
    for (const auto& [name, info] : _manifest->Bundles)
        current.push_back(GetCacheFile(info.Hash));
    for (const std::filesystem::path& file : ListFiles(_cacheFolder))
        if (std::ranges::find(current, file) == current.end())
            std::filesystem::remove(file);
}

}  // namespace bingo
