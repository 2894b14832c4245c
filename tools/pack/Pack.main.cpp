// bingo-pack OUT FOLDER...: packs the assets in the folders, which are laid out as in content/README.md.
#include <zip.h>

#include <filesystem>
#include <iostream>
#include <set>
#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "platform/system/AssetManifest.h"

namespace bingo {
namespace {

namespace fs = std::filesystem;

struct PackedFile {
    std::string Name;  // in the zip
    fs::path Source;
};
using PackedFiles = std::map<std::string, PackedFile>;  // by their names without extension

void AddFile(PackedFiles& files, const std::string& name, const fs::path& source) {
    const auto [other, isNew] = files.try_emplace(std::string(WithoutExtension(name)), name, source);
    if (!isNew)
        throw std::runtime_error(source.string() + " and " + other->second.Source.string() +
                                 " would both be " + other->first + " in the game: rename one of them");
}

// Returns the hash. The same files give the same zip, and an unchanged one isn't rewritten.
std::string WriteZip(const fs::path& zipFile, const PackedFiles& files) {
    const fs::path fresh = zipFile.string() + ".tmp";
    zip_t* const zip = zip_open(fresh.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!zip)
        throw std::runtime_error(fresh.string() + " can't be written");
    for (const auto& [stem, file] : files) {
        zip_source_t* const source = zip_source_file(zip, file.Source.c_str(), 0, -1);
        const zip_int64_t index = source ? zip_file_add(zip, file.Name.c_str(), source, 0) : -1;
        if (index < 0)
            throw std::runtime_error(file.Source.string() + ": " + zip_strerror(zip));
        zip_file_set_mtime(zip, zip_uint64_t(index), 1'000'000'000, 0);  // always the same
    }
    if (zip_close(zip) != 0)
        throw std::runtime_error(fresh.string() + ": " + zip_strerror(zip));

    const std::string bytes = ReadFile(fresh).value();
    if (bytes == ReadFile(zipFile))
        fs::remove(fresh);
    else
        fs::rename(fresh, zipFile);
    return BundleHash(bytes);
}

// Adds the bundles whose assets the templates of this bundle need, directly or through other bundles.
void AddDependencies(const std::string& bundle, const std::map<std::string, PackedFiles>& bundles,
                     std::set<std::string>& dependencies) {
    for (const auto& [stem, file] : bundles.at(bundle)) {
        if (!file.Name.ends_with(".template"))
            continue;
        const std::string text = ReadFile(file.Source).value();
        for (auto at = text.find("\"Bundles/"); at != text.npos; at = text.find("\"Bundles/", at + 1)) {
            const AssetManifest asset(text.substr(at + 1, text.find('"', at + 1) - at - 1));
            if (!bundles.contains(asset.BundleName))
                throw std::runtime_error(file.Source.string() + ": there is no " + asset.AssetPath);
            if (dependencies.insert(asset.BundleName).second)
                AddDependencies(asset.BundleName, bundles, dependencies);
        }
    }
}

// Whether an editor left the file beside another one, such as .map.svg.swp, map.svg~ or map.svg.orig.
bool IsLeftover(const fs::path& file) {
    return file.filename().string().starts_with('.') || file.string().ends_with('~') ||
           (file.stem().has_extension() && fs::is_regular_file(file.parent_path() / file.stem()));
}

void Pack(const fs::path& out, const std::vector<fs::path>& folders) {
    PackedFiles builtIn;
    std::map<std::string, PackedFiles> bundles;
    for (const fs::path& folder : folders)
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            if (!entry.is_regular_file() || IsLeftover(entry))
                continue;
            const AssetManifest asset(entry.path().lexically_relative(folder));
            if (asset.IsBundle())
                AddFile(bundles[asset.BundleName], asset.AssetPath, entry);
            if (asset.IsResource())
                AddFile(builtIn, asset.ResourcePath + asset.Extension, entry);
            if (asset.AssetPath.starts_with("art/"))
                AddFile(builtIn, asset.AssetPath, entry);
        }

    const fs::path bundleFolder = out / "bundles";
    fs::create_directories(bundleFolder);
    WriteZip(out / "builtin.zip", builtIn);

    BundleManifest manifest;
    for (const auto& [name, files] : bundles) {
        std::set<std::string> dependencies;
        AddDependencies(name, bundles, dependencies);
        dependencies.erase(name);
        manifest.Bundles[name] = {WriteZip(bundleFolder / (name + ".bundle"), files),
                                  std::vector(dependencies.begin(), dependencies.end())};
    }
    for (const fs::path& file : ListFiles(bundleFolder))
        if (!bundles.contains(file.stem()))
            fs::remove(file);
    WriteFile(bundleFolder / "manifest.bundle", ToJson(manifest));
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    if (count < 3) {
        std::cerr << "usage: bingo-pack OUT FOLDER...\n";
        return 2;
    }
    setenv("TZ", "UTC", 1);  // a zip holds local times
    try {
        bingo::Pack(arguments[1], {arguments + 2, arguments + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
