#pragma once
#include "foundation/containers/Registry.h"
#include "platform/scene/Scene.h"

namespace bingo {

// How far a player is with a room.
enum class NodeState { Complete = 0, Disabled = 1, Current = 2 };

// The roots of the scenes: the story map, an event's map, the match. Each is made once, and hidden while
// another scene is shown.
struct BingoSceneTools {
    // Makes a root from a built-in template, for that scene or, without one, for all. Throws when there is no
    // such template.
    static SceneObject& SetupSceneItem(const std::string& path, std::string_view sceneName = {});

    static void ShowScene(std::string_view sceneName);  // and hides the others; "" hides all

    // Builds the template of that name in Templates/Scenes, unless the scene has its roots already. Unless it
    // is additive, all ends first that does not survive a change of the scene. Throws when there is none.
    static Routine<> LoadScene(std::string sceneName, bool isAdditive);

    static NodeState GetNodeState(std::int64_t progress, std::int64_t roomId);
};

}  // namespace bingo
