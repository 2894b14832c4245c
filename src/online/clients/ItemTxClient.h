#pragma once
#include <span>

#include "foundation/Event.h"
#include "online/clients/ItemTxCache.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ClientCache;
class RequestFactory;

// The store of the player's items. Every response that changes them must be applied here.
//
// Before the start and for unknown ids, queries return null, 0 or an empty list. Each instance is a single
// object that is updated in place, and is valid until it is destroyed or the next start. Lists of instances
// are only valid until the next change.
class ItemTxClient {
  public:
    using Instances = std::span<ItemInstanceDto* const>;
    using Selection = ItemTxCache::Selection;

    // With a `persistentCache`, the services may omit unchanged data from the start response. Exceptions of
    // the cache propagate.
    explicit ItemTxClient(RequestFactory& factory, ClientCache* persistentCache = nullptr)
        : _factory(factory), _persistentCache(persistentCache) {}

    // Replaces all instances, but keeps the definitions of the first start.
    void CacheItemTxData(const StartItemTxSystemResponse& start);
    bool IsInitialized() const { return _cache.has_value(); }
    float ServerTimeDiff = 0;  // in seconds; unused

    void UpdateUserCache(const ItemTxResponse& response);
    void UpdateUserCache(const ItemTxResponse::TxOutputDto& txOutput);
    void UpdateUserItemInstanceCache(const List<ItemInstanceDto>& instances);
    Event<> OnItemTxCacheUpdated;  // after a start or an update above
    // Returns the changes of an item that the services have still to book, and that responses leave out.
    std::function<std::int64_t(std::int64_t itemDefId)> CountUnbooked = [](std::int64_t) { return 0; };

    // Updates existing instances only, without raising OnItemTxCacheUpdated.
    void UpdateExistingUserItemIntanceCache(const List<ItemInstanceDto>& instances);
    // Adds an instance that the services don't know yet, without raising OnItemTxCacheUpdated. Only queries
    // by definition find it, and the next update destroys it.
    ItemInstanceDto& AddLocalItemInstance(const ItemInstanceDto& instance);

    // Requests
    void Start();
    ServiceRequest<StartItemTxSystemResponse> ItemTxSystemStart();
    ServiceRequest<ItemTxResponse> RunItemTx(std::int64_t txId, std::int32_t txVersion,  // -1: any
                                             const Map<std::int64_t, ItemTxParamInput>& input,
                                             std::int32_t txRunCount);
    ServiceRequest<GetInventoryResponse> GetInventory();

    // Instances
    std::int32_t GetItemDefQuantity(std::int64_t itemDefId) const;  // the total of all instances
    ItemInstanceDto* GetFirstItemInstanceFromItemDefId(std::int64_t itemDefId) const;
    ItemInstanceDto* GetItemInstanceByItemId(std::int64_t instanceId) const;
    Instances GetItemInstancesFromItemDefId(std::int64_t itemDefId) const;
    Instances GetItemInstancesByTag(std::int64_t itemDefTagId) const;

    // Definitions
    const ItemTxCache::ItemDef* GetItemDef(std::int64_t itemDefId) const;
    const ItemTxCache::ItemDef* GetItemDef(std::string_view name) const;
    std::span<const ItemDef_itemDefTagDto> GetTagsForItemDefByItemDefId(std::int64_t itemDefId) const;
    bool HasItemDefTagId(std::int64_t itemDefId, std::int64_t tagId) const;

    // Transactions. If tags are given, only those with all of the tags.
    const ItemTxCache* GetItemTxs() const { return _cache ? &*_cache : nullptr; }
    std::vector<ItemTxParamDto> GetItemTxParamsFromId(std::int64_t paramId) const;
    std::vector<ItemTxParamDto> GetItemTxParamsFromItemTxId(std::int64_t itemTxId) const;
    Selection GetItemTxsByItemDefId(std::int64_t itemDefId, const List<std::int64_t>& txTags = {}) const;
    Selection GetItemTxsByItemDefTag(std::int64_t itemDefTagId, const List<std::int64_t>& txTags = {}) const;
    Selection GetItemTxsByItemTxTag(std::int64_t txTag) const;

  private:
    void StartWith(const StartItemTxSystemResponse& start);
    void Apply(const List<ItemInstanceDto>& instances);
    void BuildLookupTables();
    std::vector<ItemTxParamDto> SelectParams(std::int64_t ItemTxParamDto::* key, std::int64_t id) const;
    Selection Select(const std::function<bool(const ItemTxDto&)>& isWanted,
                     const List<std::int64_t>& txTags) const;

    RequestFactory& _factory;
    ClientCache* _persistentCache;
    std::optional<ItemTxCache> _cache;
    XDictionary<std::int64_t, std::unique_ptr<ItemInstanceDto>> _instancesById;
    std::vector<std::unique_ptr<ItemInstanceDto>> _localInstances;
    XDictionary<std::int64_t, std::vector<ItemInstanceDto*>> _instancesByItemDefId;
    XDictionary<std::int64_t, std::vector<ItemInstanceDto*>> _instancesByTag;
};

}  // namespace bingo
