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

    // That of the next spin. While one is on its way, the services have not yet taken its price: `unpaid`.
    std::optional<ItemTxParamDto> Choose(CharacterState state, const IBingoInventory& inventory,
                                         const std::optional<ItemTxParamDto>& unpaid = {}) const;
    static std::int64_t GetQuantityLeft(const IBingoInventory& inventory, std::int64_t itemDefId,
                                        const std::optional<ItemTxParamDto>& unpaid);
};

}  // namespace bingo
