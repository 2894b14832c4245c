#include "behaviour/GenericNodes.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "platform/scene/Scene.h"
#include "player/IBingoInventory.h"

// Leaves for any tree: results, counters, waits, values on the blackboard, sounds and the inventory.
// "WorldState" in a name means the blackboard of the tree.
namespace bingo {

struct ReturnStateNode : BehaviourTreeNode {
    bool m_IsSuccess = false;
    bool m_IsRunning = false;

    STATUS Tick(BehaviourTree&) override {
        return CompleteIf(m_IsSuccess, m_IsRunning ? STATE_RUNNING : STATE_FAILED);
    }
};
FIELDS(ReturnStateNode, m_IsSuccess, m_IsRunning)

// Completes "Count" times, then fails once and resets "Count" to "CountInit".
struct ReturnSuccessNTimesNode : BehaviourTreeNode {
    KeyTo<int> bbCountInit = "CountInit";
    KeyTo<int> bbCount = "Count";

    STATUS Tick(BehaviourTree& tree) override {
        const int left = tree.Get(bbCount) - 1;
        tree.Set(bbCount, left >= 0 ? left : tree.Get(bbCountInit));
        return CompleteIf(left >= 0);
    }
};
FIELDS(ReturnSuccessNTimesNode, bbCountInit, bbCount)

struct DecrementNode : BehaviourTreeNode {
    KeyTo<int> m_EntryKey = "EntryKey";
    int m_Offset = -1;

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_EntryKey, tree.Get(m_EntryKey) + m_Offset);
        return STATE_COMPLETE;
    }
};
FIELDS(DecrementNode, m_EntryKey, m_Offset)

// Runs for m_WaitMilliseconds, in real time.
struct WaitNode : BehaviourTreeNode {
    std::int64_t m_WaitMilliseconds = 0;

    STATUS Tick(BehaviourTree&) override {
        if (m_WaitMilliseconds <= 0)
            return STATE_COMPLETE;
        const double now = BingoService::Application->Time.RealTime();
        if (!_start)
            _start = now;
        else if ((now - *_start) * 1000 >= m_WaitMilliseconds)
            _start.reset();
        return CompleteIf(!_start, STATE_RUNNING);
    }

  private:
    std::optional<double> _start;
};
FIELDS(WaitNode, m_WaitMilliseconds)

// Runs for numFramesToWait ticks.
struct WaitFramesNode : BehaviourTreeNode {
    int numFramesToWait = 0;

    STATUS Tick(BehaviourTree&) override {
        _count = _count == numFramesToWait ? 0 : _count + 1;
        return CompleteIf(_count == 0, STATE_RUNNING);
    }

  private:
    int _count = 0;
};
FIELDS(WaitFramesNode, numFramesToWait)

struct WaitNFramesNode : WaitFramesNode {};
FIELDS(WaitNFramesNode, BASE(WaitFramesNode))

// Stores m_EntryValue in the entry.
template <class T>
struct SetValueNode : BehaviourTreeNode {
    KeyTo<T> m_EntryKey = "EntryKey";
    T m_EntryValue = {};

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_EntryKey, m_EntryValue);
        return STATE_COMPLETE;
    }
};

struct SetBoolNode : SetValueNode<bool> {};
FIELDS(SetBoolNode, m_EntryKey, m_EntryValue)

struct SetWorldStateIntNode : SetValueNode<int> {};
FIELDS(SetWorldStateIntNode, m_EntryKey, m_EntryValue)

struct SetWorldStateBoolNode : BehaviourTreeNode {
    KeyTo<bool> m_EntryKey = "EntryKey";
    bool m_IsTrue = false;

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_EntryKey, m_IsTrue);
        return STATE_COMPLETE;
    }
};
FIELDS(SetWorldStateBoolNode, m_EntryKey, m_IsTrue)

STATUS SetWorldStateNode::Tick(BehaviourTree& tree) {
    tree.Set(m_EntryKey, m_EntryValue);
    return STATE_COMPLETE;
}
FIELDS(SetWorldStateNode, m_EntryKey)

struct WorldStateCopyValueNode : BehaviourTreeNode {
    BlackboardKey m_SourceValue = "SourceValue";
    BlackboardKey m_TargetValue = "TargetValue";

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_TargetValue, tree.Get(m_SourceValue));
        return STATE_COMPLETE;
    }
};
FIELDS(WorldStateCopyValueNode, m_SourceValue, m_TargetValue)

