#pragma once
#include <memory>
#include <vector>

#include "behaviour/BehaviourTree.h"
#include "match/BingoSquare.h"

namespace bingo {

class BingoGame;

// Covers a square until its tree has it changed, moved or destroyed. Its kind is a blackboard of the
// catalogue that says how it looks and whether daubs hit it.
class BlockerComponent {
  public:
    int Id = 0;
    int Type = 0;
    BingoSquare* Square = nullptr;
    std::unique_ptr<BehaviourTree> Tree;
    bool CoversSquare() const {  // until it is destroyed
        return Square->HasStatesAny(BingoSquareState::CombinedBlocker);
    }

    // False when there is no such kind; then it stays what it was.
    bool SetTypeId(BingoGame& game, int type, bool showEffect);
    void MoveToNewSquare(BingoGame& game, BingoSquare& to);
    void OnReclaim(BingoGame& game);

  private:
    void SetArt(BingoGame& game, const std::string& art, bool showEffect);
    void TellSquare();
};

// The blockers of a match. Trees create and destroy them while others are ticked, so both take effect with
// the next tick.
class BlockerManager {
  public:
    static constexpr int ControlBehaviourTreeId = 50;  // the tree of every blocker
    explicit BlockerManager(BingoGame& game) : _game(game) {}

    void Reset();
    void Tick();

    void CreateBlocker(BingoSquare& square, int type);  // covers the square at once
    void DestroyBlocker(int id);
    BlockerComponent* GetById(int id);  // null when there is none, or only from the next tick on
    BlockerComponent* GetOnSquare(const BingoSquare& square);

  private:
    BingoGame& _game;
    int _nextId = 0;
    std::vector<std::unique_ptr<BlockerComponent>> _blockers;  // by id: they draw, so their order is a rule
    std::vector<std::unique_ptr<BlockerComponent>> _pendingCreate;
    std::vector<int> _pendingDestroy;
};

}  // namespace bingo
