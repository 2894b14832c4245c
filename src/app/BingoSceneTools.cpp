#include "app/BingoSceneTools.h"

#include <stdexcept>

#include "app/BingoService.h"
#include "app/HostObjectResourcePool.h"
#include "platform/Template.h"

namespace bingo {

SceneObject& BingoSceneTools::SetupSceneItem(const std::string& path, std::string_view sceneName) {
    const auto source = BingoService::ResourcePool->Load<Template>(path);
    if (!source)
        throw std::runtime_error("There is no template " + path);
    SceneObject& root = source->Instantiate(BingoService::Application->Root);
    root.SurvivesSceneChange = true;
    if (!sceneName.empty())
        BingoService::SceneObjectRegistry->Register(sceneName, &root);
    return root;
}

// First all are hidden, so that two scenes are never awake together.
void BingoSceneTools::ShowScene(std::string_view sceneName) {
    const auto& roots = *BingoService::SceneObjectRegistry;
    roots.EachInSet(sceneName, [](const Ref<SceneObject>& root, bool) { root->SetActive(false); });
    roots.EachInSet(sceneName,
                    [](const Ref<SceneObject>& root, bool isInScene) { root->SetActive(isInScene); });
}

NodeState BingoSceneTools::GetNodeState(std::int64_t progress, std::int64_t roomId) {
    if (roomId <= progress)
        return NodeState::Complete;
    return roomId - 1 == progress ? NodeState::Current : NodeState::Disabled;
}

}  // namespace bingo
