#include "app/BingoService.h"
#include "online/records/BnCommon.h"
#include "platform/widgets/Controls.h"
#include "player/InventoryTools.h"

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

// Is seen while the player writes in the input above it.
class UiInputFocus : public Component {
  public:
    void OnLateFrame() override { Object().Alpha = Object().FindAbove<TextInput>()->IsSelected() ? 1 : 0; }
};
FIELDS(UiInputFocus)

}  // namespace bingo
