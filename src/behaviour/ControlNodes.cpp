#include <fmt/format.h>

#include <utility>

#include "app/BingoService.h"
#include "behaviour/BehaviourData.h"
#include "foundation/Log.h"
#include "foundation/text/StringTools.h"

// The nodes for control flow: composites, decorators, and one that runs other trees.
namespace bingo {

// The maximum number of rounds that LoopNode and ResettableSequenceNode do in one tick. The next tick does
// the rest, so that an endless loop can't freeze the game.
constexpr int MaxRounds = 1000;

// --- Composites: without children, all but SwitchNode complete ---

// Ticks its children one after another as long as they end with GoOn. The next tick resumes a running child.
template <STATUS GoOn>
struct OrderedNode : CompositeNode {
    STATUS Tick(BehaviourTree& tree) override {
        for (; _current < Children().size(); ++_current) {
            const STATUS status = Children()[_current]->Tick(tree);
            if (status == GoOn)
                continue;
            if (HasEnded(status))
                _current = 0;
            return status;
        }
        _current = 0;
        return Children().empty() ? STATE_COMPLETE : GoOn;
    }

  protected:
    std::size_t _current = 0;
};

// Completes when all children have completed. Fails as soon as one fails.
struct SequenceNode : OrderedNode<STATE_COMPLETE> {};
FIELDS(SequenceNode)

// Completes as soon as one child completes. Fails when all have failed.
struct SelectorNode : OrderedNode<STATE_FAILED> {};
FIELDS(SelectorNode)

// Starts again with the first child at every tick.
template <class Ordered>
struct RestartingNode : Ordered {
    STATUS Tick(BehaviourTree& tree) override {
        this->_current = 0;
        return Ordered::Tick(tree);
    }
};

struct RunningSequenceNode : RestartingNode<SequenceNode> {};
FIELDS(RunningSequenceNode)

struct RunningSelectorNode : RestartingNode<SelectorNode> {};
FIELDS(RunningSelectorNode)

// Runs every child to its end. Fails if any of them failed.
struct RunAllSequenceNode : CompositeNode {
    STATUS Tick(BehaviourTree& tree) override {
        for (; _current < Children().size(); ++_current) {
            const STATUS status = Children()[_current]->Tick(tree);
            if (!HasEnded(status))
                return status;
            if (status == STATE_FAILED)
                _result = STATE_FAILED;
        }
        _current = 0;
        return std::exchange(_result, STATE_COMPLETE);
    }

  private:
    std::size_t _current = 0;
    STATUS _result = STATE_COMPLETE;
};
FIELDS(RunAllSequenceNode)

// Ticks all children at every tick. Completes when any of them does. Fails, without ticking the rest, as soon
// as more than m_FailureNumberThreshold fail in the same tick.
struct ParallelNode : CompositeNode {
    int m_FailureNumberThreshold = 1;

    STATUS Tick(BehaviourTree& tree) override {
        STATUS result = Children().empty() ? STATE_COMPLETE : STATE_RUNNING;
        int failures = 0;
        for (const auto& child : Children()) {
            const STATUS status = child->Tick(tree);
            if (status == STATE_COMPLETE)
                result = STATE_COMPLETE;
            if (status == STATE_FAILED && ++failures > m_FailureNumberThreshold)
                return STATE_FAILED;
        }
        return result;
    }
};
FIELDS(ParallelNode, m_FailureNumberThreshold)

// A sequence that starts over when a child has set "TestBoolValue" to true.
struct ResettableSequenceNode : CompositeNode {
    KeyTo<bool> m_TestBoolValue = "TestBoolValue";

    STATUS Tick(BehaviourTree& tree) override {
        for (int rounds = 0; _current < Children().size();) {
            const STATUS status = Children()[_current]->Tick(tree);
            if (tree.Get(m_TestBoolValue)) {
                tree.Set(m_TestBoolValue, false);
                _current = 0;
                if (++rounds == MaxRounds)
                    return STATE_RUNNING;
                continue;
            }
            if (status == STATE_FAILED)
                _current = 0;
            if (status != STATE_COMPLETE)
                return status;
            ++_current;
        }
        _current = 0;
        return STATE_COMPLETE;
    }

  private:
    std::size_t _current = 0;
};
FIELDS(ResettableSequenceNode, m_TestBoolValue)

// Ticks only the child at m_ChildIndex. Fails if there is none.
struct SwitchNode : CompositeNode {
    int m_ChildIndex = 0;

    STATUS Tick(BehaviourTree& tree) override {
        if (m_ChildIndex < 0 || m_ChildIndex >= std::ssize(Children()))
            return STATE_FAILED;
        return Children()[m_ChildIndex]->Tick(tree);
    }
};
FIELDS(SwitchNode, m_ChildIndex)

// Repeats its children until one fails, or with m_UntilSuccess until one completes.
struct LoopNode : CompositeNode {
    bool m_UntilSuccess = false;

