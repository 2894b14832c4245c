#pragma once
#include <optional>
#include <string>

#include "match/IMatchView.h"

namespace bingo {

// Flags for the state of a square, which can be combined. Behaviour trees refer to them by number.
struct BingoSquareState {
    static constexpr int DaubedUser = 1;  // an ordinary daub, which counts only if the number was called
    static constexpr int HasCalledBall = 2;
    static constexpr int Tautology = 4;  // always set, so that a filter can include every square
    static constexpr int HasBonus = 8;
    static constexpr int DaubedFlipper = 16;    // copied from another card
    static constexpr int HasSelection = 32;     // highlighted for the player to select
    static constexpr int DaubedCorrectly = 64;  // counts, and has scored
    static constexpr int HasPattern = 128;      // belongs to the room's own pattern
    static constexpr int HasBingo = 256;
    static constexpr int DaubedFree = 512;        // a free daub, or free from the start: always counts
    static constexpr int Blocked = 1024;          // by a blocker that can't be daubed
    static constexpr int BlockedDaubable = 2048;  // by a blocker that can be daubed, which counts as a hit

    static constexpr int CombinedAll = -1;
    static constexpr int CombinedBlocker = Blocked | BlockedDaubable;
    static constexpr int CombinedCounted = DaubedFlipper | DaubedCorrectly | DaubedFree;  // 592
    static constexpr int CombinedDaubed = CombinedCounted | DaubedUser | HasBingo;        // 849
    static constexpr int CombinedUndaubable = CombinedCounted | HasBingo | Blocked;       // 1872
};

// A bonus on a square, collected by the first daub that counts.
struct BingoSquareBonus {
    int Bonus = 0;  // a RoomBonus
    int Quantity = 0;
    std::int64_t BehaviourId = 0;  // the tree, if its kind starts one; 0: the default of its kind
    std::string Sprite = {};       // if empty, the default of its kind
};

// One square of a card. Reports every change to the card's display.
class BingoSquare {
  public:
    BingoCard* Card = nullptr;
    int CardSquareIndex = 0;

    int GetColumn() const;
    int GetRow() const;
    operator MatchPlace() const;
    std::string ToString() const;  // card, value and index, as "c0:v17:i5"

    void SetStates(int states) { SetStateBitmask(_states | states); }
    void UnsetStates(int states) { SetStateBitmask(_states & ~states); }
    void SetStateBitmask(int states);  // sets exactly these
    bool HasStatesAny(int states) const { return (_states & states) != 0; }
    bool HasStatesAll(int states) const { return (_states & states) == states; }
    int GetStateBitmask() const { return _states; }
    void SetSelection(bool isActive);  // highlights it for the player to select

    void SetValue(int ballValue);
    int GetValue() const { return _value; }  // 0 for squares that are free from the start

    void SetBonus(std::optional<BingoSquareBonus> bonus);
    const std::optional<BingoSquareBonus>& GetBonus() const { return _bonus; }

    void SetComboCount(int comboCount);
    int GetComboCount() const { return _comboCount; }  // largest combo of the call that won it

    void SetBlockerArt(std::string sprite);
    const std::string& GetBlockerArt() const { return _blockerArt; }

    void Reset();

  private:
    void UpdateArt();

    int _states = BingoSquareState::Tautology;
    int _value = 0;
    int _comboCount = 0;
    std::optional<BingoSquareBonus> _bonus;
    std::string _blockerArt;
};

}  // namespace bingo
