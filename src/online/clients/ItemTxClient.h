#pragma once
#include <span>

#include "foundation/Event.h"
#include "online/clients/ItemTxCache.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ClientCache;
class RequestFactory;

// The one place that holds what the player owns. Every answer that changes any of it ends here.
//
// Before the start, and for what it doesn't know, a query gives null, 0 or nothing. An instance is one
// object, however it was found, and changes in place. It lasts until it is destroyed or the next start; a
// list of instances only until the next update.
class ItemTxClient {
  public:
    using Instances = std::span<ItemInstanceDto* const>;
    using Selection = ItemTxCache::Selection;

    // With a `persistentCache` the services may leave out of a start what has not changed. Its errors reach
    // the caller.
    explicit ItemTxClient(RequestFactory& factory, ClientCache* persistentCache = nullptr)
        : _factory(factory), _persistentCache(persistentCache) {}

    // Replaces all instances. The definitions of the first start hold for the run.
    void CacheItemTxData(const StartItemTxSystemResponse& start);
    bool IsInitialized() const { return _cache.has_value(); }
    float ServerTimeDiff = 0;  // in seconds, for its users to keep

    void UpdateUserCache(const ItemTxResponse& response);
    void UpdateUserCache(const ItemTxResponse::TxOutputDto& txOutput);
    void UpdateUserItemInstanceCache(const List<ItemInstanceDto>& instances);
    Event<> OnItemTxCacheUpdated;  // after the start and those three

    // These two tell nobody. The first one neither adds nor removes.
    void UpdateExistingUserItemIntanceCache(const List<ItemInstanceDto>& instances);
    // One that the services don't know yet: it is found only by its definition, and only until the next
    // update.
    ItemInstanceDto& AddLocalItemInstance(const ItemInstanceDto& instance);

    // Requests
    void Start();
    ServiceRequest<StartItemTxSystemResponse> ItemTxSystemStart();
    ServiceRequest<ItemTxResponse> RunItemTx(std::int64_t txId, std::int32_t txVersion,  // -1: any
                                             const Map<std::int64_t, ItemTxParamInput>& input,
                                             std::int32_t txRunCount);
    ServiceRequest<GetInventoryResponse> GetInventory();

    // Instances
    std::int32_t GetItemDefQuantity(std::int64_t itemDefId) const;  // of all its instances
    ItemInstanceDto* GetFirstItemInstanceFromItemDefId(std::int64_t itemDefId) const;
    ItemInstanceDto* GetItemInstanceByItemId(std::int64_t instanceId) const;
    Instances GetItemInstancesFromItemDefId(std::int64_t itemDefId) const;
    Instances GetItemInstancesByTag(std::int64_t itemDefTagId) const;

    // Definitions
    const ItemTxCache::ItemDef* GetItemDef(std::int64_t itemDefId) const;
    const ItemTxCache::ItemDef* GetItemDef(std::string_view name) const;
    std::span<const ItemDef_itemDefTagDto> GetTagsForItemDefByItemDefId(std::int64_t itemDefId) const;
    bool HasItemDefTagId(std::int64_t itemDefId, std::int64_t tagId) const;

    // Transactions. Where tags are given, those that have all of them.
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
