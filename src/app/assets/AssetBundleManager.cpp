#include "app/assets/AssetBundleManager.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"

namespace bingo {
namespace {

// Returns the file in a response. Throws if there is none.
const std::string& GetFile(const WebResponse& response, bool isError) {
    if (isError)
        throw std::runtime_error(response.IsDone ? response.Error : "no response in time");
    if (response.Status >= 400)
        throw std::runtime_error("HTTP status " + std::to_string(response.Status));
    return response.Body;
}

// Throws if a name is unsafe in a URL or in a line of the log.
void CheckName(const std::string& name) {
    if (name.empty() || name.starts_with('.') || EscapeUri(name) != name)
        throw std::runtime_error(ToJson(name) + " can't be the name of a bundle");
}

// Returns whether we wrote this file: its name is a hash, perhaps with a temporary extension.
bool IsCacheFile(const std::filesystem::path& file) {
    const std::string name = file.filename();
    const std::size_t hashSize = BundleHash("").size();
    return name.find_first_not_of("0123456789abcdef") == hashSize &&
           (name.substr(hashSize) == ".zip" || name.substr(hashSize) == ".zip.tmp");
}

// Reads a manifest. Throws on other JSON, which would pass for an empty manifest and so empty the cache.
BundleManifest ReadManifest(const std::string& text) {
    BundleManifest manifest = FromJson<BundleManifest>(text);
    if (manifest.Bundles.IsAbsent())
        throw std::runtime_error("no manifest");
    for (const auto& [name, info] : manifest.Bundles) {
        CheckName(name);
        std::ranges::for_each(info.Dependencies, CheckName);
    }
    return manifest;
}

}  // namespace

void AssetBundleManager::Initialize(std::string manifestName, std::string urlBase, std::string urlExtension,
                                    std::function<void(bool)> onDone) {
    if (IsInitialized())
        return onDone(true);
    _urlBase = std::move(urlBase);
    _urlExtension = std::move(urlExtension);

    // The number in the URL keeps caches on the way from responding with an old manifest.
    const std::int64_t ticks = _clock.UtcNow().Ticks;
    const std::string url =
        GetAssetBundleUrl(manifestName) + "?r=" + std::to_string(std::int32_t(ticks ^ ticks >> 32));
    const auto onResponse = [=, this](const WebResponse& response, bool isError) {
        try {
            _manifest = ReadManifest(GetFile(response, isError));
            RemoveOldFiles();
        } catch (const std::exception& error) {
            LogError(url + ": " + error.what());
        }
        onDone(IsInitialized());
    };
    OnDownload.Raise(_calls.Enqueue({.Url = url}, onResponse));
}

void AssetBundleManager::LoadAssetBundle(const std::string& name) {
    if (!IsInitialized() || !Load(name))
        return;
    const List<std::string>& dependencies = _manifest->Bundles.At(name).Dependencies;
    _bundles[name].Dependencies = dependencies;
    for (const std::string& dependency : dependencies)
        Load(dependency);
}

// Returns whether it started loading the bundle.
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
    Guard([&] {
        const std::optional<std::string> cached = ReadFile(GetCacheFile(info->Hash));
        if (cached && BundleHash(*cached) == info->Hash)
            Open(bundle, info->Hash);
    });
    if (bundle.State != State::Loaded)
        Download(name, info->Hash);
    return true;
}

void AssetBundleManager::Download(const std::string& name, const std::string& hash) {
    Bundle& bundle = _bundles[name];
    const std::string url = GetAssetBundleUrl(name) + "?h=" + EscapeUri(hash);
    const auto onResponse = [=, this, &bundle](const WebResponse& response, bool isError) {
        try {
            const std::string& zip = GetFile(response, isError);
            if (BundleHash(zip) != hash)
                throw std::runtime_error("not the file of the manifest");
            _hasCacheFailed = true;  // stays true if writing throws
            WriteFile(GetCacheFile(hash), zip);
            _hasCacheFailed = false;
            Open(bundle, hash);
        } catch (const std::exception& error) {
            LogError(url + ": " + error.what());
            bundle.State = State::Failed;
        }
    };
    bundle.State = State::Downloading;
    OnDownload.Raise(_calls.Enqueue({.Url = url}, onResponse));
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
    if (!GetLoadedAssetBundle(name) || --bundle.ReferenceCount > 0)
        return;
    bundle.Files = nullptr;
    bundle.State = State::Absent;
}

Routine<std::shared_ptr<Asset>> AssetBundleManager::LoadAsset(std::string bundleName, std::string path) {
    LoadAssetBundle(bundleName);
    while (!IsErrorAssetBundle(bundleName) && IsWaiting(bundleName))
        co_await NextStep();
    const Pack* const files = GetLoadedAssetBundle(bundleName);
    co_return files ? files->Load(path) : nullptr;
}

const Pack* AssetBundleManager::GetLoadedAssetBundle(const std::string& name) const {
    return Is(name, State::Loaded) && !IsWaiting(name) ? _bundles.at(name).Files.get() : nullptr;
}

// Returns whether the bundle or a dependency is still downloading. Failed ones aren't waited for.
bool AssetBundleManager::IsWaiting(const std::string& name) const {
    const auto isDownloading = [this](const std::string& each) { return Is(each, State::Downloading); };
    const auto found = _bundles.find(name);
    return found != _bundles.end() &&
           (isDownloading(name) || std::ranges::any_of(found->second.Dependencies, isDownloading));
}

bool AssetBundleManager::Is(const std::string& name, State state) const {
    const auto found = _bundles.find(name);
    return found != _bundles.end() && found->second.State == state;
}

int AssetBundleManager::Count(State state) const {
    return int(std::ranges::count(_bundles, state, [](const auto& entry) { return entry.second.State; }));
}

// The hash comes from the server, so it is escaped to keep the file in the folder.
std::filesystem::path AssetBundleManager::GetCacheFile(const std::string& hash) const {
    return _cacheFolder / (EscapeUri(hash) + ".zip");
}

void AssetBundleManager::RemoveOldFiles() const {
    std::vector<std::filesystem::path> current;
    for (const auto& [name, info] : _manifest->Bundles)
        current.push_back(GetCacheFile(info.Hash));
    for (const std::filesystem::path& file : ListFiles(_cacheFolder))
        if (IsCacheFile(file) && std::ranges::find(current, file) == current.end())
            std::filesystem::remove(file);
}

}  // namespace bingo
