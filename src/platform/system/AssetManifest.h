#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

std::string_view WithoutExtension(std::string_view path);

// Where an asset lies, according to its path: "Bundles/Builtin/Data/ColorById.csv" is in the bundle "data",
// named after the folder that holds it, and also built in as "Data/ColorById".
struct AssetManifest {
    explicit AssetManifest(std::string assetPath);

    std::string AssetPath;
    std::string BundleName;    // empty if it is in no bundle
    std::string ResourcePath;  // empty if it isn't built in
    std::string Name;
    std::string Extension;  // with its dot; empty if the path has none

    bool IsBundle() const { return !BundleName.empty(); }
    bool IsResource() const { return !ResourcePath.empty(); }
    bool IsLoadable() const { return IsBundle() || IsResource(); }
};

// What is known about a bundle before it is downloaded.
struct BundleInfo {
    Text Hash;                       // see BundleHash
    List<std::string> Dependencies;  // including indirect ones
};

// The list of all bundles, a JSON file next to them.
struct BundleManifest {
    Map<std::string, BundleInfo> Bundles;
};

std::string BundleHash(std::string_view zip);  // changes with any byte of the file

}  // namespace bingo
