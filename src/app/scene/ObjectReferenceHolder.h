#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

// Parts of its object that code switches on and off.
struct ObjectReferenceHolder : Component {
    List<Ref<SceneObject>> holder;
};

}  // namespace bingo
