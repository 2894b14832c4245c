#pragma once
#include "platform/widgets/Widgets.h"
#include "rewards/streak/StreakCalendar.h"

namespace bingo {

// A day of the calendar: a card on its piece of the line.
class DailyRewardsItem : public Component {
  public:
    Ref<Label> labelDay, labelItemQuantity;
    Ref<Sprite> ImageBackground;  // a piece of the line
    Ref<Sprite> ImageCard, ImageIcon, ImageClaimed, ImageRays, ImageGiftBox;
    float NewRewardScale = 1;  // of the card of a new reward

    void ApplyState(const StreakDay& state, float width);
    void PresentReward();

  private:
    void SetClaimed(bool isClaimed);
    StreakDay _state;
};

}  // namespace bingo
