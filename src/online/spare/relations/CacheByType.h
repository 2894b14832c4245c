#pragma once
#include "online/clients/ClientCache.h"

namespace bingo {

// The invitations or relations of a player, and the limit of each type. Only Start saves the records; later
// changes aren't saved.
template <class Record, std::int64_t Record::* Type>
class CacheByType {
  public:
    using Records = XDictionary<std::int64_t, Record>;  // by id
    using Groups = XDictionary<std::int64_t, Records>;  // by type
    using Limits = XDictionary<std::int64_t, std::int64_t>;

    CacheByType(ClientCache* persistentCache, std::string key)
        : _persistentCache(persistentCache), _key(std::move(key)) {}

    // Replaces all records. If `records` is absent, loads the saved list.
    void Start(List<Record> records, Limits limits, const ClientCache::CacheHash& cacheHashes) {
        if (_persistentCache && records.IsAbsent()) {
            records = _persistentCache->Load<List<Record>>(_key).value_or(records);
        } else if (_persistentCache) {
            _persistentCache->Save(_key, records);
            _persistentCache->SaveCacheHash(cacheHashes);
        }
        _limits = std::move(limits);
        _byId.clear();
        _byType.clear();
        AddOrUpdate(records);
        for (const std::int64_t type : _limits.Keys())
            if (!_byType.ContainsKey(type))
                _byType.Add(type, {});
    }
    std::optional<ClientCache::CacheHash> GetCacheHashes() const {
        return _persistentCache ? _persistentCache->LoadCacheHash() : std::nullopt;
    }

    void AddOrUpdate(Record record) {  // by value, since it may be one of the stored records
        _byId[record.id] = record;
        _byType[record.*Type][record.id] = record;
    }
    void AddOrUpdate(const List<Record>& records) {
        for (const Record& record : records)
            AddOrUpdate(record);
    }
    void Remove(Record record) {
        _byId.Remove(record.id);
        if (Records* const group = _byType.Find(record.*Type))
            group->Remove(record.id);
    }
    void Remove(const List<Record>& records) {
        for (const Record& record : records)
            Remove(record);
    }
    void UpdateLimit(std::int64_t type, std::int64_t limit) { _limits[type] = limit; }

    void RefreshType(std::int64_t type, const List<Record>& records, std::int64_t limit) {
        Records& group = _byType[type];
        for (const std::int64_t id : group.Keys())
            _byId.Remove(id);
        group.clear();
        for (const Record& record : records)
            _byId[record.id] = group[record.id] = record;
        UpdateLimit(type, limit);
    }

    void Flush() {  // Find still works afterwards
        _byType.clear();
        _limits.clear();
    }

    const Record* Find(std::int64_t id) const { return _byId.Find(id); }  // valid until the next change
    const Groups& All() const { return _byType; }
    List<Record> OfType(std::int64_t type) const {  // absent for an unknown type
        const Records* const group = _byType.Find(type);
        if (!group)
            return {};
        std::vector<Record> records;
        for (const Record& record : group->Values())
            records.push_back(record);
        return records;
    }
    std::int64_t Limit(std::int64_t type) const {
        const std::int64_t* const limit = _limits.Find(type);
        return limit ? *limit : 0;
    }

  private:
    ClientCache* _persistentCache;
    std::string _key;
    Records _byId;
    Groups _byType;
    Limits _limits;
};

}  // namespace bingo
