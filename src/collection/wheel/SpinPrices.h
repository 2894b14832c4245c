#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

class IBingoInventory;
class IConfigProvider;
class InventoryTools;

// The three prices of a spin. Each comes from a configured transaction, and is absent if that costs nothing.
struct SpinPrices {
    static constexpr auto TX_ITEM_PRIMARY = "GachaWheelTxPrimary", TX_ITEM_LOCKED = "GachaWheelTxLocked",
                          TX_ITEM_SECONDARY = "GachaWheelTxSecondary";

    std::optional<ItemTxParamDto> Primary;    // a free spin, whenever the player has one
    std::optional<ItemTxParamDto> Locked;     // for a lost character
    std::optional<ItemTxParamDto> Secondary;  // for other characters, and if the player can't pay Locked

    static SpinPrices Read(const IConfigProvider& config, const InventoryTools& tools);

    // Returns the price of the next spin. `unpaid` is the price of a spin in progress, if the services
    // haven't charged it yet.
    std::optional<ItemTxParamDto> Choose(CharacterState state, const IBingoInventory& inventory,
                                         const std::optional<ItemTxParamDto>& unpaid = {}) const;
    static std::int64_t GetQuantityLeft(const IBingoInventory& inventory, std::int64_t itemDefId,
                                        const std::optional<ItemTxParamDto>& unpaid);
};

}  // namespace bingo
