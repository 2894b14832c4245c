#pragma once
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

enum class CharacterState : int;

// The wheel, on which players win characters and items.

struct BnGachaItemDto {
    std::int64_t id = 0;         // also determines the layout
    std::int64_t itemDefId = 0;  // 0: the character, or one of its collection items
    std::int32_t quantity = 0;
};

// Layouts of the wheel: for a character alone, or by the number of its collection items.
struct GachaCollectionWheelOffset {
    static constexpr std::int32_t CHARACTER = 0, TWO_ITEMS = 200, THREE_ITEMS = 300, FOUR_ITEMS = 400,
                                  FIVE_ITEMS = 500, SIX_ITEMS = 600;
};
struct BnGachaTools {
    static constexpr std::int32_t CollectionItemMax = 6;

    // Returns the layout that an item's id selects: CHARACTER for 0 to 199, the hundreds for 200 to 599, and
    // SIX_ITEMS for all others, even negative ones.
    static std::int32_t GetOffsetForTableEntryId(std::int64_t entryId);
    static std::int32_t GetWheelLayoutIndexForCollectionItemCount(std::int32_t collectionItemCount);
    static std::int32_t GetWheelLayoutIndex(CharacterState state, std::int32_t collectionItemCount);

    using Layouts = Map<std::int32_t, List<BnGachaItemDto>>;
    static Layouts WheelLayoutCollection(const List<BnGachaItemDto>& gachaItems);
};

struct BnGachaRewardResponse {
    TEXTS(RequestResult, Success, Failure_Unknown, Failure_CannotAfford, Failure_TransactionFailure,
          Failure_InvalidTargetSection);
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputCost;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputReward;
    std::int32_t TargetSection = 0;  // where the wheel stops: an index into the layout's items
    std::int32_t WheelLayoutIndex = 0;
    std::shared_ptr<BnGachaItemDto> GachaItem;
};
struct BnGachaRewardRequest {
    using Route = Post<"/bnGachaReward", BnGachaRewardResponse>;
    std::int64_t CharacterId = 0;
    std::int64_t SpinCostTxId = 0;  // a BnItemTxId that begins with BuySpin
    std::int32_t WheelLayoutIndex = 0;
};

}  // namespace bingo
