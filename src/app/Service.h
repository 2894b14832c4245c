#pragma once
#include <any>
#include <map>
#include <typeindex>

#include "platform/Scene.h"

namespace bingo {

// Knows one object of each type, so that a flow can reach a display that it was never given:
//
//     BingoService::Service->FindObject<BingosLeft>()
class Service {
  public:
    explicit Service(const Scene& scene) : _scene(scene) {}

    // The first active component of that type; none when there is none. From then on it is the same one,
    // active or not, until it is destroyed.
    template <class T>
    T* FindObject() {
        Ref<T>& known = Known<T>();
        if (!known)
            known = _scene.FindComponent<T>();
        return known.Get();
    }

    // Chooses which one that is. False when another one is known already.
    template <class T>
    bool Register(T& object) {
        Ref<T>& known = Known<T>();
        if (known)
            return false;
        known = &object;
        return true;
    }
    template <class T>
    void Unregister() {
        Known<T>() = {};
    }

  private:
    template <class T>
    Ref<T>& Known() {
        std::any& known = _known[typeid(T)];
        if (!known.has_value())
            known = Ref<T>();
        return std::any_cast<Ref<T>&>(known);
    }

    const Scene& _scene;
    std::map<std::type_index, std::any> _known;  // to each type T a Ref<T>
};

}  // namespace bingo
