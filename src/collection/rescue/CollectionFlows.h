#pragma once
#include "collection/rescue/CharacterPopups.h"
#include "online/records/BnMatch.h"

// The flows from a prize to a rescue, for the match, the wheel and all else that gives characters and items.
namespace bingo {

bool CanRescue(std::int64_t characterId);  // the character is found, and the player has all its items

namespace BingoFlowTools {

// The first shows its popup for the first character in the output, the second for the first that can be
// rescued. Both return null if there is no such character.
PopupCharacterFound* CheckCharacterFound(const ItemTxResponse::TxOutputDto* txOutput);
PopupCharacterRescue* CheckCharacterRescue();

}  // namespace BingoFlowTools

// Announces the characters that a match has given, each once.
Routine<> ShowCharactersFound(BnMatchReportResponse report);

// Waits for a rescue offer to close and, if it was taken, shows what the character brings:
//
//     co_await FollowRescueOffer(BingoFlowTools::CheckCharacterRescue());
Routine<> FollowRescueOffer(Ref<PopupCharacterRescue> offer);

// Shows an item that has just been won, without arrows to the other items of its character.
struct BingoFlowShowCollectionItem {
    std::int64_t ItemDefId = 0;
    Routine<> Do() const;
};

// Offers to give away an item of which the player has spares. Does nothing for a child.
struct BingoFlowShowCollectionGift {
    std::int64_t rewardItemDefId = 0;
    Routine<> Do() const;
};

// Called after a room: these offer to give away a spare of its item, as above, and show the wheel if it is
// unlocked and a spin is free.
Routine<> ShowSpareOfRoom(std::int64_t roomId);
Routine<> ShowWheelOfRoom(std::int64_t roomId);
// Opens the wheel in any case, for the owner of the room's item or else the first character.
Popup& OpenWheelOfRoom(std::int64_t roomId);

}  // namespace bingo
