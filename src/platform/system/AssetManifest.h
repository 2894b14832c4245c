#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

std::string_view WithoutExtension(std::string_view path);

// Where the asset of a path lies, which its folders tell: "Bundles/Builtin/Data/Rooms.csv" is in the bundle
// "data", the folder that holds it, and also built in as "Data/Rooms".
struct AssetManifest {
    explicit AssetManifest(std::string assetPath);

    std::string AssetPath;
    std::string BundleName;    // empty when it is in none
    std::string ResourcePath;  // empty when it is not built in
    std::string Name;
    std::string Extension;  // with its dot; empty when the path has none

    bool IsBundle() const { return !BundleName.empty(); }
    bool IsResource() const { return !ResourcePath.empty(); }
    bool IsLoadable() const { return IsBundle() || IsResource(); }
};

// What is known of a bundle before it is there.
struct BundleInfo {
    Text Hash;                       // see BundleHash
    List<std::string> Dependencies;  // and theirs
};

// Lies beside the bundles as JSON.
struct BundleManifest {
    Map<std::string, BundleInfo> Bundles;
};

std::string BundleHash(std::string_view zip);  // changes with any byte of the file

}  // namespace bingo
