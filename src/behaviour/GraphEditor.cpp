#include "behaviour/GraphEditor.h"

#include <stdexcept>

namespace bingo {

GraphNode& GraphEditor::AddNode(std::string typeName) {
    GraphNode& node = Graph.AddNode(Graph.CreateUniqueId());
    node.TypeName = std::move(typeName);
    SelectGraphNode(node.Id);
    return node;
}

void GraphEditor::SelectGraphNode(int id) {
    GraphNode* const node = Graph.GetGraphNodeById(id);
    if (!node)
        return;
    GraphNode* const parent = _pending != Pending::Nothing ? SelectedGraphNode() : nullptr;
    GraphNode* const child = _pending == Pending::InsertConnection ? SelectedChild() : nullptr;
    if (parent && Graph.AddConnection(*parent, *node) && child) {
        Graph.DeleteConnection(*child);
        Graph.AddConnection(*node, *child);
    }
    DeselectGraphNodeChildHandle();
    _selectedGraphNodeId = id;
}

void GraphEditor::DeselectGraphNode() {
    DeselectGraphNodeChildHandle();
    _selectedGraphNodeId.reset();
}

GraphNode* GraphEditor::SelectedGraphNode() {
    return _selectedGraphNodeId ? Graph.GetGraphNodeById(*_selectedGraphNodeId) : nullptr;
}

void GraphEditor::SelectGraphNodeChildHandle(int id, int childIndex) {
    if (childIndex < 0)
        return;
    _selectedGraphNodeId = id;
    _childHandle = childIndex;
    _pending = Pending::AddingConnection;
}

void GraphEditor::DeselectGraphNodeChildHandle() {
    _childHandle.reset();
    _pending = Pending::Nothing;
}

void GraphEditor::SetRootNode() {
    if (GraphNode* const node = SelectedGraphNode())
        Graph.Root = node;
}

void GraphEditor::DeleteNode() {
    if (_selectedGraphNodeId)
        Graph.DeleteNode(*_selectedGraphNodeId);
    DeselectGraphNode();
}

void GraphEditor::DeleteConnection() {
    if (!_selectedGraphNodeId)
        throw std::logic_error("_selectedGraphNodeId is null");
    if (GraphNode* const child = SelectedChild())
        Graph.DeleteConnection(*child);
    DeselectGraphNode();
}

GraphNode* GraphEditor::SelectedChild() {
    const GraphNode* const node = SelectedGraphNode();
    const bool hasChild = node && _childHandle && *_childHandle < std::ssize(node->Children);
    return hasChild ? node->Children[*_childHandle] : nullptr;
}

}  // namespace bingo
