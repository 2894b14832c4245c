#include "app/scene/SceneObjectTools.h"

namespace bingo {

SceneObject& SceneObjectTools::SetObject(SceneObject& parent, SceneObject& child, bool isAwake) {
    child.SetActive(false);
    child.SetParent(parent);
    child.ResetPlace();
    child.SetActive(isAwake);
    return child;
}

void SceneObjectTools::Unparent(SceneObject& object) {
    object.SetActive(false);
    object.SetParent(object.Owner().Root);
}

void SceneObjectTools::Walk(const SceneObject& object, const std::function<void(SceneObject&)>& callback) {
    for (std::size_t i = 0; i < object.Children().size(); ++i) {
        SceneObject& child = *object.Children()[i];
        callback(child);
        Walk(child, callback);
    }
}

std::string SceneObjectTools::GetFullPath(const SceneObject& object) {
    const SceneObject* const parent = object.Parent();
    const bool isTop = !parent || parent == &object.Owner().Root;
    return isTop ? object.Name : GetFullPath(*parent) + "/" + object.Name;
}

void SceneObjectTools::Reinvoke(Scene& scene, const Handler<>& operation, double seconds) {
    scene.CancelCalls(operation);
    scene.CallLater(operation, seconds);
}

}  // namespace bingo
