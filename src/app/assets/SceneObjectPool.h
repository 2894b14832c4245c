#pragma once
#include <set>

#include "app/assets/ResourceFacade.h"
#include "app/scene/SceneObjectTools.h"
#include "platform/scene/Template.h"

namespace bingo {

// When the objects of a pool go back by themselves. The values are bits.
enum class BingoSceneObjectPoolGroup { None = 0, Gameplay = 1 /* after each match */, All = 0xffff };

// A pool, as a row of the table of pools.
struct BnSceneObjectPoolDto {
    std::string Key;              // its name
    std::string AssetPath;        // of the template
    std::int32_t Capacity = 0;    // objects that go round, each made when it is first needed
    std::int32_t CountStart = 0;  // above 0: so many are made at once, and only these go round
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
    // The objects of one template.
    class Pool {
      public:
        std::string KeyName;
        std::shared_ptr<const bingo::Template> Template;
        std::size_t Capacity = 0;

      private:
        friend class SceneObjectPool;
        std::vector<Ref<SceneObject>> _objects;  // null until it is needed, and when it was destroyed
        std::size_t _next = 0;
    };

    SceneObjectPool(Scene& scene, ResourceFacade& resources);

    // Loads the templates, then makes their pools: wait while IsPooling. The first pool of a name holds, and
    // a template that can't be had leaves none.
    void DoLoadInit(const std::vector<BnSceneObjectPoolDto>& definitions);
    void DoLoadInitDirect();  // the popups that are there before anything is downloaded
    bool IsPooling() const { return _countLoading > 0; }
    const Pool* GetPool(std::string_view name) const;

    // The next object: hidden, and at the top of the scene.
    SceneObject* TakeObject(std::string_view name);
    // The next object, in the middle of that parent.
    SceneObject* SetObject(std::string_view name, SceneObject& parent, bool isAwake = true);
    // One more object of that pool's template, or of any other, which belongs to no pool.
    SceneObject* SetClone(std::string_view name, SceneObject& parent);
    SceneObject* SetClone(const Template& source, SceneObject& parent);

    bool ReturnObject(SceneObject& object);  // false when it belongs to no pool
    int ReturnAll(std::string_view name);    // tells how many it has made
    void ReturnAllByGroup(BingoSceneObjectPoolGroup group);
    void Reset();  // destroys all pooled objects, wherever they are, and forgets the pools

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

    // The pool of the icon for that much currency.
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
    SceneObject& _root;  // hidden; what is not in use goes here
    std::map<std::string, Pool, std::less<>> _pools;
    std::set<std::uint32_t> _pooledIds;
    // By name: the last one that was given, in the groups of all of that name.
    std::map<std::string, BnSceneObjectPoolDto, std::less<>> _definitions;
    std::vector<BnSceneObjectPoolDto> _queued;  // until all their templates are loaded
    int _countLoading = 0;
};

}  // namespace bingo
