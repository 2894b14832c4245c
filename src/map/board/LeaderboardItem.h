#pragma once
#include "app/ISocialUser.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "social/faces/AvatarModule.h"
#include "ui/UIScreen.h"

namespace bingo {

// A player's place on a leaderboard.
struct Standing {
    std::optional<SocialUser> User;  // absent for a stranger
    std::int64_t Score = 0;
    int Position = 0;
};

// A row of a leaderboard. The player's own is golden, and the first three have medals.
class LeaderboardItem : public Component {
  public:
    void Initialize(const Standing& standing);  // hides the gift button until RefreshGiftingState
    void RefreshGiftingState();
    void HandleButtonClick();  // queues a gift and plays its animation

    Ref<AvatarModule> Face;
    Ref<Label> nameLabel, positionLabel, scoreLabel;
    float NameWidth = 0, OwnNameWidth = 0;  // the player's own row has no gift button
    Ref<Sprite> Medal;
    Ref<SceneObject> OwnRow;
    Ref<Button> buttonGift;
    Ref<SceneObject> panelGiftAvailable, panelGiftSent, panelGifting;
    Ref<ClipPlayer> animGiftSelect;

  private:
    void ShowGift(bool isAvailable, bool isSent);

    std::optional<std::int64_t> _friendId;  // absent for the player and for strangers
};

// Shows the player ahead of an overtaken friend, with a button to brag about it.
class PopupLeaderboardBrag : public Popup {
  public:
    struct Feat {
        std::int64_t RoomId = 0;
        Standing Player, Friend;
        int FriendsOutRanked = 0;  // including Friend
    };
    void Init(const Feat& feat) { _feat = feat; }
    void PublishBrag();

    Ref<LeaderboardItem> userLeaderboardItem, friendLeaderboardItem;
    Ref<Label> labelSubtitle;

  protected:
    void OnPush() override;
    void OnPop() override { ++_showing; }

  private:
    Feat _feat;
    int _showing = 0;  // so that a late post can't close the next showing
};

}  // namespace bingo
