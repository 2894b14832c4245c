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
    Ref<SceneObject> JarHeap;                       // lies on the cut of the fill
    float ShareOfEmptyJar = 0, ShareOfFullJar = 1;  // of the fill's picture
    Ref<ProgressBar> LevelBar;
    Ref<Label> LabelAdded, LabelHeading, LabelQuantity, LabelMax, LabelHint;
    Ref<SceneObject> StickerAdded, PanelPaid;
    Ref<Button> ButtonPurchase;

    // One of these before it is shown.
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
    static Routine<> DoPurchase(Ref<PopupBankedReward> popup);
    static Routine<> DoClaim(Ref<PopupBankedReward> popup);

    std::optional<PurchaseItem> _purchaseItem;
    std::function<void()> _onSetupAction;
    float _share = 0;  // to which the jar is on its way
};

}  // namespace bingo
