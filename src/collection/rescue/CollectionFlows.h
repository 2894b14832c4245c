#pragma once
#include "collection/rescue/CharacterPopups.h"
#include "online/records/BnMatch.h"

// The ways from a prize to a rescue, for the match, the wheel and whatever else gives characters and items.
namespace bingo {

bool CanRescue(std::int64_t characterId);  // he is found, and the player has all that he misses

namespace BingoFlowTools {

// These show their popup, or give none: for the first character that the output names, and for the first one
// who can be rescued.
PopupCharacterFound* CheckCharacterFound(const ItemTxResponse::TxOutputDto* txOutput);
PopupCharacterRescue* CheckCharacterRescue();

}  // namespace BingoFlowTools

// Announces whom a match has given, each once.
Routine<> ShowCharactersFound(BnMatchReportResponse report);

// Waits for a rescue offer to close and, if it was taken, tells what the character brings:
//
//     co_await FollowRescueOffer(BingoFlowTools::CheckCharacterRescue());
Routine<> FollowRescueOffer(Ref<PopupCharacterRescue> offer);

// Shows an item that has just been won, without the others of its character.
struct BingoFlowShowCollectionItem {
    std::int64_t ItemDefId = 0;
    Routine<> Do() const;
};

// Shows an item of which the player has spares; not to a child.
struct BingoFlowShowCollectionGift {
    std::int64_t rewardItemDefId = 0;
    Routine<> Do() const;
};

// Back on the map from a room: its item, if he has spares of it, and the wheel, if he has a free spin.
Routine<> ShowSpareOfRoom(std::int64_t roomId);
Routine<> ShowWheelOfRoom(std::int64_t roomId);
Popup& OpenWheelOfRoom(std::int64_t roomId);  // of the character who misses its item, spin or not

// Starts the flow behind a button that asks the services. Touches are kept out from this very moment, until
// the flow ends or drops its block.
void StartBlocking(std::function<Routine<>(std::shared_ptr<InteractionBlock> block)> flow);

}  // namespace bingo
