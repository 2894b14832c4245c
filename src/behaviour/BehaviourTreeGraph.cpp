#include "behaviour/BehaviourTreeGraph.h"

#include <utility>

namespace bingo {

GraphNode* BehaviourTreeGraph::GetGraphNodeById(int id) {
    const auto found = _nodeById.find(id);
    return found != _nodeById.end() ? &*found->second : nullptr;
}

int BehaviourTreeGraph::CreateUniqueId() {
    while (GetGraphNodeById(static_cast<int>(_nextId)))
        ++_nextId;
    return static_cast<int>(_nextId++);
}

GraphNode& BehaviourTreeGraph::AddNode(int id) {
    DeleteNode(id);
    GraphNode& node = *(_nodeById[id] = _nodes.insert(_nodes.end(), {.Id = id}));
    if (!Root)
        Root = &node;
    _nextId = static_cast<unsigned>(id) + 1;
    return node;
}

void BehaviourTreeGraph::DeleteNode(int id) {
    GraphNode* const node = GetGraphNodeById(id);
    if (!node)
        return;
    DeleteConnection(*node);
    for (GraphNode* child : node->Children)
        child->Parent = nullptr;
    if (Root == node)
        Root = nullptr;
    _nodes.erase(_nodeById.extract(id).mapped());
}

std::vector<GraphNodeConnection> BehaviourTreeGraph::GraphNodeConnectionList() const {
    std::vector<GraphNodeConnection> connections;
    for (const GraphNode& node : _nodes)
        for (const GraphNode* child : node.Children)
            connections.push_back({node.Id, child->Id});
    return connections;
}

bool BehaviourTreeGraph::AddConnection(GraphNode& parent, GraphNode& child) {
    if (child.Parent)
        return false;
    int depth = 1;
    for (const GraphNode* above = &parent; above; above = above->Parent)
        if (above == &child || ++depth > MaxDepth)
            return false;
    parent.Children.push_back(&child);
    child.Parent = &parent;
    return true;
}

void BehaviourTreeGraph::DeleteConnection(GraphNode& child) {
    if (child.Parent)
        std::erase(child.Parent->Children, &child);
    child.Parent = nullptr;
}

void BehaviourTreeGraph::WalkBreadth(const std::function<void(const GraphNode&, int, int)>& visit) const {
    std::vector<const GraphNode*> level;
    if (Root)
        level.push_back(Root);
    for (int depth = 0; !level.empty(); ++depth) {
        int index = 0;
        for (const GraphNode* node : std::exchange(level, {})) {
            visit(*node, index++, depth);
            level.insert(level.end(), node->Children.begin(), node->Children.end());
        }
    }
}

}  // namespace bingo
