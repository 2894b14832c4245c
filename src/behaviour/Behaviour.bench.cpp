#include <algorithm>
#include <chrono>
#include <cstdio>

#include "behaviour/TreeMaker.h"
#include "foundation/CountAllocations.h"

// Clones a tree of 50 nodes and ticks it a thousand times, as a power play does in half a minute. Every tick
// reaches all nodes.
namespace bingo {
namespace {

constexpr int Ticks = 1000;

// Seven sequences of six leaves.
TreeGraph DescribeTree() {
    TreeGraph graph;
    GraphNode& root = graph.AddNode(0);
    root.TypeName = "ParallelNode";
    for (int i = 0; i < 7; ++i) {
        GraphNode& sequence = graph.AddNode(graph.CreateUniqueId());
        sequence.TypeName = "SequenceNode";
        graph.AddConnection(root, sequence);
        for (const char* leaf : {"DecrementNode", "SetWorldStateIntNode", "WorldStateTestThreshold",
                                 "WorldStateCopyValueNode", "SetWorldStateBoolNode", "WaitFramesNode"}) {
            GraphNode& node = graph.AddNode(graph.CreateUniqueId());
            node.TypeName = leaf;
            node.Members = {{"m_EntryKey", std::string(leaf)}, {"m_Threshold", "1"}};
            graph.AddConnection(sequence, node);
        }
    }
    return graph;
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    using Clock = std::chrono::steady_clock;
    const TreeGraph graph = DescribeTree();
    const BehaviourTree tree = MakeTree(graph, [](const std::string&) {});

    double best = 1e9;  // the machine may have other work to do
    int allocationsOfTicks = 0;
    for (int round = 0; round < 200; ++round) {
        const auto start = Clock::now();
        const auto clone = tree.Clone();
        const int before = Allocations;
        for (int i = 0; i < Ticks; ++i)
            clone->Tick();
        allocationsOfTicks = std::max(allocationsOfTicks, Allocations - before);
        best = std::min(best, std::chrono::duration<double, std::nano>(Clock::now() - start).count());
    }
    std::printf("%d ticks allocate %d times (must be 0)\n", Ticks, allocationsOfTicks);
    std::printf("%.2f ns a node (at most 10)\n", best / Ticks / double(graph.Nodes().size()));
}
