#include "behaviour/BehaviourData.h"

#include <gmock/gmock.h>

#include "app/BingoService.h"
#include "behaviour/BehaviourManager.h"
#include "behaviour/BehaviourOperator.h"
#include "behaviour/BehaviourTreeCodecBinary.h"
#include "behaviour/TreeTest.h"
#include "online/records/BnStaticRows.h"

namespace bingo {

// A catalogue of the files written here. Behaviour 1 runs "wait" with the blackboard of "values".
class BehaviourDataTest : public testing::Test {
  protected:
    BehaviourDataTest() {
        const BehaviourTreeCodecBinary codec;
        BehaviourTreeGraph wait =
            TestTree::ReadOutline("ForLoopDecorator\n  WaitFramesNode numFramesToWait=1");
        wait.Entries = {{"LoopCount", "Int32", "1"}};
        _files["Behaviour/sub/wait-1.0"] = codec.Encode(wait);
        BehaviourTreeGraph values = TestTree::ReadOutline("DecrementNode m_EntryKey=OfTheNode");
        values.Entries = {{"LoopCount", "Int32", "2"}, {"Title", "String", "Bomb"}};
        _files["Behaviour/values"] = codec.Encode(values);
        BehaviourTreeGraph self = TestTree::ReadOutline("BingoTreeNode");
        self.Entries = {{"SUBTREE_NAMES", "String", "self"}, {"ERROR_MESSAGE", "String", "too deep"}};
        _files["Behaviour/self"] = codec.Encode(self);
        _files["Behaviour/fail"] = codec.Encode(TestTree::ReadOutline("ReturnStateNode m_IsSuccess=False"));
        _files["Behaviour/broken"] = "nonsense";
        _files["secret"] = codec.Encode(wait);
        Add(1, "both", 10, 11);
        Add(2, "plain", 10, std::nullopt);
        Add(3, "no tree", std::nullopt, 11);
        Add(4, "broken", 12, std::nullopt);
        Add(5, "missing", 13, std::nullopt);
        Add(6, "outside", 14, std::nullopt);
        Add(7, "self", 15, std::nullopt);
        Add(8, "fail", 16, std::nullopt);
        const std::pair<int, const char*> trees[] = {{10, "sub/wait-1.0"}, {11, "values"},    {12, "broken"},
                                                     {13, "gone"},         {14, "../secret"}, {15, "self"},
                                                     {16, "fail"}};
        for (const auto& [id, name] : trees)
            _trees.push_back({id, name});
        Catalogue->Init(_behaviours, _trees, "Behaviour/{0}");
    }

    void Add(int id, const char* name, std::optional<std::int64_t> tree,
             std::optional<std::int64_t> blackboard) {
        _behaviours.push_back({id, tree, blackboard, name});
    }

    int ReadCount = 0;
    Registered<BehaviourData> Catalogue{BingoService::BehaviourData, [this](const std::string& path) {
                                            ++ReadCount;
                                            const auto file = _files.find(path);
                                            return file != _files.end() ? std::optional(file->second)
                                                                        : std::nullopt;
                                        }};

