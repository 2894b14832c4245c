#pragma once
#include <functional>
#include <map>

#include "platform/scene/Scene.h"

namespace bingo {

// Helpers for scene objects.
struct SceneObjectTools {
    // Places the child in the middle of the parent, upright and in its natural size.
    static SceneObject& SetObject(SceneObject& parent, SceneObject& child, bool isAwake = true);

    // Hides the object and moves it to the top level of the scene.
    static void Unparent(SceneObject& object);

    // Visits all descendants, parents before their children, including children that the callback adds to the
    // visited object.
    static void Walk(const SceneObject& object, const std::function<void(SceneObject&)>& callback);

    static std::string GetFullPath(const SceneObject& object);  // "Root_Map/Panel_World/Node", for messages

    // Cancels pending calls of the operation, and calls it after the given time.
    static void Reinvoke(Scene& scene, const Handler<>& operation, double seconds);

    // Keeps a component unique. Returns true if the candidate became the instance; if there is another one,
    // destroys the candidate's object.
    template <class T>
    static bool Singleton(Ref<T>& instance, T& candidate) {
        if (!instance) {
            instance = &candidate;
            return true;
        }
        if (instance.Get() != &candidate)
            candidate.Object().Destroy();
        return false;
    }
    template <class T>
    static bool SingletonRelease(Ref<T>& instance, const T& candidate) {
        if (instance.Get() != &candidate)
            return false;
        instance = {};
        return true;
    }
};

// A cache of the results of a transformation.
template <class T>
class TransformCache {
  public:
    const T& Get(const T& key, const auto& transform) {
        const auto found = _values.find(key);
        return (found != _values.end() ? found : _values.emplace(key, transform(key)).first)->second;
    }

  private:
    std::map<T, T> _values;
};

}  // namespace bingo
