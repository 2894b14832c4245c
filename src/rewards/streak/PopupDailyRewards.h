#pragma once
#include "platform/widgets/Scrolling.h"
#include "rewards/streak/DailyRewardsItem.h"
#include "ui/Flycon.h"
#include "ui/UIScreen.h"

namespace bingo {

// The calendar of the streak. Today's reward is in the player's hands already: its bar leaves it out until he
// claims. When nothing is new, it counts down to the next day.
class PopupDailyRewards : public Popup {
  public:
    Ref<ScrollView> scrollViewItems;
    Ref<Button> buttonContext;  // claims, or closes
    Ref<SceneObject> panelReward, panelNextReward;
    Ref<Label> labelNextRewardTimer;

    Ref<SceneObject> panelSocialReward;
    Ref<SceneObject> panelSocialNotConnected, panelSocialConnected, panelSocialConnectedNoFriends;
    Ref<Label> labelSocialRewardTitle, labelSocialRewardQuantity;
    Ref<Sprite> spriteSocialRewardIcon;

    Ref<SceneObject> panelTotalReward, panelTotalRewardA, panelTotalRewardB;
    Ref<Label> labelTotalRewardQuantityA, labelTotalRewardQuantityB;
    Ref<Sprite> spriteTotalRewardIconA, spriteTotalRewardIconB;

    float itemWidth = 0, itemWidthNew = 0;  // today's card is larger
    float itemPaddingStart = 0;             // between two lines
    FlyconSettings flyconSettings;

    void Setup();
    void HandleButtonClicked();
    void OnFixedStep() override;

  protected:
    void OnPush() override;
    void OnReturn(UIScreen&) override { SetupCurrencyBar(); }  // the store has taken it
    void OnPop() override;

  private:
    enum class Stage { Opening, Waiting, Presenting, Presented };

    void SetupItems();
    void SetupSocialRewards();
    void SetupTotalRewards();
    void SetupNextRewards();
    void SetupCurrencyBar();
    void Enter(Stage stage);
    void ScrollCurrentItemIntoView();
    Routine<> DoPostSetup();
    Routine<> DoPresentRewards();

    StreakCalendar _calendar;
    bool _rewardsAvailable = false;
    Stage _stage = Stage::Opening;
    std::optional<Routine<>> _routine;  // its own, so that it rests while it is covered, and ends with it

    std::vector<Ref<DailyRewardsItem>> _items;
    Ref<BingoCurrencyBar> _currencyBar;
    Date _nextRewardDate;
};

}  // namespace bingo
