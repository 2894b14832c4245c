#include "platform/system/Resources.h"

#include <fmt/format.h>
#include <zip.h>

#include <filesystem>
#include <stdexcept>

#include "platform/system/AssetManifest.h"

namespace bingo {
Pack::Pack(const std::string& zipFile) {
    int code = 0;
    _zip = zip_open(zipFile.c_str(), ZIP_RDONLY, &code);
    if (!_zip) {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        const std::string reason = zip_error_strerror(&error);
        zip_error_fini(&error);
        throw std::runtime_error(zipFile + ": " + reason);
    }
    for (zip_int64_t i = 0; i < zip_get_num_entries(_zip, 0); ++i) {
        const std::string file = zip_get_name(_zip, i, 0);
        _files.emplace(WithoutExtension(file), file);
    }
}

Pack::~Pack() {
    zip_discard(_zip);
}

std::shared_ptr<Asset> Pack::Load(std::string_view path) const {
    auto found = _files.find(path);
    if (found == _files.end())
        found = _files.find(WithoutExtension(path));
    std::shared_ptr<Asset> asset;
    if (found != _files.end())
        Guard([&] { asset = std::make_shared<Asset>(found->second, Read(found->second)); });
    return asset;
}

std::string Pack::Read(const std::string& file) const {
    constexpr zip_uint64_t MaxMegabytes = 64;  // a zip can claim any size
    zip_stat_t about;
    const bool isKnown = zip_stat(_zip, file.c_str(), 0, &about) == 0;
    if (isKnown && about.size > MaxMegabytes << 20)
        throw std::runtime_error(
            fmt::format("{}: has {} bytes, at most {} MB are read", file, about.size, MaxMegabytes));
    zip_file_t* const opened = isKnown ? zip_fopen(_zip, file.c_str(), 0) : nullptr;
    if (!opened)
        throw std::runtime_error(file + ": " + zip_strerror(_zip));
    std::string bytes(about.size, '\0');
    char end = 0;  // the checksum is compared only on reading past the end
    const bool isWhole = zip_fread(opened, bytes.data(), bytes.size()) == zip_int64_t(bytes.size()) &&
                         zip_fread(opened, &end, 1) == 0;
    const std::string reason = zip_file_strerror(opened);
    zip_fclose(opened);
    if (!isWhole)
        throw std::runtime_error(file + ": " + reason);
    return bytes;
}

std::vector<std::string> Pack::Files() const {
    std::vector<std::string> files;
    for (const auto& [path, file] : _files)
        files.push_back(file);
    return files;
}

std::string ProgramFolder() {
    std::error_code failure;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", failure);
    return failure ? "./" : program.parent_path().string() + "/";
}

std::string ContentFolder() {
    return ProgramFolder() + "content/";
}

std::string BuiltInPack() {
    return ContentFolder() + "builtin.zip";
}

}  // namespace bingo
