#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

// Parts of its object, for code that shows and hides them.
struct ObjectReferenceHolder : Component {
    List<Ref<SceneObject>> holder;
};

}  // namespace bingo
