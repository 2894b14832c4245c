#pragma once
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "behaviour/BehaviourTree.h"

namespace bingo {

// A node as files describe it: its class by name, its members as texts.
struct GraphNode {
    struct Member {
        std::string Name;
        std::string Text;
    };

    int Id = 0;
    std::string TypeName;
    std::vector<Member> Members;

    // For an editor: the upper left corner of its box, and what was noted.
    float X = 0;
    float Y = 0;
    std::string Comment;
    std::optional<STATUS> Status;  // to be shown there; no file holds it

    // Changed by the graph alone.
    GraphNode* Parent = nullptr;
    std::vector<GraphNode*> Children;
};

struct GraphNodeConnection {
    int ParentId = 0;
    int ChildId = 0;
    bool operator==(const GraphNodeConnection&) const = default;
};

// The description of a behaviour tree, which files hold and editors change. Each node has at most one parent,
// and none is below itself.
class BehaviourTreeGraph {
  public:
    static constexpr int MaxDepth = 200;  // a tick goes as deep

    BehaviourTreeGraph() = default;
    BehaviourTreeGraph(BehaviourTreeGraph&&) = default;
    BehaviourTreeGraph& operator=(BehaviourTreeGraph&&) = default;

    struct Entry {
        std::string Name;
        std::string TypeName;
        std::optional<std::string> Value;
    };
    std::vector<Entry> Entries;  // of the blackboard
    GraphNode* Root = nullptr;

    const std::list<GraphNode>& GraphNodeList() const { return _nodes; }  // in the order of adding
    GraphNode* GetGraphNodeById(int id);                                  // null when there is none
    int CreateUniqueId();        // follows that of the node that was added last
    GraphNode& AddNode(int id);  // replaces the one that has the id; the first becomes the root
    void DeleteNode(int id);

    // Those of one parent in the order of its children.
    std::vector<GraphNodeConnection> GraphNodeConnectionList() const;
    bool AddConnection(GraphNode& parent, GraphNode& child);  // false when this would be no tree
    void DeleteConnection(GraphNode& child);                  // to its parent

    // From the root down, level by level. The index counts the nodes of a level.
    void WalkBreadth(const std::function<void(const GraphNode& node, int index, int depth)>& visit) const;

  private:
    std::list<GraphNode> _nodes;
    std::map<int, std::list<GraphNode>::iterator> _nodeById;
    unsigned _nextId = 0;
};

}  // namespace bingo
