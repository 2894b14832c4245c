#pragma once
#include <functional>

#include "app/scene/BingoSceneTools.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/scene/Tweens.h"

namespace bingo {

// The lantern of one room on a map. It knows no rules: it shows what its owner says, and tells him of a tap.
class LevelController : public Component {
  public:
    using Callback = std::function<void(LevelController&)>;
    void Setup(std::int64_t roomId, std::int64_t chapterId, const std::string& title, bool isLargeIcon,
               Callback onClickHandler);

    NodeState GetState() const { return _nodeState; }
    void SetState(NodeState state);
    void ShowStars(std::int64_t quantity);
    void ShowCollectionItem(std::int64_t itemDefId, std::int64_t quantity);  // no badge for item 0
    void ShowBackground(bool isShowing) { ImageBackground->Object().SetActive(isShowing); }
    void ShowBackgroundSize(Vector2 size) { ImageBackground->Size = size; }

    // What is new, with a flourish. Both leave the screen a moment to fade in.
    void LandStars(std::int64_t quantityBefore);
    void Kindle();
    bool IsInFlourish() const;

    // Only how it looks: a tap still counts as its state says.
    void SetStateCurrent() { ShowLook(NodeState::Current); }
    void SetStateComplete() { ShowLook(NodeState::Complete); }
    void SetStateDisabled() { ShowLook(NodeState::Disabled); }

    void OnClick() override;  // a locked one only sounds
    void OnDisabled() override;

    std::int64_t RoomId = 0;
    std::int64_t ChapterId = 0;
    std::int64_t CollectionItemDefId = 0;
    std::int64_t CollectionQuantity = 0;
    std::int64_t StarQuantity = 0;

    // What goes with one picture of a lantern.
    struct Look {
        Vector2 Icon, Title, Badge;  // their places
        float FontSize = 49;
        Colour Ink = Colour::Rgb(0x3B1E5E);
        Colour Shadow{0, 0, 0, 0};
        std::string BadgeImage = "node-badge";
        std::optional<Colour> Silhouette;  // of an item that he lacks; none: that of the art service
    };
    List<Look> Looks;  // by the number of the state, then the same for a large one

    Ref<SceneObject> PanelButton;
    Ref<TweenScale> Breath;
    Ref<Label> LabelTitle;
    Ref<Sprite> ImageBackground, ImageIcon, Badge, ImageCollection;
    List<Ref<SceneObject>> Stars;
    Ref<SceneObject> NextLantern;  // active only at the room that comes next: a tutorial points there

  private:
    void Settle();
    void ShowLook(NodeState state);
    std::string GetImage(NodeState state) const;

    NodeState _nodeState = NodeState::Complete;
    NodeState _shownState = NodeState::Complete;  // another one while it flickers
    bool _isLarge = false;
    Callback _onClickHandler;
};

}  // namespace bingo
