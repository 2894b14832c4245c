#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>

#include "behaviour/TreeMaker.h"
#include "foundation/CountAllocations.h"

// Clones a tree of 50 nodes and ticks it a thousand times, as a power play does in half a minute. Every tick
// reaches all nodes.
namespace bingo {
namespace {

constexpr int Ticks = 1000;
constexpr int Nodes = 50;

// Returns a tree of seven sequences with six leaves each.
BehaviourTree MakeWideTree() {
    BehaviourTreeGraph graph;
    GraphNode& root = graph.AddNode(0);
    root.TypeName = "ParallelNode";
    const GraphNode leaves[] = {
        {.TypeName = "DecrementNode", .Members = {{"m_EntryKey", "Count"}}},
        {.TypeName = "WorldStateTestThreshold", .Members = {{"m_TestKeyHash", "Count"}}},
        {.TypeName = "WorldStateCopyValueNode", .Members = {{"m_SourceValue", "Count"}}},
        {.TypeName = "SetWorldStateBoolNode", .Members = {{"m_IsTrue", "True"}}},
        {.TypeName = "WorldStateTrueNode"},
        {.TypeName = "WaitFramesNode"}};
    for (int i = 0; i < 7; ++i) {
        GraphNode& sequence = graph.AddNode(graph.CreateUniqueId());
        sequence.TypeName = "SequenceNode";
        graph.AddConnection(root, sequence);
        for (const GraphNode& leaf : leaves) {
            GraphNode& node = graph.AddNode(graph.CreateUniqueId());
            node.TypeName = leaf.TypeName;
            node.Members = leaf.Members;
            graph.AddConnection(sequence, node);
        }
    }
    BehaviourTree tree = MakeTree(graph, [](const std::string& mistake) { throw std::logic_error(mistake); });
    tree.RegisterKeys();
    return tree;
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    using Clock = std::chrono::steady_clock;
    const BehaviourTree tree = MakeWideTree();

    double best = 1e9;  // the best round, as the machine may be busy
    int allocationsOfTicks = 0;
    for (int round = 0; round < 200; ++round) {
        const auto start = Clock::now();
        const auto clone = tree.Clone();
        const int before = Allocations;
        for (int i = 0; i < Ticks; ++i)
            if (clone->Tick() != STATE_COMPLETE)
                throw std::logic_error("A tick didn't reach all nodes.");
        allocationsOfTicks = std::max(allocationsOfTicks, Allocations - before);
        best = std::min(best, std::chrono::duration<double, std::nano>(Clock::now() - start).count());
    }
    std::printf("%d ticks allocate %d times (must be 0)\n", Ticks, allocationsOfTicks);
    std::printf("%.2f ns a node (at most 10)\n", best / Ticks / Nodes);
}
