#pragma once
#include "behaviour/BehaviourTree.h"

namespace bingo {

// Runs one tree to its end. The base of tutorials.
class BehaviourOperator {
  public:
    virtual ~BehaviourOperator() = default;

    BehaviourTree* GetBehaviourTree() const { return _behaviourTree.get(); }
    void SetBehaviourTree(std::unique_ptr<BehaviourTree> tree) {  // call Mount to start it
        _behaviourTree = std::move(tree);
        _isMounted = false;
    }

    // Only a mounted tree is ticked.
    bool IsMounted() const { return _isMounted; }
    void Mount() {
        _isMounted = _behaviourTree != nullptr;
        _tickCount = -1;
    }
    void Unmount() { _isMounted = false; }
    bool KeepMountOnCompleted = false;  // if true, ticks go on after the end, and OnComplete is never called

    // Returns true if this tick ended the tree, which is then unmounted.
    bool Tick() {
        if (!_isMounted)
            return false;
        ++_tickCount;
        const STATUS status = _behaviourTree->Tick();
        if (KeepMountOnCompleted || !HasEnded(status))
            return false;
        _isMounted = false;
        OnComplete(status == STATE_COMPLETE);
        return true;
    }
    int TickCount() const { return _tickCount; }  // 0 in the first tick after mounting

  protected:
    virtual void OnComplete(bool /*hasSucceeded*/) {}

  private:
    std::unique_ptr<BehaviourTree> _behaviourTree;
    bool _isMounted = false;
    int _tickCount = 0;
};

}  // namespace bingo
