#include "player/InventoryTools.h"

#include <algorithm>

#include "app/BingoService.h"
#include "online/clients/StaticData.h"
#include "online/records/BnCommon.h"
#include "online/records/BnTxProgramParser.h"

namespace bingo {

std::int64_t InventoryTools::GetStarItemDefId(std::int64_t roomId) {
    return BnItemDefIdOffset::STAR_OFFSET + roomId;
}

std::optional<ItemTxParamDto> InventoryTools::GetMatchCostFromTxProgram(std::int64_t roomId, int cardNumber,
                                                                        const Text& ab) {
    const std::vector<BnRoomCostDto> costs = BingoService::Data->GetRoomCostsByRoomId(roomId);
    const auto isOf = [](const Text& segment) {
        return [&](const BnRoomCostDto& cost) { return !cost.ab.IsAbsent() && cost.ab == segment; };
    };
    const Text everyone = "";
    const Text& segment = std::ranges::any_of(costs, isOf(ab)) ? ab : everyone;

    const auto cost = std::ranges::find_if(costs, [&](const BnRoomCostDto& candidate) {
        return candidate.cardNumber == cardNumber && isOf(segment)(candidate);
    });
    const auto lines =
        cost != costs.end() ? BnTxProgramParser::Parse(cost->txProgram) : List<ItemTxParamDto>();
    return lines.empty() ? std::nullopt : std::optional(lines.front());
}

const ItemTxResponse::TxOutputDto::TxInstanceOutputDto* GetSuccessfulItemTxOutput(
    const ItemTxResponse::TxOutputDto* txOutput) {
    if (!txOutput || txOutput->txInstanceOutputs.empty())
        return nullptr;
    const auto& first = txOutput->txInstanceOutputs.front();
    return first.result == ItemTxResult::Success ? &first : nullptr;
}

}  // namespace bingo
