#include "online/clients/ItemTxClient.h"

#include <algorithm>
#include <limits>

#include "online/clients/ClientCache.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

// Returns the value for the key, or a null or empty result.
template <class Result>
Result Look(const auto& map, const auto& key) {
    const auto* const value = map.Find(key);
    return value ? Result(*value) : Result();
}

using Keys = ItemTxClientCacheKeys;

void SaveInstances(ClientCache& cache, const List<ItemInstanceDto>& instances) {
    cache.SavePartial(
        Keys::ITEMINSTANCE, instances, [](const ItemInstanceDto& instance) { return instance.id; },
        [](const ItemInstanceDto& a, const ItemInstanceDto& b) { return a.changeNumber > b.changeNumber; },
        [](const ItemInstanceDto& instance) { return instance.isDestroyed; });
}

// Saves the data in the response, and fills in missing data from the cache.
StartItemTxSystemResponse Complete(ClientCache& cache, StartItemTxSystemResponse start) {
    cache.SaveOrFill(Keys::ITEMDEF, start.itemDefs);
    cache.SaveOrFill(Keys::ITEMDEFTAG, start.itemDefTags);
    cache.SaveOrFill(Keys::ITEMDEF_ITEMDEFTAG, start.itemDef_itemDefTags);
    cache.SaveOrFill(Keys::ITEMTX, start.itemTxs);
    cache.SaveOrFill(Keys::ITEMTX_ITEMTXTAG, start.itemTx_itemTxTags);
    cache.SaveOrFill(Keys::ITEMTXTAG, start.itemTxTags);
    cache.SaveOrFill(Keys::ITEMTXPARAM, start.itemTxParams);
    if (!start.userItemInstances.empty())
        SaveInstances(cache, start.userItemInstances);
    cache.SaveCacheHash(start.txHash);
    start.userItemInstances =
        cache.Load<List<ItemInstanceDto>>(Keys::ITEMINSTANCE).value_or(List<ItemInstanceDto>());
    return start;
}

// The services expect the punctuation of JSON unescaped. All else is escaped, so that a "&" or "#" in a hash
// doesn't end the value.
std::string ToQueryValue(const ClientCache::CacheHash& hashes) {
    std::string value;
    for (const char c : ToJson(hashes))
        value += std::string_view(R"({}":,)").find(c) == value.npos ? EscapeUri({&c, 1}) : std::string(1, c);
    return value;
}

}  // namespace

// --- Updates ---

void ItemTxClient::CacheItemTxData(const StartItemTxSystemResponse& start) {
    if (_persistentCache)
        StartWith(Complete(*_persistentCache, start));
    else
        StartWith(start);
    OnItemTxCacheUpdated.Raise();
}

void ItemTxClient::StartWith(const StartItemTxSystemResponse& start) {
    if (!_cache)
        _cache.emplace(start);
    _cache->Link(start);

    _instancesById.clear();
    Apply(start.userItemInstances);
}

void ItemTxClient::UpdateUserCache(const ItemTxResponse& response) {
    if (response.txOutput)
        UpdateUserCache(*response.txOutput);
}

void ItemTxClient::UpdateUserCache(const ItemTxResponse::TxOutputDto& txOutput) {
    for (const auto& output : txOutput.txInstanceOutputs)
        UpdateUserItemInstanceCache(output.itemsChanged);
}

void ItemTxClient::UpdateUserItemInstanceCache(const List<ItemInstanceDto>& instances) {
    Apply(instances);
    if (_persistentCache && !instances.empty()) {
        SaveInstances(*_persistentCache, instances);
        ClientCache::CacheHash hash;
        hash[Keys::ITEMINSTANCE] = std::to_string(instances.front().changeNumber);
        _persistentCache->SaveCacheHash(hash);
    }
    OnItemTxCacheUpdated.Raise();
}

