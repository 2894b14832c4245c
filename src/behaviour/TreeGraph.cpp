#include "behaviour/TreeGraph.h"

namespace bingo {

GraphNode* TreeGraph::Find(int id) {
    const auto found = _nodes.find(id);
    return found != _nodes.end() ? &found->second : nullptr;
}

int TreeGraph::CreateUniqueId() {
    while (Find(static_cast<int>(_nextId)))
        ++_nextId;
    return static_cast<int>(_nextId++);
}

GraphNode& TreeGraph::AddNode(int id) {
    DeleteNode(id);
    GraphNode& node = _nodes[id];
    node.Id = id;
    if (!Root)
        Root = &node;
    _nextId = static_cast<unsigned>(id) + 1;
    return node;
}

void TreeGraph::DeleteNode(int id) {
    GraphNode* const node = Find(id);
    if (!node)
        return;
    DeleteConnection(*node);
    for (GraphNode* child : node->Children)
        child->Parent = nullptr;
    if (Root == node)
        Root = nullptr;
    _nodes.erase(id);
}

std::vector<const GraphNode*> TreeGraph::NodesWithNotes() const {
    std::vector<const GraphNode*> nodes;
    for (const auto& [id, node] : _nodes)
        if (node.X != 0 || node.Y != 0 || !node.Comment.empty())
            nodes.push_back(&node);
    return nodes;
}

std::vector<TreeGraph::Connection> TreeGraph::Connections() const {
    std::vector<Connection> connections;
    for (const auto& [id, node] : _nodes)
        for (const GraphNode* child : node.Children)
            connections.push_back({id, child->Id});
    return connections;
}

bool TreeGraph::AddConnection(GraphNode& parent, GraphNode& child) {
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

void TreeGraph::DeleteConnection(GraphNode& child) {
    if (child.Parent)
        std::erase(child.Parent->Children, &child);
    child.Parent = nullptr;
}

}  // namespace bingo
