#include "behaviour/TreeGraph.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(TreeGraph, NewIdsFollowTheLastNodeAndAreFree) {
    TreeGraph graph;
    for (const int id : {9, 3, 2})
        graph.AddNode(id);
    EXPECT_EQ(graph.Root->Id, 9) << "the first node";
    EXPECT_EQ(graph.CreateUniqueId(), 4) << "3 is in use";
    EXPECT_EQ(graph.CreateUniqueId(), 5);
}

TEST(TreeGraph, StaysATree) {
    TreeGraph graph;
    for (const int id : {1, 2, 3})
        graph.AddNode(id);
    const auto connect = [&](int parent, int child) {
        return graph.AddConnection(*graph.Find(parent), *graph.Find(child));
    };
    EXPECT_FALSE(connect(1, 1));
    EXPECT_TRUE(connect(1, 2));
    EXPECT_FALSE(connect(1, 2));
    EXPECT_FALSE(connect(3, 2)) << "it has a parent";
    EXPECT_TRUE(connect(2, 3));
    EXPECT_FALSE(connect(3, 1)) << "it would stand below itself";

    graph.DeleteNode(2);
    EXPECT_TRUE(graph.Connections().empty());
    EXPECT_TRUE(connect(3, 1));
}

}  // namespace bingo
