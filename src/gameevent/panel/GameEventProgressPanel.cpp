#include "gameevent/panel/GameEventProgressPanel.h"

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/map/MapSceneEvent.h"
#include "player/User.h"
#include "social/faces/AvatarModule.h"
#include "ui/Paging.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(GameEventProgressPanel, LabelTitle, PanelDrag, PanelItems, PanelPath, pathMaterial, pathSegments,
       pathWidth, pathTension, pathColour, PathOffsetX, PathOffsetY, NodeScale)

void GameEventProgressPanel::Setup(const BnEventDto& event) {
    BingoService::Pool->SafeSetObjectClones(_levelNodeList, "node_standard", RoomsMax, *PanelItems);
    BingoService::Pool->TrySafeSetObjectClone(_avatarModule, "AvatarModule", *PanelItems);
    LabelTitle->Caption = GetTextWithEventName(event, "GE_ProgressPanel_Title");

    const int roomCount = std::clamp(event.EventProperties->TotalRooms, 0, int(_levelNodeList.size()));
    ShowNodes(event, roomCount);
    ShowPath(roomCount);

    const int room = CurrentRoomIndex(event) - (IsEventComplete(event) ? 1 : 0);
    const LevelController& focus = *_levelNodeList.at(std::size_t(room >= 0 && room < roomCount ? room : 0));
    _avatarModule->SetUser(&*BingoService::User);
    _avatarModule->Object().Position = focus.Object().Position;
    _avatarModule->Object().Scale = {NodeScale, NodeScale};

    PanelDrag->MovementOverride = false;
    SceneObjectTools::Reinvoke(Object().Owner(), {this, &GameEventProgressPanel::CentreOnAvatar},
                               Clock::StepSeconds);  // its popup is in sight by then
}

void GameEventProgressPanel::ShowNodes(const BnEventDto& event, int roomCount) {
    for (int index = 0; const Ref<LevelController>& node : _levelNodeList) {
        SceneObject& object = node->Object();
        object.Position = {index % 2 == 0 ? PathOffsetX : -PathOffsetX, PathOffsetY * float(index)};
        object.Scale = {NodeScale, NodeScale};
        object.SetActive(index < roomCount);
        ShowEventRoom(*node, event, index++);
    }
}

void GameEventProgressPanel::ShowPath(int roomCount) {
    PathSplineGenerator path;
    for (int index = 0; index < roomCount; ++index)
        path.AddPoint(_levelNodeList[std::size_t(index)]->Object().Position);
    path.Generate(pathSegments, pathWidth, pathTension, 1, pathColour, {}, {});
    path.Assign(*PanelPath, LoadPathMaterial(pathMaterial), true, -1);
}

void GameEventProgressPanel::CentreOnAvatar() {
    constexpr float Strength = 6;
    constexpr double SettlingSeconds = 0.4;
    constexpr float MinSteps = 1.5f;  // below the first rooms there is nothing to see
    const Vector2 focus{0, std::max(_avatarModule->Object().Position.Y, MinSteps * PathOffsetY)};
    UiCentreOnTransform::Centre(*PanelDrag, PanelItems->ToWorld().Apply(focus), 0, 0, Strength);
    SceneObjectTools::Reinvoke(Object().Owner(), {this, &GameEventProgressPanel::EnableDrag},
                               SettlingSeconds);
}

}  // namespace bingo
