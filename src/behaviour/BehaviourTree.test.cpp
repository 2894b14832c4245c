#include "behaviour/TreeTest.h"

namespace bingo {

TEST(BehaviourTree, CloneCopiesMembersAndStartsAfresh) {
    TestTree tree(R"(
        SequenceNode
          WaitFramesNode numFramesToWait=1
          DecrementNode m_EntryKey=Runs m_Offset=1)");
    EXPECT_EQ(tree.Ticks(3), "RCR");

    const auto clone = tree.Clone();
    EXPECT_EQ(clone->Tick(), STATE_RUNNING);
    EXPECT_EQ(clone->Tick(), STATE_COMPLETE);
    EXPECT_EQ(clone->Blackboard.GetEntry<int>("Runs", 0), 2);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Runs", 0), 1);
    EXPECT_EQ(clone->TickCount, 2);
    EXPECT_NE(clone->Id, tree.Id);
}

TEST(MappedParser, InitRemovesAddedParsers) {
    const auto graph = TestTree::ReadOutline("SetWorldStateIntNode m_EntryKey=a m_EntryValue=123");
    MappedParser parser;
    const auto valueOfA = [&] {
        BehaviourTree tree = MakeTree(graph, NoMistake, parser);
        tree.RegisterKeys();
        tree.Tick();
        return tree.Blackboard.GetEntry<int>("a", 0);
    };
    parser.AddParser<int>([](std::string_view text) { return int(text.size()); });
    EXPECT_EQ(valueOfA(), 3);
    parser.Init();
    EXPECT_EQ(valueOfA(), 123);
}

TEST(BehaviourTree, TreeNodeRunsAnotherTree) {
    TestTree tree("SequenceNode\n  ReturnStateNode\n  TreeNode");
    tree.Root->RemoveChild(0);
    EXPECT_EQ(tree.Ticks(), "F") << "it has no tree yet";
    auto node = std::make_unique<TreeNode>();
    node->m_Tree = TestTree("WaitFramesNode numFramesToWait=1").Clone();
    tree.Root->SetChild(0, std::move(node));
    EXPECT_EQ(tree.Ticks(2), "RC");
}

TEST(BehaviourTree, DecoratorKeepsItsFirstChild) {
    const auto decorator = BehaviourTreeNode::Make("RunnerNode");
    decorator->AddChild(BehaviourTreeNode::Make("SequenceNode"));
    const auto* first = decorator->Children().front().get();
    decorator->AddChild(BehaviourTreeNode::Make("SequenceNode"));
    ASSERT_EQ(decorator->Children().size(), 1u);
    EXPECT_EQ(decorator->Children().front().get(), first);
    EXPECT_THROW(BehaviourTreeNode().AddChild(BehaviourTreeNode::Make("SequenceNode")), std::logic_error);
}

struct NamelessKeyNode : BehaviourTreeNode {
    KeyTo<bool> KeyFlag;

    STATUS Tick(BehaviourTree& tree) override { return CompleteIf(tree.Get(KeyFlag)); }
};
FIELDS(NamelessKeyNode, KeyFlag)

TEST(BehaviourTree, UnnamedKeyIsNamedAfterItsMember) {
    TestTree tree("NamelessKeyNode");
    EXPECT_EQ(tree.Ticks(), "F");
    tree.Blackboard.InsertEntry<bool>("KeyFlag", true);
    EXPECT_EQ(tree.Ticks(), "C");
}

}  // namespace bingo
