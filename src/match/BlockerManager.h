#pragma once
#include <memory>
#include <vector>

#include "behaviour/BehaviourTree.h"
#include "match/BingoSquare.h"

namespace bingo {

class BingoGame;

// A blocker, which covers a square until a tree moves or destroys it. Its type is the id of a blackboard,
// which sets its picture and whether it can be daubed.
class BlockerComponent {
  public:
    int Id = 0;
    int Type = 0;
    BingoSquare* Square = nullptr;
    std::unique_ptr<BehaviourTree> Tree;
    bool CoversSquare() const {  // false once it is destroyed, unless replaced
        return Square->HasStatesAny(BingoSquareState::CombinedBlocker);
    }

    // Returns false, and changes nothing, if there is no such type.
    bool SetTypeId(BingoGame& game, int type, bool showEffect);
    void MoveToNewSquare(BingoGame& game, BingoSquare& to);
    void OnReclaim(BingoGame& game);

  private:
    void SetArt(BingoGame& game, const std::string& art, bool showEffect);
    void StoreSquare();
};

// The blockers of a match. Trees may create and destroy blockers while the list is being ticked. So squares
// are covered and uncovered at once, but the list changes only with the next tick.
class BlockerManager {
  public:
    static constexpr int ControlBehaviourTreeId = 50;  // the tree of every blocker
    explicit BlockerManager(BingoGame& game) : _game(game) {}

    void Reset();
    void Tick();

    void CreateBlocker(BingoSquare& square, int type);  // covers the square at once
    void DestroyBlocker(int id);
    BlockerComponent* GetById(int id);  // null for an unknown id, and for a new blocker until the next tick
    BlockerComponent* GetOnSquare(const BingoSquare& square);

  private:
    BingoGame& _game;
    int _nextId = 0;
    // Sorted by id: they draw random numbers in this order.
    std::vector<std::unique_ptr<BlockerComponent>> _blockers;
    std::vector<std::unique_ptr<BlockerComponent>> _pendingCreate;
    std::vector<int> _pendingDestroy;
};

}  // namespace bingo
