#include "app/scene/BingoSceneTools.h"

#include <stdexcept>

#include "app/BingoService.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/HostObjectResourcePool.h"
#include "platform/scene/Template.h"

namespace bingo {
namespace {

std::shared_ptr<const Template> LoadTemplate(const std::string& path) {
    auto source = BingoService::ResourcePool->Load<Template>(path);
    if (!source)
        throw std::runtime_error("There is no template " + path);
    return source;
}

}  // namespace

SceneObject& BingoSceneTools::SetupSceneItem(const std::string& path, std::string_view sceneName) {
    SceneObject& root = LoadTemplate(path)->Instantiate(BingoService::Application->Root);
    root.SurvivesSceneChange = true;
    if (!sceneName.empty())
        BingoService::SceneObjectRegistry->Register(sceneName, &root);
    return root;
}

// Hides all scenes first, so that no two are ever active together.
void BingoSceneTools::ShowScene(std::string_view sceneName) {
    const auto& roots = *BingoService::SceneObjectRegistry;
    roots.EachInSet(sceneName, [](const Ref<SceneObject>& root, bool) { root->SetActive(false); });
    roots.EachInSet(sceneName,
                    [](const Ref<SceneObject>& root, bool isInScene) { root->SetActive(isInScene); });
}

Routine<> BingoSceneTools::LoadScene(std::string sceneName, bool isAdditive) {
    if (BingoService::SceneObjectRegistry->IsRegistered(sceneName))
        co_return;
    const auto source = LoadTemplate(AssetPaths::Scenes + sceneName);
    Scene& scene = *BingoService::Application;
    if (!isAdditive)
        scene.Clear();
    for (const auto frame = scene.Time.FrameCount; scene.Time.FrameCount == frame;)
        co_await NextStep();  // the old objects live until the end of this frame
    source->Instantiate(scene.Root);
}

NodeState BingoSceneTools::GetNodeState(std::int64_t progress, std::int64_t roomId) {
    if (roomId <= progress)
        return NodeState::Complete;
    return roomId - 1 == progress ? NodeState::Current : NodeState::Disabled;
}

}  // namespace bingo
