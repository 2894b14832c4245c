#pragma once
#include "gameevent/map/PathSpline.h"
#include "map/LevelController.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

class AvatarModule;
struct BnEventDto;

// The rooms of an event as a short zigzag path, with the player's face on the next one.
class GameEventProgressPanel : public Component {
  public:
    static constexpr int RoomsMax = 10;  // further rooms aren't shown

    void Setup(const BnEventDto& event);
    const std::vector<Ref<LevelController>>& Nodes() const { return _levelNodeList; }

    Ref<Label> LabelTitle;
    Ref<ScrollView> PanelDrag;
    Ref<SceneObject> PanelItems, PanelPath;
    std::string pathMaterial = "Materials/MapPath";
    std::int32_t pathSegments = 16;
    float pathWidth = 22;
    float pathTension = 0.5f;
    Colour pathColour;
    float PathOffsetX = 40, PathOffsetY = 80;
    float NodeScale = 0.6f;  // fits the lanterns between the steps of the path

  private:
    void ShowNodes(const BnEventDto& event, int roomCount);
    void ShowPath(int roomCount);
    void CentreOnAvatar();
    void EnableDrag() { PanelDrag->MovementOverride = true; }

    std::vector<Ref<LevelController>> _levelNodeList;
    Ref<AvatarModule> _avatarModule;
};

}  // namespace bingo
