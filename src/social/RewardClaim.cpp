#include "social/RewardClaim.h"

#include "app/BingoLocalization.h"
#include "foundation/fields/Convert.h"
#include "player/RunItemTxOperation.h"
#include "ui/BingoPopup.h"
#include "ui/PopupBlocker.h"

namespace bingo {

Routine<bool> ClaimReward(std::int64_t itemTxId, bool showsError) {
    RunItemTxOperation claim{.ItemTxId = itemTxId};
    {
        const InteractionBlock block;
        co_await claim.Do();
    }

    const auto output = claim.Response ? claim.Response->txOutput : nullptr;
    if (!output || output->txInstanceOutputs.empty()) {
        if (showsError)
            BingoPopup::ShowError("Warning_Network_Server",
                                  claim.Response ? "" : AsApplicationCodeString(claim.Error));
        co_return false;
    }
    const auto result = ItemTxResult(output->txInstanceOutputs.front().result);
    if (result != ItemTxResult::Success && showsError)
        BingoPopup::ShowError(BingoService::Localization->Has(ToText(result)) ? ToText(result)
                                                                              : "Warning_Unknown");
    co_return result == ItemTxResult::Success;
}

}  // namespace bingo
