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

// What the popups before and after a match have in common.

void ForgetMatchScreen();  // when one closes: the world state names no screen and no room any more

// The stars that were earned in a room.
class TrophyPanelController : public Component {
  public:
    void SetRatingStatic(std::int64_t stars);
    void SetRatingAnimated(std::int64_t stars);  // they land one after the other, when its clip says so
    void LandNextStar();

    List<Ref<ClipPlayer>> Stars;  // Parts/Star

  private:
    std::int64_t _earned = 0;
    int _landed = 0;
};

// The item for the collection that can be won in a room: a shadow, until the player has it.
class ObjectivePanelReward : public Component {
  public:
    void SetRewardIcon(std::int64_t itemDefId, std::int64_t quantity);  // hides when there is no item
    void EnableVfx(bool isEnabled);

    Ref<Sprite> Image;
    Ref<SceneObject> PanelVfx;
    Ref<TweenScale> Tween;
};

// What a room asks for: a score, and something about bingos.
class ObjectivePanelController : public Component {
  public:
    // Before a match it shows what can be won, after a lost one what was missing.
    void InitRoom(std::int64_t roomId, const BnMatchReportResponse* failedReport = nullptr);
    void InitEvent(const BnEventDto& event, const BnEventMatchReportResponse* failedReport = nullptr);

    void ShowCallout(bool isShown);  // tells what the reward is
    void ShowItemCallout() { ShowCallout(true); }
    void HideItemCallout() { ShowCallout(false); }

    Ref<Label> LabelScore, LabelRequirement;
    Ref<Sprite> checkmarkRuleA, checkmarkRuleB;  // before these two
    Ref<ObjectivePanelReward> PanelReward;       // need not be there, nor what follows
    Ref<Button> buttonShowCallout;
    Ref<UICallout> panelCallout;
    Ref<Sprite> Well;  // in which the lines lie, and how wide that is
    float WellWidth = 0, WellWidthBesideReward = 0;

  private:
    void ShowLines(std::int64_t scoreNeeded, const std::string& requirement, std::int64_t quantity);
    void ShowReward(std::int64_t roomId);
    void ShowMarks(const BnMatchReportDto* report, std::int64_t scoreNeeded);
};

// Something that was won, and how many when it is more than one.
class ResultRewardItem : public Component {
  public:
    void SetSprite(const std::string& sprite) { ImageIcon->Image = sprite; }
    void SetQuantity(std::int64_t quantity);

    Ref<Sprite> ImageIcon;
    Ref<Label> LabelCount;
    Vector2 IconOverCount;  // where the icon makes room for it
};

// Up to four rewards side by side, on a Grid: Parts/RewardRows. Unknown items and those without a picture are
// left out.
class RewardRows : public Component {
  public:
    static constexpr std::size_t RewardItemDisplayMax = 4;

    void Show(std::span<const BnItemQuantityDto> items);
    void ShowWon(std::vector<BnItemQuantityDto> changes);  // of a match: only gains, and no unlocks

    std::vector<Ref<ResultRewardItem>> Rows;  // clones of the pool "RewardItem"
};

}  // namespace bingo
