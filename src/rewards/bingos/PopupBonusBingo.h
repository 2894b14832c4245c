#pragma once
#include "online/records/ItemTx.h"
#include "platform/widgets/Layout.h"
#include "ui/Buttons.h"
#include "ui/UIScreen.h"

namespace bingo {

// An item that comes with the bingos of an offer.
class BonusBingoRewardItem : public Component {
  public:
    Ref<Label> LabelQuantity;
    Ref<Sprite> ImageIcon;

    void SetQuantity(int quantity) { LabelQuantity->Caption = "+" + std::to_string(quantity); }
    void SetIcon(const std::string& spriteName) { ImageIcon->Image = spriteName; }
};

// Offers more bingos when none are left. BingoFlowBonusBingo buys them, and closes the popup.
class PopupBonusBingo : public Popup {
  public:
    static constexpr std::size_t RewardItemDisplayMax = 3;

    Ref<Label> suffixLabel, diamondCostLabel, LabelCount;
    Ref<Grid> GridRewardItems;
    Ref<SceneObject> PanelNoRewards;
    Ref<UiButtonSpinner> ButtonBuyBingos;

    static int GetDiamondCost(const std::vector<ItemTxParamDto>& costParams);  // 0 if none is in diamonds

    void Init(const std::vector<ItemTxParamDto>& costParams, const std::vector<ItemTxParamDto>& rewardParams,
              int bonusBingosCount, std::function<void()> callbackPlay, std::function<void()> callbackEnd);
    void OnPlayClick();
    void OnEndClick();

  protected:
    void OnPush() override;
    void OnReturn(UIScreen&) override { OnPush(); }  // takes the currency bar back from the store

  private:
    std::function<void()> _callbackPlay, _callbackEnd;
    std::vector<Ref<BonusBingoRewardItem>> _resultRewardItems;
};

}  // namespace bingo
