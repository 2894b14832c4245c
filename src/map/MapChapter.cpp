#include "map/MapChapter.h"

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "ui/ServiceWidgets.h"

namespace bingo {

FIELDS(MapChapter, ChapterId, TextureBackground, PanelLevels)
FIELDS(MapCloud, LabelMessage)

void MapChapter::Init() {
    if (!MapNodeList.empty())
        return;
    SceneObjectTools::Walk(*PanelLevels, [this](SceneObject& object) {
        if (object.Name != "Node")
            return;
        Ref<LevelController> node;
        if (!BingoService::Pool->TrySafeSetObjectClone(node, "node_standard", object))
            throw std::runtime_error("There is no node for " + Object().Name);
        MapNodeList.push_back(node);
    });
}

void MapChapter::Deinit() {
    for (const Ref<LevelController>& node : std::exchange(MapNodeList, {})) {
        SceneObjectTools::Unparent(node->Object());
        node->Object().Destroy();
    }
}

void MapCloud::ShowMessage(const std::string& key) {
    LabelMessage->Caption = "";
    LabelMessage->Object().FindOrAdd<ZLocalize>().Show(key);
}

}  // namespace bingo
