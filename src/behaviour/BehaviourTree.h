#pragma once
#include "foundation/containers/Blackboard.h"
#include "foundation/fields/Fields.h"

namespace bingo {

struct BehaviourTree;

template <class T>
struct Describe<KeyTo<T>> : Describe<BlackboardKey> {};

// How a tick ended.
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

// One step of a tree. README.md shows how to add a kind of node.
class BehaviourTreeNode {
  public:
    using Family = BehaviourTreeNode;
    // Null when there is none. What is made in another way can be ticked, but not cloned, and has no keys.
    static std::unique_ptr<BehaviourTreeNode> Make(std::string_view className);

    virtual ~BehaviourTreeNode() = default;
    virtual STATUS Tick(BehaviourTree&) { return STATE_COMPLETE; }

    virtual int GetChildLimit() const { return 0; }
    const std::vector<std::unique_ptr<BehaviourTreeNode>>& Children() const { return _children; }
    void AddChild(std::unique_ptr<BehaviourTreeNode> child);  // drops it when there are enough; a leaf throws
    void SetChild(int index, std::unique_ptr<BehaviourTreeNode> child) {
        _children.at(index) = std::move(child);
    }
    std::unique_ptr<BehaviourTreeNode> RemoveChild(int index);

    // A new node with the same members and children. All else starts afresh.
    std::unique_ptr<BehaviourTreeNode> Clone() const;
    void RegisterKeys(Blackboard& blackboard);

    const std::vector<MemberEntry>& Members() const { return _class->Fields().Fields; }
    void* Address() { return dynamic_cast<void*>(this); }  // in which the members lie
    const void* Address() const { return dynamic_cast<const void*>(this); }

  private:
    const Class<BehaviourTreeNode>* _class = nullptr;
    std::vector<std::unique_ptr<BehaviourTreeNode>> _children;
};

// Ticks any number of children, in an order of its own.
class CompositeNode : public BehaviourTreeNode {
  public:
    int GetChildLimit() const override { return std::numeric_limits<int>::max(); }
};

// Repeats its one child, or changes what it returns.
class DecoratorNode : public BehaviourTreeNode {
  public:
    int GetChildLimit() const override { return 1; }
    STATUS Tick(BehaviourTree& tree) override { return TickChild(tree); }

  protected:
    STATUS TickChild(BehaviourTree& tree) {
        return Children().empty() ? STATE_COMPLETE : Children().front()->Tick(tree);
    }
};

// Stands where a file names a node that doesn't exist.
class PlaceholderNode : public CompositeNode {
  public:
    STATUS Tick(BehaviourTree&) override { return STATE_FAILED; }
};

// Ticks a whole tree that code has given it, on that tree's own blackboard. Fails without one.
class TreeNode : public BehaviourTreeNode {
  public:
    std::unique_ptr<BehaviourTree> m_Tree;
    STATUS Tick(BehaviourTree&) override;
};

struct BehaviourTree {
    bingo::Blackboard Blackboard;
    std::unique_ptr<BehaviourTreeNode> Root;  // none when the tree is there for its blackboard only
    std::string Id = NextId();                // no other tree has it
    int TickCount = 0;
    std::string Name;  // for people; a clone has none

    // Gives the keys of all nodes their entries, without which they can't be ticked. Clones inherit them.
    void RegisterKeys();

    // What comes after the end is the root's to decide: a sequence starts over.
    STATUS Tick();
    std::unique_ptr<BehaviourTree> Clone() const;

    // For nodes: `tree.Set(m_Count, tree.Get(m_Count) - 1);`
    decltype(auto) Get(const auto& key) const { return Blackboard.Get(key); }
    void Set(const auto& key, auto&& value) { Blackboard.Set(key, std::forward<decltype(value)>(value)); }

  private:
    static std::string NextId();
};

}  // namespace bingo
