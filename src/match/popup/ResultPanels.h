#pragma once
#include "match/ObjectivesManager.h"
#include "platform/ClipPlayer.h"
#include "platform/Widgets.h"

namespace bingo {

// What the popups before and after a match have in common.

// The stars that were earned in a room.
class TrophyPanelController : public Component {
  public:
    void SetRatingStatic(std::int64_t stars);
    void SetRatingAnimated(std::int64_t stars);  // they land one after the other, when its clip says so
    void LandNextStar();

    List<Ref<ClipPlayer>> Stars;  // Parts/Star

  private:
    void ShowNone();
    std::int64_t _earned = 0;
    int _landed = 0;
};

// What a room asks for: a score, and something about bingos.
class ObjectivePanelController : public Component {
  public:
    void InitRoom(std::int64_t roomId);
    void InitResult(const ObjectivesManager& objectives);  // of a match, and what was done of them

    Ref<Label> LabelScore, LabelRequirement;
    Ref<Sprite> MarkScore, MarkRequirement;
    std::string ImageSuccess, ImageFail;
};

// Something that was won, and how many when it is more than one.
class ResultRewardItem : public Component {
  public:
    void Show(const std::string& sprite, std::int64_t quantity);

    Ref<Sprite> ImageIcon;
    Ref<Label> LabelCount;
    Vector2 IconOverCount;  // where the icon makes room for it
};

}  // namespace bingo
