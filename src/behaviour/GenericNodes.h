#pragma once
#include "behaviour/BehaviourTree.h"

// The generic nodes that code has to know: no text can give their m_EntryValue. It is set in the tree that is
// to run, since a clone has only what a file can say.
namespace bingo {

// Stores its value. Without one it empties the entry.
struct SetWorldStateNode : BehaviourTreeNode {
    BlackboardKey m_EntryKey = "EntryKey";
    std::any m_EntryValue;

    STATUS Tick(BehaviourTree& tree) override;
};

// Completes when the entry holds the same number, bool or text, of the same type, or the very same list.
struct WorldStateTestValueNode : BehaviourTreeNode {
    BlackboardKey m_EntryKey = "EntryKey";
    std::any m_EntryValue;

    STATUS Tick(BehaviourTree& tree) override;
};

}  // namespace bingo
