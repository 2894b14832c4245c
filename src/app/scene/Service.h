#pragma once
#include <map>
#include <memory>
#include <typeindex>

#include "platform/scene/Scene.h"

namespace bingo {

// A registry of one object per type, so that a flow can reach a display without a reference to it:
//
//     BingoService::Service->FindObject<BingosLeft>()
//
// The type is the template argument, not the object's own class. Scene objects are dropped when they are
// destroyed; others must be unregistered by whoever registered them.
class Service {
  public:
    explicit Service(const Scene& scene) : _scene(scene) {}

    // Returns the first active component of the type, and remembers it, even while it is inactive. If there
    // is none, returns null and leaves a null entry: see Register.
    template <class T>
    Ref<T> FindObject() {
        if (!Find<T>())
            Enter(_scene.FindComponent<T>());
        return Find<T>();
    }

    template <class T>
    T* Find() const {
        const auto found = _entries.find(typeid(T));
        return found != _entries.end() && found->second.IsAlive() ? static_cast<T*>(found->second.Object)
                                                                  : nullptr;
    }
    // Returns the object of the type. If it is missing, creates and owns one, unless create is false.
    template <class T>
    T* FindOrNew(bool create = true) {
        if (create && !Has<T>()) {
            const auto made = std::make_shared<T>();
            _entries[typeid(T)] = {.Object = made.get(), .Owned = made};
        }
        return Find<T>();
    }

    // Returns false if the type already has an entry. A null entry keeps FindOrNew from creating an object.
    template <class T>
    bool Register(T* object) {
        if (Has<T>())
            return false;
        Enter(object);
        return true;
    }
    // Returns false if there is no entry, or not the given object.
    template <class T>
    bool Unregister(const T* object = nullptr) {
        return Has<T>() && (!object || object == Find<T>()) && _entries.erase(typeid(T));
    }
    void Reset() { _entries.clear(); }

  private:
    struct Entry {
        void* Object = nullptr;
        std::uint32_t EntityId = 0;  // 0 if not a scene object
        std::shared_ptr<void> Owned;
        bool IsAlive() const { return EntityId == 0 || Entity::IsAlive(EntityId); }
    };
    template <class T>
    bool Has() const {
        const auto found = _entries.find(typeid(T));
        return found != _entries.end() && found->second.IsAlive();
    }
    template <class T>
    void Enter(T* object) {
        _entries[typeid(T)] = {.Object = object, .EntityId = EntityIdOf(object)};
    }
    template <class T>
    static std::uint32_t EntityIdOf(const T* object) {
        if constexpr (std::is_polymorphic_v<T>)
            if (const auto* const entity = dynamic_cast<const Entity*>(object))
                return entity->Id;
        return 0;
    }

    const Scene& _scene;
    std::map<std::type_index, Entry> _entries;
};

}  // namespace bingo
