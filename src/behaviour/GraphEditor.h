#pragma once
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// An editor that changes a graph click by click, for a tool that draws it. After a child handle of a node is
// selected, the next selected node becomes its last child, if the graph allows it.
class GraphEditor {
  public:
    // What selecting the next node does.
    enum class Pending { Nothing, AddingConnection, InsertConnection };

    BehaviourTreeGraph Graph;
    std::vector<std::string> FilteredTypeNames;  // the types of node that the tool offers
    void Reset() { *this = {}; }

    GraphNode& AddNode(std::string typeName);  // and selects it
    void SelectGraphNode(int id);
    void DeselectGraphNode();
    GraphNode* SelectedGraphNode();

    void SelectGraphNodeChildHandle(int id, int childIndex);
    void DeselectGraphNodeChildHandle();
    std::optional<int> SelectedChildHandle() const { return _childHandle; }

    // Inserts the next selected node between the current one and the child at its handle.
    void InsertConnection() { _pending = Pending::InsertConnection; }
    Pending PendingState() const { return _pending; }

    // For the selected node, if any.
    void SetRootNode();
    void DeleteNode();
    void DeleteConnection();  // to the child at the handle; throws if no node is selected

  private:
    GraphNode* SelectedChild();

    std::optional<int> _selectedGraphNodeId;
    std::optional<int> _childHandle;
    Pending _pending = Pending::Nothing;
};

}  // namespace bingo
