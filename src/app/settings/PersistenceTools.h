#pragma once
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"

// Single records in JSON files. Errors of reading and writing are logged, and the game continues without the
// file.
namespace bingo::PersistenceTools {

// Returns whether a file was deleted.
inline bool TryDelete(const std::filesystem::path& file) {
    std::error_code failure;
    return std::filesystem::remove(file, failure);
}

// Returns nothing if the file is missing, damaged or unreadable. Deletes a damaged or unreadable file.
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

// Returns false if saving fails. The previous file remains then.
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
