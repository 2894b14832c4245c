#include "app/BingoService.h"
#include "online/records/BnCommon.h"
#include "platform/widgets/Controls.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "social/invite/SocialPrompts.h"
#include "ui/BingoPopup.h"

namespace bingo {

// Writes the diamonds that a transaction gives on the label beside it: "+25".
class UiRewardLabel : public Component {
  public:
    std::int64_t ItemTxId = 0;

    void OnEnabled() override {
        for (const ItemTxParamDto& line :
             BingoService::InventoryTools->GetListOfEarnedTxParamsByTxId(ItemTxId))
            if (line.in_ItemDef_id == BnItemDefId::SOFT_CURRENCY)
                Ref(Object().Find<Label>())->Caption = "+" + std::to_string(line.outChangeQuantity);
    }
};
FIELDS(UiRewardLabel, ItemTxId)

// Shows its button to whoever may still connect with the network. The popup that it lies in makes way.
class ConnectOffer : public Component {
  public:
    Ref<SceneObject> ButtonConnect;
    float Drop = 0;  // without the button, all that it stands with moves down so far

    void OnEnabled() override {
        ButtonConnect->SetActive(!BingoService::Coppa->IsAgeRestricted() && !IsLinkedWithNetwork());
        Object().Parent()->Nudge.Y = ButtonConnect->IsSelfActive() ? 0 : -Drop;
    }
    void OnConnectButton() {
        BingoService::Screen->PopScreen();
        BingoPopup::ShowSocialConnect();
    }
};
FIELDS(ConnectOffer, ButtonConnect, Drop, CALL(OnConnectButton))

// Is seen while the player writes in the input above it.
class UiInputFocus : public Component {
  public:
    void OnLateFrame() override { Object().Alpha = Object().FindAbove<TextInput>()->IsSelected() ? 1 : 0; }
};
FIELDS(UiInputFocus)

}  // namespace bingo
