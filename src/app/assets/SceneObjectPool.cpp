#include "app/assets/SceneObjectPool.h"

#include <algorithm>

namespace bingo {

FIELDS(BnSceneObjectPoolDto, Key, AssetPath, Capacity, CountStart, Group)

namespace {

constexpr int MaxObjects = 1000;  // in one pool

// Returns one of six icons, from "A" for few to "F" for many.
std::string GetIconKey(std::string name, std::int64_t quantity, const std::array<std::int64_t, 5>& limits) {
    return name += char('A' + (std::ranges::upper_bound(limits, quantity) - limits.begin()));
}

}  // namespace

SceneObjectPool::SceneObjectPool(Scene& scene, ResourceFacade& resources)
    : _resources(resources), _root(scene.Root.AddChild("SceneObjectPool")) {
    _root.SetActive(false);
    _root.SurvivesSceneChange = true;
}

void SceneObjectPool::DoLoadInit(const std::vector<BnSceneObjectPoolDto>& definitions) {
    _queued.insert(_queued.end(), definitions.begin(), definitions.end());
    _countLoading += int(definitions.size());
    for (const BnSceneObjectPoolDto& definition : definitions)
        _resources.Load(definition.AssetPath, [this](bool) {
            if (--_countLoading == 0)
                CreatePoolsBatched();
        });
}

void SceneObjectPool::DoLoadInitDirect() {
    std::vector<BnSceneObjectPoolDto> definitions;
    for (const std::string name : {"Exception", "Error", "Message", "Confirm", "AccountVerifyAge"})
        definitions.push_back({.Key = "Popup" + name,
                               .AssetPath = "Builtin/Templates/Screens/Popup_" + name + ".template",
                               .Capacity = 1});
    DoLoadInit(definitions);
}

// Called once all templates are loaded, since one may use another.
void SceneObjectPool::CreatePoolsBatched() {
    for (const BnSceneObjectPoolDto& definition : std::exchange(_queued, {})) {
        BnSceneObjectPoolDto& known = _definitions[definition.Key];
        known.AssetPath = definition.AssetPath;
        known.Group |= definition.Group;
        if (!GetPool(definition.Key))
            Guard([&] { CreateObjects(definition); });
    }
}

void SceneObjectPool::CreateObjects(const BnSceneObjectPoolDto& definition) {
    const auto source = _resources.Get<Template>(definition.AssetPath);
    if (!source)
        return;  // TakeObject logs this

    Pool& pool = _pools[definition.Key];
    pool.KeyName = definition.Key;
    pool.Template = source;
    const int wanted = std::max({definition.Capacity, definition.CountStart, 1});
    if (wanted > MaxObjects)
        LogWarning("pool " + definition.Key + ": " + std::to_string(wanted) +
                   " objects are too many; using " + std::to_string(MaxObjects));
    const int capacity = std::min(wanted, MaxObjects);
    pool.Capacity = capacity;
    pool._objects.resize(definition.CountStart > 0 ? std::min(definition.CountStart, capacity) : capacity);
    if (definition.CountStart > 0)
        for (Ref<SceneObject>& object : pool._objects)
            object = &MakePooled(pool);
}

const SceneObjectPool::Pool* SceneObjectPool::GetPool(std::string_view name) const {
    const auto found = _pools.find(name);
    return found == _pools.end() ? nullptr : &found->second;
}

SceneObject* SceneObjectPool::TakeObject(std::string_view name) {
    Pool* const pool = FindPoolOrWarn(name);
    if (!pool)
        return nullptr;
    Ref<SceneObject>& object = pool->_objects[pool->_next];
    pool->_next = (pool->_next + 1) % pool->_objects.size();
    if (!object)
        object = &MakePooled(*pool);  // one at a time: creating all at the first call would delay the match
    SceneObjectTools::Unparent(*object);
    return object.Get();
}

SceneObject* SceneObjectPool::SetObject(std::string_view name, SceneObject& parent, bool isAwake) {
    SceneObject* const object = TakeObject(name);
    return object ? &SceneObjectTools::SetObject(parent, *object, isAwake) : nullptr;
}

SceneObject* SceneObjectPool::SetClone(std::string_view name, SceneObject& parent) {
    const Pool* const pool = FindPoolOrWarn(name);
    return pool ? SetClone(*pool->Template, parent) : nullptr;
}

// Creates the clone below the hidden root, so that it becomes active only in its place.
SceneObject* SceneObjectPool::SetClone(const Template& source, SceneObject& parent) {
    return &SceneObjectTools::SetObject(parent, source.Instantiate(_root));
}

bool SceneObjectPool::ReturnObject(SceneObject& object) {
    if (!_pooledIds.contains(object.Id))
        return false;
    object.SetActive(false);
    object.SetParent(_root);
    return true;
}

int SceneObjectPool::ReturnAll(std::string_view name) {
    const Pool* const pool = GetPool(name);
    if (!pool)
        return 0;
    int count = 0;
    for (const Ref<SceneObject>& object : pool->_objects)
        count += object && ReturnObject(*object);
    return count;
}

void SceneObjectPool::ReturnAllByGroup(BingoSceneObjectPoolGroup group) {
    for (const auto& [name, definition] : _definitions)
        if (definition.Group & int(group))
            ReturnAll(name);
}

void SceneObjectPool::Reset() {
    for (const auto& [name, pool] : _pools)
        for (const Ref<SceneObject>& object : pool._objects)
            if (object)
                object->Destroy();
    _pools.clear();
    _pooledIds.clear();
    _definitions.clear();
}

SceneObjectPool::Pool* SceneObjectPool::FindPoolOrWarn(std::string_view name) {
    const auto found = _pools.find(name);
    if (found != _pools.end())
        return &found->second;
    if (const auto failed = _definitions.find(name); failed != _definitions.end())
        LogWarning("pool " + failed->first + ": there is no template " + failed->second.AssetPath);
    else
        LogWarning("There is no pool of scene objects named " + std::string(name));
    return nullptr;
}

SceneObject& SceneObjectPool::MakePooled(const Pool& pool) {
    SceneObject& object = pool.Template->Instantiate(_root);
    object.SetActive(false);
    _pooledIds.insert(object.Id);
    return object;
}

std::string SceneObjectPool::GetDiamondsIconKey(std::int64_t quantity) {
    return GetIconKey("StoreIconHard", quantity, {500, 1050, 2250, 6000, 13500});
}

std::string SceneObjectPool::GetTreatsIconKey(std::int64_t quantity) {
    return GetIconKey("StoreIconSoft", quantity, {9, 15, 30, 45, 60});
}

}  // namespace bingo
