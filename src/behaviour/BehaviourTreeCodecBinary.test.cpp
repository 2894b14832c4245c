#include "behaviour/BehaviourTreeCodecBinary.h"

#include <gmock/gmock.h>

#include "behaviour/TreeTest.h"
#include "foundation/saving/Bytes.h"

namespace bingo {

std::string Bytes(std::string hex) {
    std::erase(hex, ' ');
    return FromHexString(hex);
}

// A tree with "a" = 5 on its blackboard, and a single sequence.
const std::string Example = Bytes(
    "00000000 00000000 01 01000000 01 61 05 496e743332 01 01 35 01 01000000 00000000 0c "
    "53657175656e63654e6f6465 "
    "00000000 01 00000000 01 00000000 00");

const BehaviourTreeCodecBinary Codec;

std::string EncodeWithoutEditor(const BehaviourTreeGraph& graph) {
    BehaviourTreeCodecBinary codec;
    codec.EnableEditor = false;
    return codec.Encode(graph);
}

TEST(BehaviourTreeCodecBinary, ExampleIsReadAndWrittenBack) {
    EXPECT_EQ(EncodeWithoutEditor(Codec.Decode(Example)), Example);

    BehaviourTree tree = Codec.Load(Example, NoMistake);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("a", 0), 5);
    EXPECT_EQ(tree.Root->GetChildLimit(), std::numeric_limits<int>::max());
    EXPECT_EQ(tree.Tick(), STATE_COMPLETE);
}

TEST(BehaviourTreeCodecBinary, ReadsFilesOfOtherTools) {
    const std::string sections = Example.substr(8);
    for (const std::string& start : {Bytes("ffffffff 00000000"), Bytes("00000000 02000000 01 78 00")})
        EXPECT_EQ(EncodeWithoutEditor(Codec.Decode(start + sections)), Example);
    EXPECT_EQ(EncodeWithoutEditor(Codec.Decode(Example.substr(0, Example.size() - 1))), Example)
        << "the notes of an editor may be missing";
    EXPECT_NO_THROW(Codec.Load(Example.substr(0, Example.size() - 1) + Bytes("01 ff"), NoMistake))
        << "and the game doesn't read them";
}

TEST(BehaviourTreeCodecBinary, WritesOnlyEnabledSections) {
    BehaviourTreeCodecBinary codec;
    codec.EnableNodes = codec.EnableConnections = codec.EnableEditor = false;
    const std::string bytes = codec.Encode(codec.Decode(Example));
    EXPECT_EQ(bytes, Example.substr(0, 24) + Bytes("00 00 00 00"));
    EXPECT_EQ(codec.Load(bytes, NoMistake).Root, nullptr);
}

TEST(BehaviourTreeCodecBinary, GameToleratesWhatTheCompilerRejects) {
    BehaviourTreeGraph graph = TestTree::ReadOutline(R"(
        SelectorNode
          NodeOfTomorrow m_Any=1
            DecrementNode m_EntryKey=Ticks
          ReturnStateNode m_IsSuccess=true
          NegationDecorator Child=Other
            DecrementNode m_Any=1 m_EntryKey= m_Offset=much
            DecrementNode m_EntryKey=Ticks)");
    graph.Entries = {{"EntryKey", "int", "4"},
                     {"EntryKey", "System.Int32", "5"},
                     {"EntryKey", "Int32"},
                     {"Empty", "Int64", ""},
                     {"Ticks", "Colour", "red"}};
    int mistakes = 0;
    BehaviourTree tree = Codec.Load(Codec.Encode(graph), [&](const std::string&) { ++mistakes; });
    tree.RegisterKeys();
    EXPECT_EQ(tree.Tick(), STATE_FAILED);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("EntryKey", -1), 5);
    EXPECT_EQ(tree.Blackboard.GetEntry<std::int64_t>("Empty", -1), 0);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Ticks", 0), 0);
    EXPECT_EQ(mistakes, 6);

    graph.Entries = {{"Speed", "Single", "fast"}};
    EXPECT_THROW(Codec.Load(Codec.Encode(graph), [](const std::string&) {}), std::runtime_error);
}

TEST(BehaviourTreeCodecBinary, RareTypesBecomeSimilarOnes) {
    BehaviourTreeGraph graph = TestTree::ReadOutline("SequenceNode");
    graph.Entries = {
        {"A", "Int16", "-300"}, {"B", "Byte", "200"}, {"C", "Char", "x"}, {"D", "Decimal", "1.5"}};
    const BehaviourTree tree =
        Codec.Load(Codec.Encode(graph), [](const std::string& mistake) { FAIL() << mistake; });
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("A", 0), -300);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("B", 0), 200);
    EXPECT_EQ(tree.Blackboard.GetEntry<std::string>("C", ""), "x");
    EXPECT_EQ(tree.Blackboard.GetEntry<double>("D", 0), 1.5);
}

