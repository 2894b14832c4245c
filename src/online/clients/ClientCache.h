#pragma once
#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/saving/AntiTamperPersistor.h"

namespace bingo {

struct LoginResponse;

// Keeps the data of clients on disk, separately for each user. Load throws if an entry was tampered with or
// can't be read as a T.
class ClientCache {
  public:
    using CacheHash = Map<std::string, Text>;  // the version of each stored table

    ClientCache(const Text& userId, const std::filesystem::path& saveToPath);  // throws if userId is invalid
    ClientCache(const ClientCache&) = delete;
    void OnUserLogin(const LoginResponse& login);

    template <class T>
    std::optional<T> Load(std::string_view key) const {
        const std::optional<std::string> json = _persistor.Load(_userId, key);
        return json && !json->empty() ? std::optional(FromJson<T>(*json)) : std::nullopt;
    }
    template <class T>
    void Save(std::string_view key, const T& data) {  // absent data leaves the entry as it is
        if (const std::string json = ToJson(data); json != "null")
            _persistor.Save(_userId, key, json);
    }

    template <class Table>
    void SaveOrFill(std::string_view key, Table& table) {  // saves the table, or loads it if absent
        if (table.IsAbsent())
            table = Load<Table>(key).value_or(Table());
        else
            Save(key, table);
    }

    // Merges records into a stored list, keeping the newer one of each key. If `delta` repeats a key, only
    // its last record counts. If nothing is stored yet, stores all of `delta`, even deleted records.
    template <class T>
    void SavePartial(std::string_view key, const List<T>& delta, const auto& getUniqueKey,
                     const auto& isNewer, const auto& isDeleted) {
        if (delta.IsAbsent())
            throw std::invalid_argument("You must provide a delta and all lambdas!!!!!!");
        if (delta.empty())
            return;
        const List<T> stored = Load<List<T>>(key).value_or(List<T>());
        if (stored.empty())
            return Save(key, delta);

        XDictionary<std::decay_t<decltype(getUniqueKey(delta[0]))>, T> records, changes;
        for (const T& record : stored)
            records[getUniqueKey(record)] = record;
        for (const T& record : delta)
            changes[getUniqueKey(record)] = record;
        for (const auto& [id, change] : changes) {
            if (const T* const held = records.Find(id); !held || isNewer(change, *held))
                records[id] = change;
            if (isDeleted(records[id]))
                records.Remove(id);
        }
        List<T> merged = std::vector<T>();
        for (const auto& [id, record] : records)
            merged.push_back(record);
        Save(key, merged);
    }

    std::optional<CacheHash> LoadCacheHash() const;
    void SaveCacheHash(const CacheHash& cacheHash);  // keeps the hashes of other tables

  private:
    std::int64_t _userId;
    DirectoryPersistor _files;
    AntiTamperPersistor _persistor{_files};
};

}  // namespace bingo
