#pragma once
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// Changes a graph click by click, for a tool that draws it: a node is selected, then one of the handles on
// which its children hang, and the node that is selected next gets connected there.
class GraphEditor {
  public:
    // What selecting a node brings about.
    enum class Pending { Nothing, AddingConnection, InsertConnection };

    BehaviourTreeGraph Graph;
    std::vector<std::string> FilteredTypeNames;  // the kinds of node that the tool has chosen to offer
    void Reset() { *this = {}; }

    GraphNode& AddNode(std::string typeName);  // and selects it
    void SelectGraphNode(int id);
    void DeselectGraphNode();
    GraphNode* SelectedGraphNode();

    void SelectGraphNodeChildHandle(int id, int childIndex);
    void DeselectGraphNodeChildHandle();
    std::optional<int> SelectedChildHandle() const { return _childHandle; }

    // The next node comes between the selected one and the child on its handle.
    void InsertConnection() { _pending = Pending::InsertConnection; }
    Pending PendingState() const { return _pending; }

    // Of what is selected, if anything is.
    void SetRootNode();
    void DeleteNode();
    void DeleteConnection();  // to the child on the handle; throws when no node is selected

  private:
    GraphNode* SelectedChild();

    std::optional<int> _selectedGraphNodeId;
    std::optional<int> _childHandle;
    Pending _pending = Pending::Nothing;
};

}  // namespace bingo
