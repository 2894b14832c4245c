#pragma once
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"

// Single records kept as JSON files. What goes wrong is logged, and play goes on without the file.
namespace bingo::PersistenceTools {

// False when there was nothing to delete.
inline bool TryDelete(const std::filesystem::path& file) {
    std::error_code failure;
    return std::filesystem::remove(file, failure);
}

// None when the file is missing, or damaged: then it is deleted too.
template <class T>
std::optional<T> TryLoadObject(const std::filesystem::path& file) {
    try {
        if (const auto json = ReadFile(file))
            return FromJson<T>(*json);
    } catch (const std::exception& error) {
        LogWarning(file.string() + " is dropped: " + error.what());
        TryDelete(file);
    }
    return std::nullopt;
}

// When it fails, what was saved before is still there.
template <class T>
bool TrySaveObject(const std::filesystem::path& file, const T& data) {
    try {
        WriteFile(file, ToJson(data));
        return true;
    } catch (const std::exception& error) {
        LogWarning(std::string("Not saved: ") + error.what());
        return false;
    }
}

}  // namespace bingo::PersistenceTools
