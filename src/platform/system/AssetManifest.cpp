#include "platform/system/AssetManifest.h"

#include <algorithm>

#include "foundation/fields/Fields.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"

namespace bingo {
namespace {

constexpr auto None = std::string_view::npos;

// Returns where the path goes on after the folder, or None.
std::size_t FindAfterFolder(std::string_view path, std::string_view folder) {
    for (auto at = path.find(folder); at != None; at = path.find(folder, at + 1)) {
        const auto end = at + folder.size();
        if ((at == 0 || path[at - 1] == '/') && path.substr(end, 1) == "/")
            return end + 1;
    }
    return None;
}

}  // namespace

std::string_view WithoutExtension(std::string_view path) {
    const auto dot = path.rfind('.');
    const bool hasExtension = dot != None && path.find('/', dot) == None;
    return hasExtension ? path.substr(0, dot) : path;
}

FIELDS(BundleInfo, Hash, Dependencies)
FIELDS(BundleManifest, Bundles)

AssetManifest::AssetManifest(std::string assetPath) : AssetPath(std::move(assetPath)) {
    const std::string_view path = WithoutExtension(AssetPath);
    const auto lastSlash = path.rfind('/');
    Name = path.substr(lastSlash == None ? 0 : lastSlash + 1);
    Extension = AssetPath.substr(path.size());

    const auto builtIn = FindAfterFolder(path, "Builtin");
    if (builtIn != None)
        ResourcePath = path.substr(builtIn);

    if (FindAfterFolder(path, "Bundles") != None) {
        const std::string_view folders = path.substr(0, lastSlash);
        BundleName = folders.substr(folders.rfind('/') + 1);  // all of it if there is no slash
        std::ranges::transform(BundleName, BundleName.begin(),
                               [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; });
    }
}

std::string BundleHash(std::string_view zip) {
    return ToHexString(Sha256Hash(zip));
}

}  // namespace bingo