    STATUS Tick(BehaviourTree& tree) override {
        if (Children().empty())
            return STATE_COMPLETE;
        for (int rounds = 0; rounds < MaxRounds; ++rounds) {
            for (; _current < Children().size(); ++_current) {
                const STATUS status = Children()[_current]->Tick(tree);
                if (!HasEnded(status))
                    return status;
                if ((status == STATE_COMPLETE) == m_UntilSuccess) {
                    _current = 0;
                    return status;
                }
            }
            _current = 0;
        }
        return STATE_RUNNING;
    }

  private:
    std::size_t _current = 0;
};
FIELDS(LoopNode, m_UntilSuccess)

// --- Decorators ---

// Ticks its child for ever.
struct RunnerNode : DecoratorNode {
    STATUS Tick(BehaviourTree& tree) override {
        if (Children().empty())
            return STATE_COMPLETE;
        TickChild(tree);
        return STATE_RUNNING;
    }
};
FIELDS(RunnerNode)

// Returns the result of its child, but STATE_RUNNING for the first m_Threshold - 1 completions. With
// m_CountFailures, failures count as well.
struct CountDecoratorNode : DecoratorNode {
    int m_Threshold = 0;
    bool m_CountFailures = false;

    STATUS Tick(BehaviourTree& tree) override {
        const STATUS status = TickChild(tree);
        if (status == STATE_COMPLETE || (status == STATE_FAILED && m_CountFailures))
            return ++_count < m_Threshold ? STATE_RUNNING : status;
        return status;
    }

  private:
    int _count = 0;
};
FIELDS(CountDecoratorNode, m_Threshold, m_CountFailures)

// Runs its child "LoopCount" times. Fails as soon as the child does.
struct ForLoopDecorator : DecoratorNode {
    KeyTo<int> m_LoopCount = "LoopCount";

    STATUS Tick(BehaviourTree& tree) override {
        const int count = tree.Get(m_LoopCount);
        for (; _iteration < count; ++_iteration) {
            const STATUS status = TickChild(tree);
            if (status == STATE_FAILED)
                _iteration = 0;
            if (status != STATE_COMPLETE)
                return status;
        }
        _iteration = 0;
        return STATE_COMPLETE;
    }

  private:
    int _iteration = 0;
};
FIELDS(ForLoopDecorator, m_LoopCount)

// Ticks its child as long as "LoopInvariant" is true, then completes.
struct WhileLoopDecorator : DecoratorNode {
    KeyTo<bool> m_LoopInvariant = "LoopInvariant";

    STATUS Tick(BehaviourTree& tree) override {
        if (!tree.Get(m_LoopInvariant))
            return STATE_COMPLETE;
        TickChild(tree);
        return STATE_RUNNING;
    }
};
FIELDS(WhileLoopDecorator, m_LoopInvariant)

// Ticks its child until it fails, or with m_UntilComplete until it completes. Then completes if
// m_ResultComplete is true, and fails otherwise.
struct UntilDecoratorNode : DecoratorNode {
    bool m_UntilComplete = false;
    bool m_ResultComplete = false;

    STATUS Tick(BehaviourTree& tree) override {
        const bool isOver = TickChild(tree) == CompleteIf(m_UntilComplete);
        return isOver ? CompleteIf(m_ResultComplete) : STATE_RUNNING;
    }
};
FIELDS(UntilDecoratorNode, m_UntilComplete, m_ResultComplete)

// Completes when its child fails, and fails when its child completes.
struct ReturnStateInvertedDecorator : DecoratorNode {
    STATUS Tick(BehaviourTree& tree) override {
        const STATUS status = TickChild(tree);
        return HasEnded(status) ? CompleteIf(status == STATE_FAILED) : status;
    }
};
FIELDS(ReturnStateInvertedDecorator)

struct NegationDecorator : ReturnStateInvertedDecorator {};
FIELDS(NegationDecorator)

// Ticks its child, but returns the result set by m_IsSuccess and m_IsRunning.
struct ReturnStateChildNode : DecoratorNode {
    bool m_IsSuccess = false;
    bool m_IsRunning = false;

    STATUS Tick(BehaviourTree& tree) override {
        TickChild(tree);
        return CompleteIf(m_IsSuccess, m_IsRunning ? STATE_RUNNING : STATE_FAILED);
    }
};
FIELDS(ReturnStateChildNode, m_IsSuccess, m_IsRunning)

// Fails if its child throws.
struct ExceptionDecorator : DecoratorNode {
    STATUS Tick(BehaviourTree& tree) override {
        try {
            return TickChild(tree);
        } catch (const std::exception& error) {
            LogWarning(fmt::format("A behaviour tree goes on after an error: {}", error.what()));
            return STATE_FAILED;
        }
    }
};
FIELDS(ExceptionDecorator)

// Ticks its child once, then completes without it until "EntryKey" is 0 again.
struct EnterOnceDecoratorNode : DecoratorNode {
    KeyTo<int> m_EntryKey = "EntryKey";

