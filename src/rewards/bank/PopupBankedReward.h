#pragma once
#include "platform/scene/Tweens.h"
#include "platform/widgets/Controls.h"
#include "rewards/bank/ServiceBankedReward.h"
#include "ui/Buttons.h"
#include "ui/UIScreen.h"

namespace bingo {

// The bank, as a jar of diamonds: how full it is, what a match has added, and what it has paid. Its button
// buys a token, which is used at once.
class PopupBankedReward : public Popup {
  public:
    Ref<Sprite> JarFill;
    Ref<SceneObject> JarHeap;                       // sits on the top edge of the fill
    float ShareOfEmptyJar = 0, ShareOfFullJar = 1;  // values of JarFill's FillAmount
    Ref<ProgressBar> LevelBar;
    Ref<Label> LabelAdded, LabelHeading, LabelQuantity, LabelMax, LabelHint;
    Ref<SceneObject> StickerAdded, PanelPaid;
    Ref<Button> ButtonPurchase;

    // Call one of these before the popup is shown.
    void SetupAddReward(const BnBankedRewardAddResponse& response);
    void SetupClaimReward();

    void SelectPurchase();
    void BeginClaim();

    void OnFrame() override;

  protected:
    void OnPush() override;

  private:
    void Setup(std::function<void()> onPush);
    void ShowButton();
    void ShowLevel();
    void BeginAddRewards(std::int64_t added);
    void ShowPaid(std::int64_t paid);
    static Routine<> DoPurchase(Ref<PopupBankedReward> popup, std::shared_ptr<InteractionBlock> block);
    static Routine<> DoClaim(Ref<PopupBankedReward> popup, std::shared_ptr<InteractionBlock> block);

    std::optional<PurchaseItem> _purchaseItem;
    std::function<void()> _onSetupAction;
    float _share = 0;  // the level that LevelBar moves towards
};

}  // namespace bingo
