#include "app/BingoService.h"
#include "online/records/BnCommon.h"
#include "platform/widgets/Controls.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "social/invite/SocialPrompts.h"
#include "ui/BingoPopup.h"

namespace bingo {

// Shows a transaction's diamonds on the label of the same object: "+25".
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

// Offers to link the social network, but not to children or linked players. Accepting closes the popup that
// contains the offer.
class ConnectOffer : public Component {
  public:
    Ref<SceneObject> ButtonConnect;
    float Drop = 0;  // how far the parent moves down without the offer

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

// Visible only while the text input that contains it is selected.
class UiInputFocus : public Component {
  public:
    void OnLateFrame() override { Object().Alpha = Object().FindAbove<TextInput>()->IsSelected() ? 1 : 0; }
};
FIELDS(UiInputFocus)

}  // namespace bingo
