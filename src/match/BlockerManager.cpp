#include "match/BlockerManager.h"

#include <algorithm>

#include "foundation/Guard.h"
#include "match/BingoGame.h"

namespace bingo {

// --- One blocker ---

bool BlockerComponent::SetTypeId(BingoGame& game, int type, bool showEffect) {
    const std::optional<Blackboard> kind = game.Services.Behaviours.GetBlackboard(type);
    if (!kind) {
        LogWarning("match: unknown blocker type " + std::to_string(type));
        return false;
    }
    Type = type;
    Tree->Blackboard.Cascade(*kind);
    const bool isDaubable = Tree->Blackboard.GetEntry<bool>("IS_TAPPABLE_BLOCKER", false) ||
                            Tree->Blackboard.GetEntry<bool>("IS_DAUBABLE_BLOCKER", false);
    const std::string art = Tree->Blackboard.GetEntry<std::string>("BLOCKER_ART_INDEX", "");

    Square->UnsetStates(BingoSquareState::CombinedBlocker | BingoSquareState::DaubedUser);
    Square->SetStates(isDaubable ? BingoSquareState::BlockedDaubable : BingoSquareState::Blocked);
    SetArt(game, art, showEffect);

    Tree->Blackboard.InsertEntry<bool>("ACTIVATED", true);
    Tree->Blackboard.InsertEntry<int>("BLOCKER_COMPONENT_HASH", Id);
    StoreSquare();
    return true;
}

void BlockerComponent::MoveToNewSquare(BingoGame& game, BingoSquare& to) {
    const int states = Square->GetStateBitmask() & BingoSquareState::CombinedBlocker;
    const std::string art = Square->GetBlockerArt();
    OnReclaim(game);

    Square = &to;
    Square->UnsetStates(BingoSquareState::DaubedUser);
    Square->SetStates(states);
    SetArt(game, art, false);
    StoreSquare();
}

void BlockerComponent::OnReclaim(BingoGame& game) {
    Square->UnsetStates(BingoSquareState::CombinedBlocker);
    SetArt(game, "", true);
}

// Replaces the blocker's picture. With showEffect, the old one bursts.
void BlockerComponent::SetArt(BingoGame& game, const std::string& art, bool showEffect) {
    if (showEffect && !Square->GetBlockerArt().empty())
        game.View->ShowEffect(*Square, Square->GetBlockerArt());
    Square->SetBlockerArt(art);
}

void BlockerComponent::StoreSquare() {
    Tree->Blackboard.InsertEntry<BlackboardList>("ATTACHED_TO_BINGO_SQUARE",
                                                 std::make_shared<std::vector<std::any>>(1, Square));
}

// --- All of them ---

void BlockerManager::Reset() {
    _nextId = 0;
    _blockers.clear();
    _pendingCreate.clear();
    _pendingDestroy.clear();
}

void BlockerManager::Tick() {
    for (const int id : std::exchange(_pendingDestroy, {})) {
        const BlockerComponent* const blocker = GetById(id);
        if (!blocker)
            continue;
        // Daubs the square if its number was called while the blocker covered it. Not if another blocker is
        // there now: the daub could hit that.
        if (!blocker->CoversSquare() && _game.BallHopper.IsBallCalled(blocker->Square->GetValue()))
            _game.DaubingTool.Daub(*blocker->Square, false);
        std::erase_if(_blockers, [id](const auto& other) { return other->Id == id; });
    }
    std::ranges::move(_pendingCreate, std::back_inserter(_blockers));
    _pendingCreate.clear();

    for (const auto& blocker : _blockers)
        Guard([&] { blocker->Tree->Tick(); });
}

void BlockerManager::CreateBlocker(BingoSquare& square, int type) {
    Guard([&] {
        auto blocker = std::make_unique<BlockerComponent>();
        blocker->Id = _nextId++;
        blocker->Square = &square;
        blocker->Tree = _game.Services.Behaviours.GetBehaviourTree(ControlBehaviourTreeId);
        if (!blocker->Tree)
            LogWarning("match: blockers have no tree");
        else if (blocker->SetTypeId(_game, type, false))
            _pendingCreate.push_back(std::move(blocker));
    });
}

void BlockerManager::DestroyBlocker(int id) {
    if (BlockerComponent* const blocker = GetById(id)) {
        blocker->OnReclaim(_game);
        _pendingDestroy.push_back(id);
    }
}

BlockerComponent* BlockerManager::GetById(int id) {
    const auto blocker = std::ranges::find(_blockers, id, &BlockerComponent::Id);
    return blocker != _blockers.end() ? blocker->get() : nullptr;
}

BlockerComponent* BlockerManager::GetOnSquare(const BingoSquare& square) {
    const auto blocker = std::ranges::find(_blockers, &square, &BlockerComponent::Square);
    return blocker != _blockers.end() ? blocker->get() : nullptr;
}

}  // namespace bingo
