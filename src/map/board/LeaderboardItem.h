#pragma once
#include "app/ISocialUser.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "social/faces/AvatarModule.h"
#include "ui/UIScreen.h"

namespace bingo {

// Somebody's place on a board.
struct Standing {
    std::optional<SocialUser> User;  // none: he is no friend
    std::int64_t Score = 0;
    int Position = 0;
};

// A row of a board. The player's own is golden, and the first three wear medals.
class LeaderboardItem : public Component {
  public:
    void Initialize(const Standing& standing);  // without a gift button
    void RefreshGiftingState();
    void HandleButtonClick();  // queues a gift, and says "sent" at once

    Ref<AvatarModule> Face;
    Ref<Label> nameLabel, positionLabel, scoreLabel;
    float NameWidth = 0, OwnNameWidth = 0;  // his own row has no gift in the way
    Ref<Sprite> Medal;
    Ref<SceneObject> OwnRow;
    Ref<Button> buttonGift;
    Ref<SceneObject> panelGiftAvailable, panelGiftSent, panelGifting;
    Ref<ClipPlayer> animGiftSelect;

  private:
    void ShowGift(bool isAvailable, bool isSent);

    std::optional<std::int64_t> _friendId;  // none in his own row
};

// Shows him above a friend whom he has just passed, and lets him tell that friend.
class PopupLeaderboardBrag : public Popup {
  public:
    struct Feat {
        std::int64_t RoomId = 0;
        Standing Player, Friend;
        int FriendsOutRanked = 0;  // with that one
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
    int _showing = 0;  // a post closes only the one that it came from
};

}  // namespace bingo
