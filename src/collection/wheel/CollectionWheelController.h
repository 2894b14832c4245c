#pragma once
#include "collection/wheel/CollectionWheelInfo.h"
#include "collection/wheel/SpinPrices.h"
#include "ui/UIScreen.h"

namespace bingo {

class BingoCurrencyBar;
class CollectionWheelRewards;
class CollectionWheelSpinner;
class InteractionBlock;
class RewardItem;
class WheelSpinButton;
struct BnGachaRewardResponse;
struct OnInventoryUpdated;

// The wheel of one character, from the price of a spin to the popups that follow its prize. Windows embed it
// as a view, Parts/Wheel, beside a Parts/WheelInfo, and refresh it in their OnReturn.
class CollectionWheelController : public UIScreen {
  public:
    static constexpr auto WheelWindowTitleLocId = "PopupTitle_Wheel";

    Ref<CollectionWheelInfo> WheelInfo;
    Ref<CollectionWheelSpinner> WheelSpinner;
    Ref<CollectionWheelRewards> WheelRewards;
    Ref<WheelSpinButton> SpinButton;
    Ref<SceneObject> WheelScaler;
    float WheelSmallScale = 1;   // its scale on a narrow screen
    bool ShowsErrorCode = true;  // after a failed spin

    // The currency bar is the window's. It leaves the prize out until the wheel has stopped.
    void Show(std::int64_t characterItemDefId, BingoCurrencyBar& currencyBar);

    std::int64_t CharacterItemDefId() const { return _characterItemDefId; }
    std::int32_t WheelLayoutIndexCurrent() const { return _wheelLayoutIndex; }

    void OnCreated() override;
    void OnEnabled() override;

  protected:
    void OnReturn(UIScreen& fromScreen) override;

  private:
    void HandleInventoryUpdated(const OnInventoryUpdated&);
    void UpdateWheelLayout();
    void UpdateCostDisplay(const std::optional<ItemTxParamDto>& unpaid = {});
    void HandleOnSpinPress();
    static Routine<> Spin(Ref<CollectionWheelController> wheel, ItemTxParamDto cost,
                          std::shared_ptr<InteractionBlock> block);
    void Abandon();  // ends the spin without showing a prize
    void ShowPrize(const BnGachaRewardResponse& response);
    void FlyPrize(const RewardItem& cell);
    std::optional<ItemTxParamDto> GetSpinCost(const std::optional<ItemTxParamDto>& unpaid = {}) const;

    Ref<BingoCurrencyBar> _currencyBar;
    SpinPrices _prices;
    std::int64_t _characterItemDefId = 0;
    std::int32_t _wheelLayoutIndex = 0;
    std::int64_t _shownCostTx = 0;  // the transaction behind the price on the button
    bool _hasLayout = false;
    std::weak_ptr<InteractionBlock> _spin;  // alive while a spin is under way
};

}  // namespace bingo