    STATUS Tick(BehaviourTree& tree) override {
        if (tree.Get(m_EntryKey) > 0)
            return STATE_COMPLETE;
        tree.Set(m_EntryKey, 1);
        return TickChild(tree);
    }
};
FIELDS(EnterOnceDecoratorNode, m_EntryKey)

// Ticks its child only while "EntryKey" equals m_IsEnterOnTrue.
struct EnterOnWorldCheckNode : DecoratorNode {
    KeyTo<bool> m_EntryKey = "EntryKey";
    bool m_IsEnterOnTrue = false;
    bool m_ReturnSuccessOnNotEntry = false;
    bool m_ReturnRunningOnNotEntry = false;

    STATUS Tick(BehaviourTree& tree) override {
        if (tree.Get(m_EntryKey) == m_IsEnterOnTrue)
            return TickChild(tree);
        return CompleteIf(m_ReturnSuccessOnNotEntry,
                          m_ReturnRunningOnNotEntry ? STATE_RUNNING : STATE_FAILED);
    }
};
FIELDS(EnterOnWorldCheckNode, m_EntryKey, m_IsEnterOnTrue, m_ReturnSuccessOnNotEntry,
       m_ReturnRunningOnNotEntry)

// Ticks its child for each item of a list, after storing the item under another key.
struct EachItemDecorator : DecoratorNode {
  protected:
    STATUS TickEach(BehaviourTree& tree, const KeyTo<BlackboardList>& listKey, const BlackboardKey& itemKey,
                    bool failsWithChild) {
        const BlackboardList list = tree.Get(listKey);
        for (std::size_t i = 0; list && i < list->size(); ++i) {  // the child may change the list
            tree.Set(itemKey, (*list)[i]);
            if (TickChild(tree) == STATE_FAILED && failsWithChild)
                return STATE_FAILED;
        }
        return STATE_COMPLETE;
    }
};

struct LoopDataDecorator : EachItemDecorator {
    KeyTo<BlackboardList> m_EntryKey = "EntryKey";
    BlackboardKey m_LoopObjectKey = "LoopObject";
    bool m_FailOnChildFailed = false;

    STATUS Tick(BehaviourTree& tree) override {
        return TickEach(tree, m_EntryKey, m_LoopObjectKey, m_FailOnChildFailed);
    }
};
FIELDS(LoopDataDecorator, m_EntryKey, m_LoopObjectKey, m_FailOnChildFailed)

// Like LoopDataDecorator, but then removes the list from the blackboard.
struct ListDataDecorator : EachItemDecorator {
    KeyTo<BlackboardList> m_DataKey = "DataKey";
    BlackboardKey m_DataToKey = "DataToKey";

    STATUS Tick(BehaviourTree& tree) override {
        TickEach(tree, m_DataKey, m_DataToKey, false);
        tree.Set(m_DataKey, nullptr);
        return STATE_COMPLETE;
    }
};
FIELDS(ListDataDecorator, m_DataKey, m_DataToKey)

// --- Other trees ---

// Runs the behaviours named in "SUBTREE_NAMES", separated by commas, one after another. Fails if one of them
// fails or doesn't exist, and copies its "ERROR_MESSAGE".
struct BingoTreeNode : BehaviourTreeNode {
    KeyTo<std::string> m_SubTreeNames = "SUBTREE_NAMES";
    KeyTo<std::string> m_ErrorMessage = "ERROR_MESSAGE";
    bool m_CascadeContext = false;  // copies this blackboard into the trees at every tick

    STATUS Tick(BehaviourTree& tree) override {
        if (!_isLoaded)
            LoadTrees(tree.Get(m_SubTreeNames));
        for (; _current < _trees.size(); ++_current) {
            const STATUS status = TickTree(_trees[_current].get(), tree);
            if (status == STATE_FAILED)
                _current = 0;
            if (status != STATE_COMPLETE)
                return status;
        }
        _current = 0;
        return STATE_COMPLETE;
    }

  private:
    static constexpr int MaxLevels = 10;

    void LoadTrees(const std::string& names) {
        _trees.clear();  // removes trees left by an attempt that threw
        for (const std::string_view name : Split(names, ','))
            if (!name.empty())
                _trees.push_back(BingoService::BehaviourData->GetBehaviour(name));
        _isLoaded = true;
    }

    // Counts nested trees, since trees could run each other forever.
    struct Level {
        Level() { ++Depth; }
        ~Level() { --Depth; }
        static inline int Depth = 0;
    };

    STATUS TickTree(BehaviourTree* subTree, BehaviourTree& tree) {
        const Level level;
        if (!subTree || Level::Depth > MaxLevels)
            return STATE_FAILED;
        if (m_CascadeContext)
            subTree->Blackboard.Cascade(tree.Blackboard);
        const STATUS status = subTree->Tick();
        if (status != STATE_FAILED)
            return status;
        const auto message = subTree->Blackboard.GetEntry<std::string>(m_ErrorMessage.Value.c_str(), "");
        if (!message.empty())
            tree.Set(m_ErrorMessage, message);
        return status;
    }

    std::vector<std::unique_ptr<BehaviourTree>> _trees;  // null where the name is unknown
    bool _isLoaded = false;
    std::size_t _current = 0;
};
FIELDS(BingoTreeNode, m_SubTreeNames, m_ErrorMessage, m_CascadeContext)

}  // namespace bingo
