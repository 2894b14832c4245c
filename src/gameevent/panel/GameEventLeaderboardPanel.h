#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "ui/UIDynamicScroll.h"

namespace bingo {

struct OnLeaderboardNamed;

// A row of an event's leaderboard.
class GameEventLeaderboardItem : public Component {
  public:
    struct State {
        int DataIndex = 0;
        Text Id;  // of the account
        Text AvatarId;
        Text PictureUrl;
        bool IsOwn = false;
    };
    void OnEnabled() override;
    void ApplyState(const State& state);
    void UpdateProfilePicture();

    State ItemState;
    int LastDataIndex = -1;  // until it has a state
    Ref<Texture> ImageAvatar;
    Ref<Label> LabelName;
    Ref<SceneObject> OwnRow;

  private:
    void UpdateName(const OnLeaderboardNamed&);
};

// The leaderboard of an event, the best player first.
class GameEventLeaderboardPanel : public Component {
  public:
    // Fills the panel, unless that was done since it appeared. Names that aren't known yet follow.
    void Setup(const GameEventPtr& event);
    void OnDisabled() override { _isInitialized = false; }

    Ref<Label> LabelTitle;
    Ref<Sprite> ImageBadge;
    Ref<ScrollView> PanelDrag;
    Ref<UIDynamicScroll> Rows;
    Ref<SceneObject> PanelEmpty;
    Ref<SceneObject> PanelFew;  // shown below a few rows, to fill the board

  private:
    void EnableDrag() { PanelDrag->MovementOverride = true; }

    std::vector<GameEventLeaderboardItem::State> _stateList;
    bool _isInitialized = false;
};

}  // namespace bingo
