#pragma once
#include "foundation/containers/Blackboard.h"

// Entries of BingoService::WorldState, through which flows, screens and the match share data.
namespace bingo::WorldStateKeys {

constexpr EntryName<std::int64_t> ROOM_ID = "RoomID";
constexpr EntryName<std::int64_t> ROOM_ID_NEXT = "NextRoomID";
constexpr EntryName<int> ROOM_CARD_NUMBER = "CardNum";
constexpr EntryName<std::int64_t> GAMESTATE_ROOMID = "GameStateRoomId";
constexpr EntryName<std::string> GAMESTATE_SCREEN = "GameStateScreen";
constexpr EntryName<std::string> GAMESTATE_ACTUAL = "ActualBingoGameState";  // the phase of the match
// PopupLeaderboardBrag was shown after the last story match.
constexpr EntryName<bool> HAS_MOVED_UP = "HasMovedUp";
constexpr EntryName<std::int64_t> LAST_VIEWED_CHARACTER_ID = "LastViewedCharacterId";
constexpr EntryName<std::int64_t> ACCESS_UNLOCK_ID = "AccessUnlockId";
constexpr EntryName<std::string> STORE_SHOW_CONTEXT = "StoreShowContext";
constexpr EntryName<std::string> PURCHASE_POPUP = "InitiatedPurchasePopupName";
constexpr EntryName<bool> TRANSITIONING_TO_EVENT = "TransitioningToEvent";
constexpr EntryName<bool> USER_QUITTING = "User_Quitting";

}  // namespace bingo::WorldStateKeys

namespace bingo {

// The phases of a match, for GAMESTATE_ACTUAL, which is empty once the match is over.
struct AppState {
    static constexpr auto BINGO_GAME_STATE_DATA_LOADED = "bingoGameStateDataLoaded";
    static constexpr auto BINGO_GAME_STATE_HAS_SETUP = "bingoGameStateHasSetup";
    static constexpr auto BINGO_GAME_STATE_COUNTDOWN = "bingoGameStateCountdown";  // the game doesn't set it
    static constexpr auto BINGO_GAME_STATE_PLAY = "bingoGameStatePlay";
};

}  // namespace bingo