struct WorldStateTrueNode : BehaviourTreeNode {
    KeyTo<bool> m_EntryKey = "EntryKey";

    STATUS Tick(BehaviourTree& tree) override { return CompleteIf(tree.Get(m_EntryKey)); }
};
FIELDS(WorldStateTrueNode, m_EntryKey)

// Completes if the entry is equal to testAgainst, otherwise fails.
struct WorldStateTestIntNode : BehaviourTreeNode {
    KeyTo<int> m_TestValue = "TestValue";
    int testAgainst = 0;

    STATUS Tick(BehaviourTree& tree) override { return CompleteIf(tree.Get(m_TestValue) == testAgainst); }
};
FIELDS(WorldStateTestIntNode, m_TestValue, testAgainst)

// Completes if the entry is equal to testAgainst. If that is empty, the entry must have no value at all.
struct WorldStateTestStringNode : BehaviourTreeNode {
    KeyTo<std::string> m_TestValue = "TestValue";
    std::string testAgainst;

    STATUS Tick(BehaviourTree& tree) override {
        return CompleteIf(testAgainst.empty() ? !tree.Blackboard.ContainsValue(m_TestValue)
                                              : tree.Get(m_TestValue) == testAgainst);
    }
};
FIELDS(WorldStateTestStringNode, m_TestValue, testAgainst)

// Completes if the entry is less than the threshold.
struct WorldStateTestThreshold : BehaviourTreeNode {
    KeyTo<int> m_TestKeyHash = "TestKey";
    int m_Threshold = 0;

    STATUS Tick(BehaviourTree& tree) override { return CompleteIf(tree.Get(m_TestKeyHash) < m_Threshold); }
};
FIELDS(WorldStateTestThreshold, m_TestKeyHash, m_Threshold)

template <class... Types>
static bool AreEqualAs(const std::any& a, const std::any& b) {
    return a.type() == b.type() &&
           ((a.type() == typeid(Types) && *std::any_cast<Types>(&a) == *std::any_cast<Types>(&b)) || ...);
}

STATUS WorldStateTestValueNode::Tick(BehaviourTree& tree) {
    return CompleteIf(AreEqualAs<bool, int, std::uint32_t, std::int64_t, std::uint64_t, float, double,
                                 std::string, BlackboardList>(tree.Get(m_EntryKey), m_EntryValue));
}
FIELDS(WorldStateTestValueNode, m_EntryKey)

static void PlaySample(const std::string& name) {
    if (!name.empty())
        BingoService::Audio->PlaySfx(name);
}

struct PlayAudioSample : BehaviourTreeNode {
    std::string m_SampleName;

    STATUS Tick(BehaviourTree&) override {
        PlaySample(m_SampleName);
        return STATE_COMPLETE;
    }
};
FIELDS(PlayAudioSample, m_SampleName)

struct PlayAudioSampleFromBBKey : BehaviourTreeNode {
    KeyTo<std::string> m_AudioSampleKey = "AUDIO_SAMPLE";

    STATUS Tick(BehaviourTree& tree) override {
        PlaySample(tree.Get(m_AudioSampleKey));
        return STATE_COMPLETE;
    }
};
FIELDS(PlayAudioSampleFromBBKey, m_AudioSampleKey)

struct HasInventoryQuantity : BehaviourTreeNode {
    int m_ItemId = 0;
    int m_ItemQuantity = 0;

    STATUS Tick(BehaviourTree&) override {
        return CompleteIf(BingoService::Inventory->HasQuantity(m_ItemId, m_ItemQuantity));
    }
};
FIELDS(HasInventoryQuantity, m_ItemId, m_ItemQuantity)

struct InventoryAddQuantityNode : BehaviourTreeNode {
    int m_ItemId = 0;
    int m_ItemQuantity = 0;

    STATUS Tick(BehaviourTree&) override {
        BingoService::Inventory->AddQuantity(m_ItemId, m_ItemQuantity);
        return STATE_COMPLETE;
    }
};
FIELDS(InventoryAddQuantityNode, m_ItemId, m_ItemQuantity)

// Does nothing and completes. Without this class, trees that contain it would fail there.
struct DebugLogNode : BehaviourTreeNode {};
FIELDS(DebugLogNode)

}  // namespace bingo
