#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "foundation/Guard.h"

struct zip;

namespace bingo {

// The bytes of a file: a text, a table or anything else that its reader parses.
struct TextAsset {
    TextAsset(const std::string& file, std::string_view bytes) : File(file), Bytes(bytes) {}
    std::string File;  // its path or URL
    std::string Bytes;
};

// A file in memory that can be read as a Template, a TextAsset or any other T made as T(file, bytes).
class Asset {
  public:
    Asset(std::string file, std::string bytes) : _file(std::move(file)), _bytes(std::move(bytes)) {}

    // Returns the file as a T, made once and shared. If the constructor of T throws, logs that and returns
    // null.
    template <class T>
    std::shared_ptr<const T> As() {
        std::shared_ptr<const void>& object = _objects[typeid(T)];
        if (!object)
            Guard([&] { object = std::make_shared<const T>(_file, _bytes); });
        return std::static_pointer_cast<const T>(object);
    }

  private:
    std::string _file;
    std::string _bytes;
    std::map<std::type_index, std::shared_ptr<const void>> _objects;
};

// Files that ship together in a zip: those built into the game, or a bundle. Extensions are ignored, so no
// two files of a zip may differ only in theirs.
//
//     const Pack builtIn(BuiltInPack());
//     const auto popup = builtIn.Load<Template>("Templates/Screens/Popup_Error");
class Pack {
  public:
    explicit Pack(const std::string& zipFile);  // throws if it can't be read
    ~Pack();
    Pack(const Pack&) = delete;

    // Returns null if there is no such file, or if it is damaged, which is logged.
    std::shared_ptr<Asset> Load(std::string_view path) const;
    template <class T>
    std::shared_ptr<const T> Load(std::string_view path) const {
        const std::shared_ptr<Asset> asset = Load(path);
        return asset ? asset->As<T>() : nullptr;
    }
    std::vector<std::string> Files() const;  // with their extensions

  private:
    std::string Read(const std::string& file) const;

    zip* _zip;
    std::map<std::string, std::string, std::less<>> _files;  // by their paths without extension
};

// Return the folder of the game's programs, and content/ in it, whose zips hold the built-in files. Both end
// in a slash.
std::string ProgramFolder();
std::string ContentFolder();
std::string BuiltInPack();  // content/builtin.zip

}  // namespace bingo
