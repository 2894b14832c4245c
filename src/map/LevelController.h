#pragma once
#include <functional>

#include "app/scene/BingoSceneTools.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/scene/Tweens.h"

namespace bingo {

// A node of a map: shows a room as a lantern. It knows no rules: its owner says what to show, and handles
// taps.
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

    // Animations for new stars, and for a newly opened room. Both begin after a moment, since the screen may
    // still be fading in.
    void LandStars(std::int64_t quantityBefore);
    void Kindle();
    bool IsAnimating() const;

    // Change only the look. Taps still follow the state.
    void SetStateCurrent() { ShowLook(NodeState::Current); }
    void SetStateComplete() { ShowLook(NodeState::Complete); }
    void SetStateDisabled() { ShowLook(NodeState::Disabled); }

    void OnClick() override;  // a locked room only plays a sound
    void OnDisabled() override;

    std::int64_t RoomId = 0;
    std::int64_t ChapterId = 0;
    std::int64_t CollectionItemDefId = 0;
    std::int64_t CollectionQuantity = 0;
    std::int64_t StarQuantity = 0;

    // Layout and colours for one picture of a lantern.
    struct Look {
        Vector2 Icon, Title, Badge;  // positions
        float FontSize = 49;
        Colour Ink = Colour::Rgb(0x3B1E5E);
        Colour Shadow{0, 0, 0, 0};
        std::string BadgeImage = "node-badge";
        std::optional<Colour> Silhouette;  // of an item not won yet; by default as in ServiceArt
    };
    List<Look> Looks;  // by NodeState: first small lanterns, then large ones

    Ref<SceneObject> PanelButton;
    Ref<TweenScale> Breath;
    Ref<Label> LabelTitle;
    Ref<Sprite> ImageBackground, ImageIcon, Badge, ImageCollection;
    List<Ref<SceneObject>> Stars;
    Ref<SceneObject> NextLantern;  // active only at the next room, for tutorials to point at

  private:
    void Settle();
    void ShowLook(NodeState state);
    std::string GetImage(NodeState state) const;

    NodeState _nodeState = NodeState::Complete;
    NodeState _shownState = NodeState::Complete;  // differs from _nodeState while a new room lights up
    bool _isLarge = false;
    Callback _onClickHandler;
};

}  // namespace bingo
