#include "behaviour/TreeFile.h"

#include <gmock/gmock.h>

#include "behaviour/TreeMaker.h"
#include "foundation/Bytes.h"

namespace bingo {

std::string Bytes(std::string hex) {
    std::erase(hex, ' ');
    return FromHexString(hex);
}

// Holds "a" = 5 on its blackboard, and a sequence.
const std::string Example = Bytes(
    "00000000 00000000 01 01000000 01 61 05 496e743332 01 01 35 01 01000000 00000000 0c "
    "53657175656e63654e6f6465 "
    "00000000 01 00000000 01 00000000 00");

const MistakeHandler NoMistake = [](const std::string& mistake) { ADD_FAILURE() << mistake; };

TEST(TreeFile, ExampleIsReadAndWrittenBack) {
    const TreeGraph graph = ReadTreeFile(Example);
    EXPECT_EQ(WriteTreeFile(graph), Example);

    BehaviourTree tree = MakeTree(graph, NoMistake);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("a", 0), 5);
    EXPECT_EQ(tree.Root->GetChildLimit(), std::numeric_limits<int>::max());
    EXPECT_EQ(tree.Tick(), STATE_COMPLETE);
}

TEST(TreeFile, TakesWhatOthersWrote) {
    const std::string sections = Example.substr(8);
    for (const std::string& start : {Bytes("ffffffff 00000000"), Bytes("00000000 02000000 01 78 00")})
        EXPECT_EQ(WriteTreeFile(ReadTreeFile(start + sections)), Example);
    EXPECT_EQ(WriteTreeFile(ReadTreeFile(Example.substr(0, Example.size() - 1))), Example)
        << "the notes of an editor may be missing";
}

TEST(TreeFile, LongTextsAndNotesComeBack) {
    TreeGraph graph;
    GraphNode& root = graph.AddNode(7);
    root.TypeName = "SequenceNode";
    root.Comment = std::string(300, 'x');
    GraphNode& leaf = graph.AddNode(3);
    leaf.TypeName = std::string(20'000, 'n');
    leaf.Members = {{"m_Any", "1"}};
    leaf.X = -1.5;
    EXPECT_TRUE(graph.AddConnection(root, leaf));

    TreeGraph read = ReadTreeFile(WriteTreeFile(graph));
    EXPECT_EQ(read.Root->Id, 7);
    EXPECT_EQ(read.Find(7)->Comment, root.Comment);
    EXPECT_EQ(read.Find(3)->X, -1.5);
    EXPECT_EQ(read.Find(3)->TypeName, leaf.TypeName);
    EXPECT_EQ(read.Find(3)->Parent, read.Root);
}

TEST(TreeFile, SaysWhereItIsBroken) {
    const std::string start = "00000000 00000000 00 01 02000000 01000000 00 00000000 02000000 00 00000000 ";
    const std::pair<std::string, std::string> cases[] = {
        {"01000000", "byte 4: version 1 is not known"},
        {"0000", "byte 0: the file ends too early"},
        {"00000000 ffffffff", "byte 8: -1 can't follow"},
        {"00000000 00000000 01 40420f00 00", "byte 13: 1000000 can't follow"},
        {"00000000 01000000 ffffffff0f 00", "byte 13: the file ends too early"},
        {"00000000 01000000 ffffffffff 00", "byte 13: the length of a text doesn't end"},
        {start + "01 01000000 01000000 09000000", "byte 45: there is no node 9"},
        {start + "01 01000000 01000000 01000000", "byte 45: node 1 can't stand below node 1"},
        {start + "01 02000000 01000000 02000000 02000000 01000000",
         "byte 53: node 1 can't stand below node 2"},
        {start + "01 02000000 01000000 02000000 01000000 02000000",
         "byte 53: node 2 can't stand below node 1"},
        {start + "00 01 05000000", "byte 38: there is no node 5"},
    };
    for (const auto& [hex, message] : cases)
        EXPECT_THAT([&] { ReadTreeFile(Bytes(hex)); }, testing::ThrowsMessage<std::runtime_error>(message))
            << hex;
}

TEST(TreeFile, EveryCutIsAnError) {
    for (std::size_t size = 0; size + 1 < Example.size(); ++size)
        EXPECT_THROW(ReadTreeFile(Example.substr(0, size)), std::runtime_error) << size;
}

// One below the other, in either order of connecting them.
TEST(TreeFile, ChainTooLongToTickIsRefused) {
    constexpr int Length = 100'000;
    for (const bool isTopFirst : {true, false}) {
        TreeGraph graph;
        for (int id = 0; id < Length; ++id)
            graph.AddNode(id).TypeName = "SequenceNode";
        bool isConnected = true;
        for (int i = 1; i < Length; ++i) {
            const int child = isTopFirst ? i : Length - i;
            isConnected &= graph.AddConnection(*graph.Find(child - 1), *graph.Find(child));
        }
        EXPECT_EQ(isConnected, !isTopFirst);
        if (isConnected)
            EXPECT_THROW(MakeTree(graph, NoMistake), std::runtime_error);
    }
}

}  // namespace bingo
