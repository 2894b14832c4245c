#pragma once
#include <map>
#include <memory>
#include <typeindex>

#include "platform/scene/Scene.h"

namespace bingo {

// Knows one object of each type, so that a flow can reach a display that it was never given:
//
//     BingoService::Service->FindObject<BingosLeft>()
//
// The type is the one that is named at the call. Objects of the scene are forgotten when they are destroyed;
// any other one is unregistered by whoever registered it.
class Service {
  public:
    explicit Service(const Scene& scene) : _scene(scene) {}

    // The first active component of that type; null when there is none. From then on it is the same one,
    // active or not.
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
    // One that is made here lives as long as it is known.
    template <class T>
    T* FindOrNew(bool create = true) {
        if (create && !Has<T>()) {
            const auto made = std::make_shared<T>();
            _entries[typeid(T)] = {.Object = made.get(), .Owned = made};
        }
        return Find<T>();
    }

    // False when the type has an entry already. Null makes one too: it says that there is to be none.
    template <class T>
    bool Register(T* object) {
        if (Has<T>())
            return false;
        Enter(object);
        return true;
    }
    // False when there is no entry, or it holds another than the given one.
    template <class T>
    bool Unregister(const T* object = nullptr) {
        return Has<T>() && (!object || object == Find<T>()) && _entries.erase(typeid(T));
    }
    void Reset() { _entries.clear(); }

  private:
    struct Entry {
        void* Object = nullptr;
        std::uint32_t EntityId = 0;  // 0: it is not of the scene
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