TEST(BehaviourTreeCodecBinary, KeepsLargeTreesLongTextsAndComments) {
    BehaviourTreeGraph graph;
    GraphNode& leaf = graph.AddNode(3);  // the root needn't be the first node
    GraphNode& root = graph.AddNode(7);
    graph.Root = &root;
    root.TypeName = "SequenceNode";
    root.Comment = std::string(300, 'x');
    leaf.TypeName = std::string(20'000, 'n');
    leaf.Members = {{"m_Any", "1"}};
    leaf.X = -1.5;
    EXPECT_TRUE(graph.AddConnection(root, leaf));
    for (int id = 10; id < 5000; ++id)
        EXPECT_TRUE(graph.AddConnection(root, graph.AddNode(id)));

    BehaviourTreeGraph read = Codec.Decode(Codec.Encode(graph));
    EXPECT_EQ(read.Root->Id, 7);
    EXPECT_EQ(read.Root->Children.size(), root.Children.size());
    EXPECT_EQ(read.GetGraphNodeById(7)->Comment, root.Comment);
    EXPECT_EQ(read.GetGraphNodeById(3)->X, -1.5);
    EXPECT_EQ(read.GetGraphNodeById(3)->TypeName, leaf.TypeName);
    EXPECT_EQ(read.GetGraphNodeById(3)->Parent, read.Root);
}

TEST(BehaviourTreeCodecBinary, ReportsThePositionOfErrors) {
    const std::string start = "00000000 00000000 00 01 02000000 01000000 00 00000000 02000000 00 00000000 ";
    const std::pair<std::string, std::string> cases[] = {
        {"01000000", "byte 4: version 1 is not known"},
        {"0000", "byte 0: the file ends too early"},
        {"00000000 ffffffff", "byte 8: a list can't have -1 items"},
        {"00000000 00000000 01 40420f00 00", "byte 13: a list can't have 1000000 items"},
        {"00000000 01000000 ffffffff0f 00", "byte 13: the file ends too early"},
        {"00000000 01000000 ffffffffff 00", "byte 13: the length of a text doesn't end"},
        {start + "01 01000000 01000000 09000000", "byte 45: there is no node 9"},
        {start + "01 01000000 01000000 01000000", "byte 45: node 1 can't be below node 1"},
        {start + "01 02000000 01000000 02000000 02000000 01000000", "byte 53: node 1 can't be below node 2"},
        {start + "01 02000000 01000000 02000000 01000000 02000000", "byte 53: node 2 can't be below node 1"},
        {start + "00 01 05000000", "byte 38: there is no node 5"},
    };
    for (const auto& [hex, message] : cases)
        EXPECT_THAT([&] { Codec.Decode(Bytes(hex)); }, testing::ThrowsMessage<std::runtime_error>(message))
            << hex;
}

TEST(BehaviourTreeCodecBinary, RejectsTruncatedFiles) {
    for (std::size_t size = 0; size + 1 < Example.size(); ++size)
        EXPECT_THROW(Codec.Decode(Example.substr(0, size)), std::runtime_error) << size;
}

TEST(BehaviourTreeCodecBinary, RejectsAMillionNodes) {
    const std::string start = Bytes("00000000 00000000 00 01 40420f00");
    EXPECT_THAT([&] { Codec.Load(start + std::string(9'000'003, '\0'), NoMistake); },
                testing::ThrowsMessage<std::runtime_error>("byte 14: a list can't have 1000000 items"));
}

// AddConnection refuses a chain that grows too long from the top. One that grows from the bottom is only
// noticed by MakeTree.
TEST(BehaviourTreeCodecBinary, RejectsChainsTooLongToTick) {
    constexpr int Length = 20'000;
    for (const bool isTopFirst : {true, false}) {
        BehaviourTreeGraph graph;
        for (int id = 0; id < Length; ++id)
            graph.AddNode(id).TypeName = "SequenceNode";
        bool isConnected = true;
        for (int i = 1; i < Length; ++i) {
            const int child = isTopFirst ? i : Length - i;
            isConnected &=
                graph.AddConnection(*graph.GetGraphNodeById(child - 1), *graph.GetGraphNodeById(child));
        }
        EXPECT_EQ(isConnected, !isTopFirst);
        if (isConnected)
            EXPECT_THROW(MakeTree(graph, NoMistake), std::runtime_error);
    }
}

}  // namespace bingo