  private:
    std::map<std::string, std::string> _files;
    List<BnBehaviourDto> _behaviours;
    List<BnBehaviourTreeDto> _trees;
};

TEST_F(BehaviourDataTest, EachCallerGetsItsOwnTree) {
    const auto first = Catalogue->GetBehaviour(2);
    const auto second = Catalogue->GetBehaviour("plain");
    EXPECT_EQ(first->Tick(), STATE_RUNNING);
    EXPECT_EQ(first->Tick(), STATE_COMPLETE);
    EXPECT_EQ(second->Tick(), STATE_RUNNING);
    EXPECT_EQ(ReadCount, 1);
}

TEST_F(BehaviourDataTest, BlackboardTreeOverwritesValues) {
    const auto tree = Catalogue->GetBehaviour(1);
    EXPECT_EQ(tree->Blackboard.GetEntry<int>("LoopCount", 0), 2);
    EXPECT_EQ(tree->Blackboard.GetEntry<std::string>("Title", ""), "Bomb");
}

TEST_F(BehaviourDataTest, FileServesAsBlackboardAndAsTree) {
    const std::optional<Blackboard> values = Catalogue->GetBlackboard(11);
    EXPECT_EQ(values->GetEntry<int>("LoopCount", 0), 2);
    EXPECT_EQ(values->Entries().size(), 2u) << "the key of its node would empty that of another tree";

    const auto tree = Catalogue->GetBehaviourTree(11);
    EXPECT_EQ(tree->Tick(), STATE_COMPLETE);
    EXPECT_EQ(tree->Blackboard.GetEntry<int>("OfTheNode", 0), -1);
    EXPECT_EQ(ReadCount, 1);
}

TEST_F(BehaviourDataTest, UnknownTreesAreNullAndBrokenOnesThrow) {
    EXPECT_EQ(Catalogue->GetBehaviour(3), nullptr);
    EXPECT_EQ(Catalogue->GetBehaviour(99), nullptr);
    EXPECT_EQ(Catalogue->GetBehaviour("none"), nullptr);
    EXPECT_FALSE(Catalogue->GetBlackboard(99));
    const std::pair<int, const char*> failures[] = {{4, "Behaviour/broken: byte 4: "},
                                                    {5, "There is no behaviour tree Behaviour/gone."},
                                                    {6, "No behaviour tree may be called \"../secret\"."}};
    for (const auto& [id, message] : failures)
        EXPECT_THAT([&] { Catalogue->GetBehaviour(id); },
                    testing::ThrowsMessage<std::runtime_error>(testing::StartsWith(message)));
}

TEST_F(BehaviourDataTest, ResetKeepsTheFilesRead) {
    Catalogue->GetBehaviourTree(10);
    Catalogue->Reset();
    EXPECT_EQ(Catalogue->GetBehaviourTree(10), nullptr);
    Catalogue->SetBehaviourTree({10, "values"});
    EXPECT_EQ(Catalogue->GetBlackboard(10)->GetEntry<int>("LoopCount", 0), 1);
}

TEST_F(BehaviourDataTest, BingoTreeRunsBehavioursInTurn) {
    TestTree tree("BingoTreeNode");
    tree.Blackboard.InsertEntry<std::string>("SUBTREE_NAMES", "plain,,both");
    EXPECT_EQ(tree.Ticks(8), "RRRCRRRC");

    TestTree unknown("BingoTreeNode");
    unknown.Blackboard.InsertEntry<std::string>("SUBTREE_NAMES", "none");
    EXPECT_EQ(unknown.Ticks(), "F");

    TestTree silent("BingoTreeNode");
    silent.Blackboard.InsertEntry<std::string>("SUBTREE_NAMES", "fail");
    EXPECT_EQ(silent.Ticks(), "F");
    EXPECT_EQ(silent.Blackboard.GetEntry<std::string>("ERROR_MESSAGE", "none"), "none");

    TestTree endless("BingoTreeNode");
    endless.Blackboard.InsertEntry<std::string>("SUBTREE_NAMES", "self");
    EXPECT_EQ(endless.Ticks(), "F");
    EXPECT_EQ(endless.Blackboard.GetEntry<std::string>("ERROR_MESSAGE", ""), "too deep");
}

TEST(BehaviourOperator, UnmountsItsTreeAtTheEnd) {
    struct Counter : BehaviourOperator {
        int Completed = 0;
        void OnComplete(bool hasSucceeded) override { Completed += hasSucceeded; }
    } counter;
    counter.Mount();
    EXPECT_FALSE(counter.IsMounted()) << "there is no tree";

    counter.SetBehaviourTree(std::make_unique<BehaviourTree>(TestTree("WaitFramesNode numFramesToWait=1")));
    EXPECT_FALSE(counter.Tick());
    counter.Mount();
    EXPECT_FALSE(counter.Tick());
    EXPECT_TRUE(counter.Tick());
    EXPECT_FALSE(counter.Tick());
    EXPECT_EQ(counter.Completed, 1);
    EXPECT_EQ(counter.TickCount(), 1);

    counter.KeepMountOnCompleted = true;
    counter.Mount();
    for (int i = 0; i < 3; ++i)
        EXPECT_FALSE(counter.Tick());
    EXPECT_EQ(counter.Completed, 1);
    EXPECT_EQ(counter.TickCount(), 2);
}

struct TwoTicksNode : BehaviourTreeNode {
    static inline int AllTicks = 0;
    int Ticks = 0;

    STATUS Tick(BehaviourTree&) override {
        ++AllTicks;
        return CompleteIf(++Ticks == 2, STATE_RUNNING);
    }
};
FIELDS(TwoTicksNode)

TEST(BehaviourManager, TicksTreesUntilTheyEnd) {
    const auto add = [](BehaviourManager& manager) {
        manager.Add(std::make_unique<BehaviourTree>(TestTree("TwoTicksNode")));
    };
    TwoTicksNode::AllTicks = 0;
    BehaviourManager manager;
    add(manager);
    for (const int ticks : {0, 1, 2, 2}) {
        manager.Tick();
        EXPECT_EQ(TwoTicksNode::AllTicks, ticks);
    }

    add(manager);
    manager.Tick();
    add(manager);
    manager.Reset();
    manager.Tick();
    manager.Tick();
    EXPECT_EQ(TwoTicksNode::AllTicks, 2);
}

TEST(BehaviourManager, NodesMayStopTreesAndThrow) {
    struct ActingNode : BehaviourTreeNode {
        std::function<void(BehaviourTree&)> Act;
        STATUS Tick(BehaviourTree& tree) override { return Act(tree), STATE_RUNNING; }
    };
    BehaviourManager manager;
    std::string ticked;
    const auto add = [&](char name, std::function<void(BehaviourTree&)> act) {
        auto node = std::make_unique<ActingNode>();
        node->Act = [=, &ticked](BehaviourTree& tree) { ticked += name, act(tree); };
        manager.Add(std::make_unique<BehaviourTree>(Blackboard(), std::move(node)));
    };
    add('a', [&](BehaviourTree& tree) { manager.Remove(tree); });
    add('b', [](BehaviourTree&) { throw std::runtime_error("b"); });
    add('c', [&](BehaviourTree&) { manager.Reset(); });
    add('d', [](BehaviourTree&) {});
    EXPECT_TRUE(manager.HasPending());
    manager.Tick();
    EXPECT_THROW(manager.Tick(), std::runtime_error);
    manager.Tick();
    manager.Tick();
    EXPECT_EQ(ticked, "abc");
}

}  // namespace bingo
