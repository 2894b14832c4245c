#pragma once
#include <functional>

#include "platform/Scene.h"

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
};

}  // namespace bingo
