#pragma once
#include "online/records/BnCommon.h"
#include "online/records/BnMatch.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/scene/Tweens.h"
#include "platform/widgets/Controls.h"
#include "ui/UICallout.h"

namespace bingo {

struct BnEventDto;
struct BnEventMatchReportResponse;

// Parts shared by the popups before and after a match.

void ForgetMatchScreen();  // clears screen and room in the world state, when a match popup closes

// The stars earned in a room.
class TrophyPanelController : public Component {
  public:
    void SetRatingStatic(std::int64_t stars);
    void SetRatingAnimated(std::int64_t stars);  // the stars land one by one, as a clip calls LandNextStar
    void LandNextStar();

    List<Ref<ClipPlayer>> Stars;  // Parts/Star

  private:
    std::int64_t _earned = 0;
    int _landed = 0;
};

// The collection item that can be won in a room: a silhouette until the player has it.
class ObjectivePanelReward : public Component {
  public:
    void SetRewardIcon(std::int64_t itemDefId, std::int64_t quantity);  // hides the panel for item 0
    void EnableVfx(bool isEnabled);

    Ref<Sprite> Image;
    Ref<SceneObject> PanelVfx;
    Ref<TweenScale> Tween;
};

// The objectives of a room: a score, and a requirement such as a number of bingos.
class ObjectivePanelController : public Component {
  public:
    // Show the objectives, with marks after a defeat. Before a match, InitRoom also shows what can be won.
    void InitRoom(std::int64_t roomId, const BnMatchReportResponse* failedReport = nullptr);
    void InitEvent(const BnEventDto& event, const BnEventMatchReportResponse* failedReport = nullptr);

    void ShowCallout(bool isShown);  // explains the reward
    void ShowItemCallout() { ShowCallout(true); }
    void HideItemCallout() { ShowCallout(false); }

    Ref<Label> LabelScore, LabelRequirement;
    Ref<Sprite> checkmarkRuleA, checkmarkRuleB;  // in front of these labels
    Ref<ObjectivePanelReward> PanelReward;       // optional, like all members below
    Ref<Button> buttonShowCallout;
    Ref<UICallout> panelCallout;
    Ref<Sprite> Well;  // the background of the labels
    float WellWidth = 0, WellWidthBesideReward = 0;

  private:
    void ShowLines(std::int64_t scoreNeeded, const std::string& requirement, std::int64_t quantity);
    void ShowReward(std::int64_t roomId);
    void ShowMarks(const BnMatchReportDto* report, std::int64_t scoreNeeded);
};

// An item of a reward, with the quantity if there is more than one.
class ResultRewardItem : public Component {
  public:
    void SetSprite(const std::string& sprite) { ImageIcon->Image = sprite; }
    void SetQuantity(std::int64_t quantity);

    Ref<Sprite> ImageIcon;
    Ref<Label> LabelCount;
    Vector2 IconOverCount;  // position of the icon when a quantity is shown
};

// Up to four rewards side by side, on a Grid: see Parts/RewardRows. Items that are unknown or have no picture
// are left out.
class RewardRows : public Component {
  public:
    static constexpr std::size_t RewardItemDisplayMax = 4;

    void Show(std::span<const BnItemQuantityDto> items);
    void ShowWon(std::vector<BnItemQuantityDto> changes);  // rewards of a match: only gains, and no unlocks

    std::vector<Ref<ResultRewardItem>> Rows;  // clones of the pool "RewardItem"
};

}  // namespace bingo
