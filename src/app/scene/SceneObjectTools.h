#pragma once
#include <functional>
#include <map>

#include "platform/scene/Scene.h"

namespace bingo {

// What the game does with scene objects, beside what they can do themselves.
struct SceneObjectTools {
    // Places the child in the middle of the parent, upright and in its natural size.
    static SceneObject& SetObject(SceneObject& parent, SceneObject& child, bool isAwake = true);

    // Hides it and takes it to the top of the scene.
    static void Unparent(SceneObject& object);

    // Visits all that lies below, each before its own children. What the callback adds there is visited too.
    static void Walk(const SceneObject& object, const std::function<void(SceneObject&)>& callback);

    static std::string GetFullPath(const SceneObject& object);  // "Root_Map/Panel_World/Node", for messages

    // Calls it after that time, in place of the calls that are waiting.
    static void Reinvoke(Scene& scene, const Handler<>& operation, double seconds);

    // For a component that may be there only once. True when the candidate has become the instance; when
    // there is another one, the candidate's object is destroyed.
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

// Remembers what was made of each value.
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
