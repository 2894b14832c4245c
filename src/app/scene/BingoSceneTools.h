#pragma once
#include "foundation/containers/Registry.h"
#include "platform/scene/Scene.h"

namespace bingo {

// The state of a room on the map: won, still closed, or the next one to win.
enum class NodeState { Complete = 0, Disabled = 1, Current = 2 };

// The roots of the scenes: the story map, an event's map, the match. Each is made once, and hidden while
// another scene is shown.
struct BingoSceneTools {
    // Creates a root from a built-in template, for one scene or, without a name, for all. Throws if the
    // template is missing.
    static SceneObject& SetupSceneItem(const std::string& path, std::string_view sceneName = {});

    static void ShowScene(std::string_view sceneName);  // and hides the others; "" hides all

    // Instantiates a template of Templates/Scenes, unless the scene already has its roots. If not additive,
    // first destroys everything that doesn't survive a scene change. Throws if the template is missing.
    // The game doesn't use it: its scenes are set up as above.
    static Routine<> LoadScene(std::string sceneName, bool isAdditive);

    static NodeState GetNodeState(std::int64_t progress, std::int64_t roomId);
};

}  // namespace bingo
