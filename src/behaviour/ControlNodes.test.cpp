#include "app/BingoService.h"
#include "behaviour/BehaviourData.h"
#include "behaviour/TreeTest.h"

namespace bingo {

// Returns the results in its script, one letter per tick, in a loop. Each tick adds its name to "LOG".
struct ScriptedNode : BehaviourTreeNode {
    std::string Name;
    std::string Script;
    KeyTo<std::string> Log = "LOG";

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(Log, tree.Get(Log) + Name);
        const char next = Script[_at++ % Script.size()];
        if (next == 'X')
            throw std::runtime_error("as the script says");
        return CompleteIf(next == 'C', next == 'R' ? STATE_RUNNING : STATE_FAILED);
    }

  private:
    std::size_t _at = 0;
};
FIELDS(ScriptedNode, Name, Script, Log)

TEST(ControlNodes, TickTheirChildren) {
    const struct {
        std::string Node;      // with its members
        std::string Children;  // the scripts of a, b, c…
        std::string Ends;      // the results of the ticks
        std::string Log;       // the children ticked
    } cases[] = {
        {"SequenceNode", "", "CC", ""},
        {"SequenceNode", "C C C", "CC", "abcabc"},
        {"SequenceNode", "C RC C", "RC", "abbc"},
        {"SequenceNode", "C F C", "FF", "abab"},
        {"SelectorNode", "", "CC", ""},
        {"SelectorNode", "F C C", "CC", "abab"},
        {"SelectorNode", "F RF F", "RF", "abbc"},
        {"RunningSequenceNode", "C RC C", "RC", "ababc"},
        {"RunningSelectorNode", "F RF C", "RC", "ababc"},
        {"RunAllSequenceNode", "F RC C", "RFRF", "abbcabbc"},
        {"RunAllSequenceNode", "FC C", "FC", "abab"},
        {"ParallelNode", "", "C", ""},
        {"ParallelNode", "F F C", "F", "ab"},
        {"ParallelNode", "R F R", "R", "abc"},
        {"ParallelNode", "F C R", "C", "abc"},
        {"ParallelNode m_FailureNumberThreshold=2", "F F C", "C", "abc"},
        {"SwitchNode m_ChildIndex=1", "C F", "FF", "bb"},
        {"SwitchNode m_ChildIndex=2", "C F", "F", ""},
        {"SwitchNode m_ChildIndex=-1", "C F", "F", ""},
        {"LoopNode", "", "C", ""},
        {"LoopNode", "C CF", "F", "abab"},
        {"LoopNode", "RC F", "RF", "aab"},
        {"LoopNode m_UntilSuccess=True", "F F C", "C", "abc"},
        {"RunnerNode", "", "C", ""},
        {"RunnerNode", "CF", "RRR", "aaa"},
        {"CountDecoratorNode m_Threshold=3", "C", "RRCC", "aaaa"},
        {"CountDecoratorNode m_Threshold=2", "FC", "FRFC", "aaaa"},
        {"CountDecoratorNode m_Threshold=2 m_CountFailures=True", "F", "RFF", "aaa"},
        {"WhileLoopDecorator", "C", "C", ""},
        {"UntilDecoratorNode", "CRF", "RRF", "aaa"},
        {"UntilDecoratorNode m_UntilComplete=True m_ResultComplete=True", "FC", "RC", "aa"},
        {"NegationDecorator", "CFR", "FCR", "aaa"},
        {"ReturnStateInvertedDecorator", "CFR", "FCR", "aaa"},
        {"ReturnStateChildNode", "C", "F", "a"},
        {"ReturnStateChildNode m_IsRunning=True", "C", "R", "a"},
        {"ReturnStateChildNode m_IsRunning=True m_IsSuccess=True", "F", "C", "a"},
        {"ExceptionDecorator", "CXR", "CFR", "aaa"},
        {"EnterOnceDecoratorNode", "R", "RCC", "a"},
        {"EnterOnWorldCheckNode", "R", "R", "a"},
        {"EnterOnWorldCheckNode m_IsEnterOnTrue=True", "R", "F", ""},
        {"EnterOnWorldCheckNode m_IsEnterOnTrue=True m_ReturnRunningOnNotEntry=True", "C", "R", ""},
        {"EnterOnWorldCheckNode m_IsEnterOnTrue=True m_ReturnSuccessOnNotEntry=True", "R", "C", ""},
        {"ForLoopDecorator", "C", "C", ""},
        {"PlaceholderNode", "C", "F", ""},
    };
    for (const auto& [node, children, ends, log] : cases) {
        SCOPED_TRACE(node + ": " + children);
        std::string outline = node;
        std::istringstream scripts(children);
        char name = 'a';
        for (std::string script; scripts >> script; ++name)
            outline += std::string("\n  ScriptedNode Name=") + name + " Script=" + script;

        TestTree tree(outline);
        EXPECT_EQ(tree.Ticks(int(ends.size())), ends);
        EXPECT_EQ(tree.Blackboard.GetEntry<std::string>("LOG", ""), log);
    }
}

TEST(ControlNodes, ForLoopResumesARunningChild) {
    TestTree tree(R"(
        ForLoopDecorator
          ScriptedNode Name=a Script=CRCC)");
    tree.Blackboard.InsertEntry<int>("LoopCount", 3);
    EXPECT_EQ(tree.Ticks(2), "RC");
    EXPECT_EQ(tree.Blackboard.GetEntry<std::string>("LOG", ""), "aaaa");
}

TEST(ControlNodes, EndlessLoopContinuesInTheNextTick) {
    EXPECT_EQ(TestTree("LoopNode\n  BehaviourTreeNode").Ticks(2), "RR");
    EXPECT_EQ(
        TestTree("ResettableSequenceNode\n  SetBoolNode m_EntryKey=TestBoolValue m_EntryValue=True").Ticks(2),
        "RR");
}

TEST(ControlNodes, ResettableSequenceStartsOver) {
    TestTree tree(R"(
        ResettableSequenceNode
          ScriptedNode Name=a Script=C
          EnterOnceDecoratorNode
            SetBoolNode m_EntryKey=TestBoolValue m_EntryValue=True
          ScriptedNode Name=b Script=R)");
    EXPECT_EQ(tree.Ticks(), "R");
    EXPECT_EQ(tree.Blackboard.GetEntry<std::string>("LOG", ""), "aab");
}

TEST(ControlNodes, ListDecoratorsTickTheirChildForEachItem) {
    TestTree tree(R"(
        SequenceNode
          LoopDataDecorator m_EntryKey=List m_LoopObjectKey=LOG
            ScriptedNode Name=a Script=F
          ListDataDecorator m_DataKey=List m_DataToKey=LOG
            ScriptedNode Name=b Script=R)");
    EXPECT_EQ(tree.Ticks(), "C") << "there is no list yet";

    const auto list = std::make_shared<std::vector<std::any>>(2, std::string("-"));
    tree.Blackboard.InsertEntry<BlackboardList>("List", list);
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(tree.Blackboard.GetEntry<std::string>("LOG", ""), "-b");
    EXPECT_EQ(tree.Blackboard.GetEntry<BlackboardList>("List", nullptr), nullptr)
        << "the list is removed at the end";
}

}  // namespace bingo
