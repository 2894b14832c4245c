#include "app/SceneObjectPool.h"

#include <algorithm>

namespace bingo {

FIELDS(BnSceneObjectPoolDto, Key, AssetPath, Capacity, CountStart, Group)

namespace {

// One of six piles, the larger the more there is.
std::string FindPile(std::string name, std::int64_t quantity, const std::array<std::int64_t, 5>& limits) {
    return name += char('A' + (std::ranges::upper_bound(limits, quantity) - limits.begin()));
}

}  // namespace

SceneObjectPool::SceneObjectPool(Scene& scene, ResourceFacade& resources)
    : _resources(resources), _root(scene.Root.AddChild("SceneObjectPool")) {
    _root.SetActive(false);
    _root.SurvivesSceneChange = true;
}

void SceneObjectPool::DoLoadInit(const std::vector<BnSceneObjectPoolDto>& definitions) {
    for (const BnSceneObjectPoolDto& definition : definitions) {
        const auto [entry, isNew] = _pools.try_emplace(definition.Key, Pool{definition, {}});
        if (!isNew)
            continue;
        Pool& pool = entry->second;
        pool.Objects.resize(std::max({definition.Capacity, definition.CountStart, 1}));
        _resources.Load(definition.AssetPath, [this, &pool] {
            for (int i = 0; i < pool.Definition.CountStart; ++i)
                if (!pool.Objects[i])
                    pool.Objects[i] = MakePooled(pool);
        });
    }
}

void SceneObjectPool::DoLoadInitDirect() {
    std::vector<BnSceneObjectPoolDto> definitions;
    for (const std::string name : {"Exception", "Error", "Message", "Confirm", "AccountVerifyAge"})
        definitions.push_back({.Key = "Popup" + name,
                               .AssetPath = "Builtin/Templates/Screens/Popup_" + name + ".template",
                               .Capacity = 1});
    DoLoadInit(definitions);
}

SceneObject* SceneObjectPool::TakeObject(std::string_view name) {
    Pool* const pool = FindPool(name);
    if (!pool)
        return nullptr;
    Ref<SceneObject>& object = pool->Objects[pool->Next];
    pool->Next = (pool->Next + 1) % pool->Objects.size();
    if (!object)
        object = MakePooled(*pool);
    if (object)
        SceneObjectTools::Unparent(*object);
    return object.Get();
}

SceneObject* SceneObjectPool::SetObject(std::string_view name, SceneObject& parent, bool isAwake) {
    SceneObject* const object = TakeObject(name);
    return object ? &SceneObjectTools::SetObject(parent, *object, isAwake) : nullptr;
}

SceneObject* SceneObjectPool::SetClone(std::string_view name, SceneObject& parent) {
    Pool* const pool = FindPool(name);
    SceneObject* const clone = pool ? Make(*pool, _root) : nullptr;
    return clone ? &SceneObjectTools::SetObject(parent, *clone) : nullptr;
}

bool SceneObjectPool::ReturnObject(SceneObject& object) {
    if (!_pooledIds.contains(object.Id))
        return false;
    object.SetActive(false);
    object.SetParent(_root);
    return true;
}

int SceneObjectPool::ReturnAll(std::string_view name) {
    Pool* const pool = FindPool(name);
    return pool ? int(std::ranges::count_if(
                      pool->Objects,
                      [&](const Ref<SceneObject>& object) { return object && ReturnObject(*object); }))
                : 0;
}

void SceneObjectPool::ReturnAllByGroup(BingoSceneObjectPoolGroup group) {
    for (const auto& [name, pool] : _pools)
        if (pool.Definition.Group & int(group))
            ReturnAll(name);
}

SceneObjectPool::Pool* SceneObjectPool::FindPool(std::string_view name) {
    const auto found = _pools.find(name);
    if (found != _pools.end())
        return &found->second;
    LogWarning("There is no pool of scene objects named " + std::string(name));
    return nullptr;
}

SceneObject* SceneObjectPool::Make(const Pool& pool, SceneObject& parent) {
    const auto source = _resources.Get<Template>(pool.Definition.AssetPath);
    if (source)
        return &source->Instantiate(parent);
    LogWarning("pool " + pool.Definition.Key + ": there is no template " + pool.Definition.AssetPath);
    return nullptr;
}

SceneObject* SceneObjectPool::MakePooled(const Pool& pool) {
    SceneObject* const object = Make(pool, _root);
    if (object) {
        object->SetActive(false);
        _pooledIds.insert(object->Id);
    }
    return object;
}

std::string SceneObjectPool::GetDiamondsIconKey(std::int64_t quantity) {
    return FindPile("StoreIconHard", quantity, {500, 1050, 2250, 6000, 13500});
}

std::string SceneObjectPool::GetTreatsIconKey(std::int64_t quantity) {
    return FindPile("StoreIconSoft", quantity, {9, 15, 30, 45, 60});
}

}  // namespace bingo
