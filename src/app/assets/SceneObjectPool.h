#pragma once
#include <set>

#include "app/assets/ResourceFacade.h"
#include "app/scene/SceneObjectTools.h"
#include "platform/scene/Template.h"

namespace bingo {

// The occasions on which the objects of a pool return to it by themselves. The values are bits.
enum class BingoSceneObjectPoolGroup { None = 0, Gameplay = 1 /* after each match */, All = 0xffff };

// A row of the table of pools.
struct BnSceneObjectPoolDto {
    std::string Key;              // the name of the pool
    std::string AssetPath;        // of the template
    std::int32_t Capacity = 0;    // the number of objects, each created when first needed
    std::int32_t CountStart = 0;  // above 0: the number of objects instead, all created at once
    std::int32_t Group = 0;       // bits of BingoSceneObjectPoolGroup
};

// Scene objects that are shown again and again: popups, balls, tiles, effects.
//
//     SceneObject* ball = BingoService::Pool->SetObject("BingoBallStandard", tray);
//     …
//     BingoService::Pool->ReturnObject(*ball);
//
// Each pool hands out its objects in turn, even one that is still in use. Taking one from an unknown pool
// returns null and logs a warning.
class SceneObjectPool {
  public:
    // The objects of one template.
    class Pool {
      public:
        std::string KeyName;
        std::shared_ptr<const bingo::Template> Template;
        std::size_t Capacity = 0;

      private:
        friend class SceneObjectPool;
        std::vector<Ref<SceneObject>> _objects;  // null until needed, and after the object was destroyed
        std::size_t _next = 0;
    };

    SceneObjectPool(Scene& scene, ResourceFacade& resources);

    // Loads the templates, then creates their pools: wait while IsPooling. Skips pools that exist already, or
    // whose template is missing.
    void DoLoadInit(const std::vector<BnSceneObjectPoolDto>& definitions);
    void DoLoadInitDirect();  // the pools of popups needed before the others are loaded
    bool IsPooling() const { return _countLoading > 0; }
    const Pool* GetPool(std::string_view name) const;

    // Returns the next object, hidden and at the top level of the scene.
    SceneObject* TakeObject(std::string_view name);
    // Returns the next object, in the middle of the given parent.
    SceneObject* SetObject(std::string_view name, SceneObject& parent, bool isAwake = true);
    // Creates an object from a pool's template, or from any other. It belongs to no pool.
    SceneObject* SetClone(std::string_view name, SceneObject& parent);
    SceneObject* SetClone(const Template& source, SceneObject& parent);

    bool ReturnObject(SceneObject& object);  // false if it belongs to no pool
    int ReturnAll(std::string_view name);    // returns the number of its existing objects
    void ReturnAllByGroup(BingoSceneObjectPoolGroup group);
    void Reset();  // destroys all pooled objects, wherever they are, and forgets the pools

    // Puts an object of the pool in a place that holds one. The previous object returns to its pool.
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

    // Adds a clone to a place that keeps it. Returns false if the place already has one, or the source is
    // missing.
    template <class T, class NameOrTemplate>
    bool TrySafeSetObjectClone(Ref<T>& held, const NameOrTemplate& source, SceneObject& parent) {
        if (held)
            return false;
        held = FindIn<T>(SetClone(source, parent));
        return bool(held);
    }
    // Adds clones until there are countMax, and returns how many it has added.
    template <class T>
    int SafeSetObjectClones(std::vector<Ref<T>>& held, std::string_view name, std::size_t countMax,
                            SceneObject& parent,
                            const std::type_identity_t<std::function<void(int index, T&)>>& onAdded = {}) {
        int count = 0;
        for (Ref<T> next; held.size() < countMax && TrySafeSetObjectClone(next, name, parent); next = {}) {
            held.push_back(next);
            ++count;
            if (onAdded)
                onAdded(int(held.size()) - 1, *next);
        }
        return count;
    }

    // Returns the pool of the icon for an amount of currency.
    static std::string GetDiamondsIconKey(std::int64_t quantity);
    static std::string GetTreatsIconKey(std::int64_t quantity);

  private:
    template <class T>
    static T* FindIn(SceneObject* object) {
        return object ? object->Find<T>() : nullptr;
    }
    void CreatePoolsBatched();
    void CreateObjects(const BnSceneObjectPoolDto& definition);
    Pool* FindPoolOrWarn(std::string_view name);
    SceneObject& MakePooled(const Pool& pool);

    ResourceFacade& _resources;
    SceneObject& _root;  // hidden parent of the unused objects
    std::map<std::string, Pool, std::less<>> _pools;
    std::set<std::uint32_t> _pooledIds;
    // By name: the groups of all definitions of a pool, and the path of the last one, for messages.
    std::map<std::string, BnSceneObjectPoolDto, std::less<>> _definitions;
    std::vector<BnSceneObjectPoolDto> _queued;  // until all their templates are loaded
    int _countLoading = 0;
};

}  // namespace bingo
