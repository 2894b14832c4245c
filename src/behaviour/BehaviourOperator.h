#pragma once
#include "behaviour/BehaviourTree.h"

namespace bingo {

// Runs one tree to its end. What is scripted, a power play or a tutorial, derives from it.
class BehaviourOperator {
  public:
    virtual ~BehaviourOperator() = default;

    BehaviourTree* GetBehaviourTree() const { return _behaviourTree.get(); }
    void SetBehaviourTree(std::unique_ptr<BehaviourTree> tree) {  // which is to be mounted then
        _behaviourTree = std::move(tree);
        _isMounted = false;
    }

    // While it is mounted, its tree is ticked.
    bool IsMounted() const { return _isMounted; }
    void Mount() { _isMounted = _behaviourTree != nullptr; }
    void Unmount() { _isMounted = false; }

    // True when this tick ended the tree, which is unmounted then.
    bool Tick() {
        const STATUS status = _isMounted ? _behaviourTree->Tick() : STATE_SUSPENDED;
        if (!HasEnded(status))
            return false;
        _isMounted = false;
        OnComplete(status == STATE_COMPLETE);
        return true;
    }

  protected:
    virtual void OnComplete(bool /*hasSucceeded*/) {}

  private:
    std::unique_ptr<BehaviourTree> _behaviourTree;
    bool _isMounted = false;
};

}  // namespace bingo