void ItemTxClient::Apply(const List<ItemInstanceDto>& instances) {
    for (ItemInstanceDto instance : instances) {
        if (const std::int64_t unbooked = CountUnbooked(instance.itemDef_id))
            instance.quantity = int(std::clamp<std::int64_t>(instance.quantity + unbooked, 0, INT32_MAX));
        if (instance.isDestroyed)
            _instancesById.Remove(instance.id);
        else if (ItemInstanceDto* const held = GetItemInstanceByItemId(instance.id))
            *held = instance;  // even if its change number is lower, since responses arrive in order
        else
            _instancesById[instance.id] = std::make_unique<ItemInstanceDto>(instance);
    }
    BuildLookupTables();
}

void ItemTxClient::UpdateExistingUserItemIntanceCache(const List<ItemInstanceDto>& instances) {
    for (auto instance = instances.rbegin(); instance != instances.rend(); ++instance)
        if (ItemInstanceDto* const held = GetItemInstanceByItemId(instance->id))
            Update(*held, *instance);
}

ItemInstanceDto& ItemTxClient::AddLocalItemInstance(const ItemInstanceDto& instance) {
    ItemInstanceDto& local = *_localInstances.emplace_back(std::make_unique<ItemInstanceDto>(instance));
    _instancesByItemDefId[local.itemDef_id].push_back(&local);
    return local;
}

void ItemTxClient::BuildLookupTables() {
    _instancesByItemDefId.clear();
    _instancesByTag.clear();
    _localInstances.clear();
    for (const auto& [id, instance] : _instancesById) {
        _instancesByItemDefId[instance->itemDef_id].push_back(instance.get());
        for (const ItemDef_itemDefTagDto& link : GetTagsForItemDefByItemDefId(instance->itemDef_id))
            _instancesByTag[link.itemDefTag_id].push_back(instance.get());
    }
}

// --- Requests ---

void ItemTxClient::Start() {
    ItemTxSystemStart()
        .WithSuccessHandler([this](const StartItemTxSystemResponse& start) { CacheItemTxData(start); })
        .Execute();
}

ServiceRequest<StartItemTxSystemResponse> ItemTxClient::ItemTxSystemStart() {
    auto request = _factory.Call<StartItemTxSystemRequest>();
    if (const auto hashes = _persistentCache ? _persistentCache->LoadCacheHash() : std::nullopt)
        request.WithQueryString("txHash=" + ToQueryValue(*hashes));
    return request;
}

ServiceRequest<ItemTxResponse> ItemTxClient::RunItemTx(std::int64_t txId, std::int32_t txVersion,
                                                       const Map<std::int64_t, ItemTxParamInput>& input,
                                                       std::int32_t txRunCount) {
    return _factory.Call(RunItemTxRequest{std::to_string(txId), txVersion, input, txRunCount})
        .WithSuccessHandler([this](const ItemTxResponse& response) { UpdateUserCache(response); });
}

ServiceRequest<GetInventoryResponse> ItemTxClient::GetInventory() {
    return _factory.Call<GetInventoryRequest>();
}

// --- Instances ---

std::int32_t ItemTxClient::GetItemDefQuantity(std::int64_t itemDefId) const {
    using Limits = std::numeric_limits<std::int32_t>;
    std::int64_t quantity = 0;
    for (const ItemInstanceDto* const instance : GetItemInstancesFromItemDefId(itemDefId))
        quantity += instance->quantity;
    return std::int32_t(std::clamp<std::int64_t>(quantity, Limits::min(), Limits::max()));
}

ItemInstanceDto* ItemTxClient::GetFirstItemInstanceFromItemDefId(std::int64_t itemDefId) const {
    const Instances instances = GetItemInstancesFromItemDefId(itemDefId);
    return instances.empty() ? nullptr : instances.front();
}

ItemInstanceDto* ItemTxClient::GetItemInstanceByItemId(std::int64_t instanceId) const {
    const auto* const held = _instancesById.Find(instanceId);
    return held ? held->get() : nullptr;
}

