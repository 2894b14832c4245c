#pragma once
#include "platform/widgets/Scrolling.h"
#include "rewards/streak/DailyRewardsItem.h"
#include "ui/Flycon.h"
#include "ui/UIScreen.h"

namespace bingo {

// The calendar of the streak. The inventory already has today's reward, but the popup's currency bar leaves
// it out until it is claimed. If nothing is new, the popup counts down to the next day.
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

    float itemWidth = 0, itemWidthNew = 0;  // a new reward's card is larger
    float itemPaddingStart = 0;             // before each line
    FlyconSettings flyconSettings;

    void Setup();
    void HandleButtonClicked();
    void OnFixedStep() override;

  protected:
    void OnPush() override;
    void OnReturn(UIScreen&) override { SetupCurrencyBar(); }  // takes the bar back from the store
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
    std::optional<Routine<>> _routine;  // run by OnFixedStep, so that it pauses and ends with the popup

    std::vector<Ref<DailyRewardsItem>> _items;
    Ref<BingoCurrencyBar> _currencyBar;
    Date _nextRewardDate;
};

}  // namespace bingo
