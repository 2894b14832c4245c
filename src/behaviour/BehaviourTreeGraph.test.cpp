#include "behaviour/BehaviourTreeGraph.h"

#include "behaviour/TreeTest.h"

namespace bingo {

TEST(BehaviourTreeGraph, NewIdsFollowTheLastNode) {
    BehaviourTreeGraph graph;
    for (const int id : {9, 3, 2})
        graph.AddNode(id);
    EXPECT_EQ(graph.Root->Id, 9) << "the first node";
    EXPECT_EQ(graph.CreateUniqueId(), 4) << "3 is in use";
    EXPECT_EQ(graph.CreateUniqueId(), 5);
}

TEST(BehaviourTreeGraph, StaysATree) {
    BehaviourTreeGraph graph;
    for (const int id : {1, 2, 3})
        graph.AddNode(id);
    const auto connect = [&](int parent, int child) {
        return graph.AddConnection(*graph.GetGraphNodeById(parent), *graph.GetGraphNodeById(child));
    };
    EXPECT_FALSE(connect(1, 1));
    EXPECT_TRUE(connect(1, 2));
    EXPECT_FALSE(connect(1, 2));
    EXPECT_FALSE(connect(3, 2)) << "it has a parent";
    EXPECT_TRUE(connect(2, 3));
    EXPECT_FALSE(connect(3, 1)) << "it would be below itself";

    graph.DeleteNode(2);
    EXPECT_TRUE(graph.GraphNodeConnectionList().empty());
    EXPECT_TRUE(connect(3, 1));
}

TEST(BehaviourTreeGraph, IsWalkedLevelByLevel) {
    const BehaviourTreeGraph graph = TestTree::ReadOutline("A\n B\n  D\n C");
    std::string visits;
    graph.WalkBreadth([&](const GraphNode& node, int index, int depth) {
        visits += node.TypeName + std::to_string(index) + std::to_string(depth) + ' ';
    });
    EXPECT_EQ(visits, "A00 B01 C11 D02 ");
}

}  // namespace bingo
