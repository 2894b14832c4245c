#pragma once
#include <set>

#include "app/ResourceFacade.h"
#include "app/SceneObjectTools.h"
#include "platform/Template.h"

namespace bingo {

// When the objects of a pool go back by themselves. The values are bits.
enum class BingoSceneObjectPoolGroup { None = 0, Gameplay = 1 /* after each match */, All = 0xffff };

// A pool, as a row of the table of pools.
struct BnSceneObjectPoolDto {
    std::string Key;              // its name
    std::string AssetPath;        // of the template
    std::int32_t Capacity = 0;    // its most objects
    std::int32_t CountStart = 0;  // made at once, the others when they are first needed
    std::int32_t Group = 0;       // bits of BingoSceneObjectPoolGroup
};

// Scene objects that are shown again and again: popups, balls, tiles, effects.
//
//     SceneObject* ball = BingoService::Pool->SetObject("BingoBall", tray);
//     …
//     BingoService::Pool->ReturnObject(*ball);
//
// Each pool hands out its objects in turn. When all are in use, the one that was taken first moves on to its
// next place. An unknown pool gives none, and a line in the log.
class SceneObjectPool {
  public:
    SceneObjectPool(Scene& scene, ResourceFacade& resources);

    // Begins to load the templates: wait until the resource facade is no longer loading. The first definition
    // of a name holds.
    void DoLoadInit(const std::vector<BnSceneObjectPoolDto>& definitions);
    void DoLoadInitDirect();  // the popups that are there before anything is downloaded

    // The next object: hidden, and at the top of the scene.
    SceneObject* TakeObject(std::string_view name);
    // The next object, in the middle of that parent.
    SceneObject* SetObject(std::string_view name, SceneObject& parent, bool isAwake = true);
    // One more object of that template, which belongs to no pool.
    SceneObject* SetClone(std::string_view name, SceneObject& parent);

    bool ReturnObject(SceneObject& object);  // false when it belongs to no pool
    int ReturnAll(std::string_view name);
    void ReturnAllByGroup(BingoSceneObjectPoolGroup group);

    // For a place that shows one object at a time, and refers to its component.
    template <class T>
    void SafeSetObject(Ref<T>& held, std::string_view name, SceneObject& parent) {
        SafeUnsetObject(held);
        held = FindIn<T>(SetObject(name, parent));
    }
    template <class T>
    void SafeUnsetObject(Ref<T>& held) {
        if (held)
            ReturnObject(held->Object());
        held = {};
    }

    // For a place that keeps its clone: false when it has one already.
    template <class T>
    bool TrySafeSetObjectClone(Ref<T>& held, std::string_view name, SceneObject& parent) {
        if (held)
            return false;
        held = FindIn<T>(SetClone(name, parent));
        return bool(held);
    }
    // Adds clones until there are so many.
    template <class T>
    void SafeSetObjectClones(std::vector<Ref<T>>& held, std::string_view name, std::size_t countMax,
                             SceneObject& parent) {
        for (Ref<T> next; held.size() < countMax && TrySafeSetObjectClone(next, name, parent); next = {})
            held.push_back(next);
    }

    // The pool of the icon for so much currency.
    static std::string GetDiamondsIconKey(std::int64_t quantity);
    static std::string GetTreatsIconKey(std::int64_t quantity);

  private:
    struct Pool {
        BnSceneObjectPoolDto Definition;
        std::vector<Ref<SceneObject>> Objects;  // null until it is needed, and when it was destroyed
        std::size_t Next = 0;
    };
    template <class T>
    static T* FindIn(SceneObject* object) {
        return object ? object->Find<T>() : nullptr;
    }
    Pool* FindPool(std::string_view name);
    SceneObject* Make(const Pool& pool, SceneObject& parent);
    SceneObject* MakePooled(const Pool& pool);

    ResourceFacade& _resources;
    SceneObject& _root;  // hidden; what is not in use lies here
    std::map<std::string, Pool, std::less<>> _pools;
    std::set<std::uint32_t> _pooledIds;
};

}  // namespace bingo
