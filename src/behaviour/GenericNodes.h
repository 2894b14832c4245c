#pragma once
#include "behaviour/BehaviourTree.h"

// Generic nodes whose m_EntryValue is set by code, since no file can contain it. Set it in the tree that is
// to run: Clone doesn't copy it.
namespace bingo {

// Stores m_EntryValue in the entry, or clears the entry if there is no value.
struct SetWorldStateNode : BehaviourTreeNode {
    BlackboardKey m_EntryKey = "EntryKey";
    std::any m_EntryValue;

    STATUS Tick(BehaviourTree& tree) override;
};

// Completes if the entry holds the same number, bool or text, of the same type, or the same list object.
struct WorldStateTestValueNode : BehaviourTreeNode {
    BlackboardKey m_EntryKey = "EntryKey";
    std::any m_EntryValue;

    STATUS Tick(BehaviourTree& tree) override;
};

}  // namespace bingo