ItemTxClient::Instances ItemTxClient::GetItemInstancesFromItemDefId(std::int64_t itemDefId) const {
    return Look<Instances>(_instancesByItemDefId, itemDefId);
}

ItemTxClient::Instances ItemTxClient::GetItemInstancesByTag(std::int64_t itemDefTagId) const {
    return Look<Instances>(_instancesByTag, itemDefTagId);
}

// --- Definitions ---

const ItemTxCache::ItemDef* ItemTxClient::GetItemDef(std::int64_t itemDefId) const {
    return _cache ? Look<const ItemTxCache::ItemDef*>(_cache->itemDefsByIdMap, itemDefId) : nullptr;
}

const ItemTxCache::ItemDef* ItemTxClient::GetItemDef(std::string_view name) const {
    return _cache ? Look<const ItemTxCache::ItemDef*>(_cache->itemDefsByNameMap, name) : nullptr;
}

std::span<const ItemDef_itemDefTagDto> ItemTxClient::GetTagsForItemDefByItemDefId(
    std::int64_t itemDefId) const {
    if (const ItemTxCache::ItemDef* const itemDef = GetItemDef(itemDefId))
        return itemDef->tags;
    return {};
}

bool ItemTxClient::HasItemDefTagId(std::int64_t itemDefId, std::int64_t tagId) const {
    return std::ranges::count(GetTagsForItemDefByItemDefId(itemDefId), tagId,
                              &ItemDef_itemDefTagDto::itemDefTag_id) > 0;
}

// --- Transactions ---

std::vector<ItemTxParamDto> ItemTxClient::GetItemTxParamsFromId(std::int64_t paramId) const {
    return SelectParams(&ItemTxParamDto::id, paramId);
}

std::vector<ItemTxParamDto> ItemTxClient::GetItemTxParamsFromItemTxId(std::int64_t itemTxId) const {
    return SelectParams(&ItemTxParamDto::itemTx_id, itemTxId);
}

std::vector<ItemTxParamDto> ItemTxClient::SelectParams(std::int64_t ItemTxParamDto::* key,
                                                       std::int64_t id) const {
    std::vector<ItemTxParamDto> params;
    if (_cache)
        std::ranges::copy_if(_cache->itemTxParams, std::back_inserter(params),
                             [&](const ItemTxParamDto& param) { return param.*key == id; });
    return params;
}

ItemTxCache::Selection ItemTxClient::GetItemTxsByItemDefId(std::int64_t itemDefId,
                                                           const List<std::int64_t>& txTags) const {
    return Select([&](const ItemTxDto& itemTx) { return itemTx.itemDef_id == itemDefId; }, txTags);
}

ItemTxCache::Selection ItemTxClient::GetItemTxsByItemDefTag(std::int64_t itemDefTagId,
                                                            const List<std::int64_t>& txTags) const {
    return Select([&](const ItemTxDto& itemTx) { return itemTx.itemDefTag_id == itemDefTagId; }, txTags);
}

ItemTxCache::Selection ItemTxClient::GetItemTxsByItemTxTag(std::int64_t txTag) const {
    return Select([](const ItemTxDto&) { return true; }, {txTag});
}

ItemTxCache::Selection ItemTxClient::Select(const std::function<bool(const ItemTxDto&)>& isWanted,
                                            const List<std::int64_t>& txTags) const {
    Selection selection;
    if (!_cache)
        return selection;

    for (const ItemTxCache::ItemTx& itemTx : _cache->itemTxs) {
        const auto hasTag = [&](std::int64_t tag) {
            return std::ranges::count(itemTx.tags, tag, &ItemTx_itemTxTagDto::itemTxTag_id) > 0;
        };
        if (!isWanted(itemTx) || !std::ranges::all_of(txTags, hasTag))
            continue;
        selection.itemTxs.push_back(&itemTx);
        if (const ItemTxCache::ItemDef* const itemDef = GetItemDef(itemTx.itemDef_id))
            selection.itemDefs.push_back(itemDef);
    }
    return selection;
}

}  // namespace bingo
