#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

class IBingoInventory;
class IConfigProvider;
class InventoryTools;

// The three ways to pay for a spin, each the first cost of its transaction. None where that has no cost.
struct SpinPrices {
    static constexpr auto TX_ITEM_PRIMARY = "GachaWheelTxPrimary", TX_ITEM_LOCKED = "GachaWheelTxLocked",
                          TX_ITEM_SECONDARY = "GachaWheelTxSecondary";

    std::optional<ItemTxParamDto> Primary;    // whenever he can pay it: a free spin
    std::optional<ItemTxParamDto> Locked;     // for a character who is lost
    std::optional<ItemTxParamDto> Secondary;  // for the others, and when he can pay nothing

    static SpinPrices Read(const IConfigProvider& config, const InventoryTools& tools);

    // The offset is 0 for the spin that he is about to make. For the one after it, while the services have
    // not yet charged him, it is the change that they will make.
    std::optional<ItemTxParamDto> Choose(CharacterState state, const IBingoInventory& inventory,
                                         int offset = 0) const;
};

}  // namespace bingo
