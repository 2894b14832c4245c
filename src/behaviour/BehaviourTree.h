#pragma once
#include "foundation/containers/Blackboard.h"
#include "foundation/fields/Fields.h"

namespace bingo {

struct BehaviourTree;

template <class T>
struct Describe<KeyTo<T>> : Describe<BlackboardKey> {};

// The result of a tick.
enum STATUS {
    STATE_SUSPENDED = 1,  // neither running nor ended: no node here returns it
    STATE_RUNNING = 2,    // wants another tick
    STATE_COMPLETE = 4,
    STATE_FAILED = 8
};
inline bool HasEnded(STATUS status) {
    return status == STATE_COMPLETE || status == STATE_FAILED;
}
inline STATUS CompleteIf(bool isComplete, STATUS otherwise = STATE_FAILED) {
    return isComplete ? STATE_COMPLETE : otherwise;
}

// A node of a tree. README.md shows how to add one.
class BehaviourTreeNode {
  public:
    using Family = BehaviourTreeNode;
    // Creates a node by class name; null if unknown. Only such nodes can be cloned and register keys.
    static std::unique_ptr<BehaviourTreeNode> Make(std::string_view className);

    virtual ~BehaviourTreeNode() = default;
    virtual STATUS Tick(BehaviourTree&) { return STATE_COMPLETE; }

    virtual int GetChildLimit() const { return 0; }
    const std::vector<std::unique_ptr<BehaviourTreeNode>>& Children() const { return _children; }
    void AddChild(std::unique_ptr<BehaviourTreeNode> child);  // drops a child beyond the limit; a leaf throws
    void SetChild(int index, std::unique_ptr<BehaviourTreeNode> child) {
        _children.at(index) = std::move(child);
    }
    std::unique_ptr<BehaviourTreeNode> RemoveChild(int index);

    // Returns a node with the same members and cloned children. Other state starts afresh.
    std::unique_ptr<BehaviourTreeNode> Clone() const;
    void RegisterKeys(Blackboard& blackboard);

    const std::vector<MemberEntry>& Members() const { return _class->Fields().Fields; }
    void* Address() { return dynamic_cast<void*>(this); }  // where the offsets of members begin
    const void* Address() const { return dynamic_cast<const void*>(this); }

  private:
    const Class<BehaviourTreeNode>* _class = nullptr;
    std::vector<std::unique_ptr<BehaviourTreeNode>> _children;
};

// A node with any number of children, which it ticks in an order of its own.
class CompositeNode : public BehaviourTreeNode {
  public:
    int GetChildLimit() const override { return std::numeric_limits<int>::max(); }
};

// A node with at most one child, such as a loop or a negation.
class DecoratorNode : public BehaviourTreeNode {
  public:
    int GetChildLimit() const override { return 1; }
    STATUS Tick(BehaviourTree& tree) override { return TickChild(tree); }

  protected:
    STATUS TickChild(BehaviourTree& tree) {
        return Children().empty() ? STATE_COMPLETE : Children().front()->Tick(tree);
    }
};

// Replaces a node whose class is unknown. Always fails.
class PlaceholderNode : public CompositeNode {
  public:
    STATUS Tick(BehaviourTree&) override { return STATE_FAILED; }
};

// Ticks another tree, set by code, on that tree's own blackboard. Fails if no tree is set.
class TreeNode : public BehaviourTreeNode {
  public:
    std::unique_ptr<BehaviourTree> m_Tree;
    STATUS Tick(BehaviourTree&) override;
};

struct BehaviourTree {
    bingo::Blackboard Blackboard;
    std::unique_ptr<BehaviourTreeNode> Root;  // null if only the blackboard is used
    std::string Id = NextId();                // unique
    int TickCount = 0;
    std::string Name;  // the game doesn't use it; a clone has none

    // Registers the keys of all nodes on the blackboard. Required before ticking; clones copy the
    // registration.
    void RegisterKeys();

    // Ticks the root, which decides what happens after the end: a sequence starts over.
    STATUS Tick();
    std::unique_ptr<BehaviourTree> Clone() const;

    // For nodes: `tree.Set(m_Count, tree.Get(m_Count) - 1);`
    decltype(auto) Get(const auto& key) const { return Blackboard.Get(key); }
    void Set(const auto& key, auto&& value) { Blackboard.Set(key, std::forward<decltype(value)>(value)); }

  private:
    static std::string NextId();
};

}  // namespace bingo
