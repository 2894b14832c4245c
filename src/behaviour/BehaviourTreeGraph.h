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

    // For an editor: the upper left corner of the node's box, and a comment.
    float X = 0;
    float Y = 0;
    std::string Comment;
    std::optional<STATUS> Status;  // for an editor too, but not stored in files

    // Only changed by the graph.
    GraphNode* Parent = nullptr;
    std::vector<GraphNode*> Children;
};

struct GraphNodeConnection {
    int ParentId = 0;
    int ChildId = 0;
    bool operator==(const GraphNodeConnection&) const = default;
};

// The description of a behaviour tree, as stored in files and changed by editors. Each node has at most one
// parent, and can't be below itself.
class BehaviourTreeGraph {
  public:
    static constexpr int MaxDepth = 200;  // since a tick recurses through all levels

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
    GraphNode* GetGraphNodeById(int id);                                  // null if missing
    int CreateUniqueId();        // follows the id of the last added node
    GraphNode& AddNode(int id);  // replaces a node with the same id; becomes the root if there is none
    void DeleteNode(int id);

    // Returns all connections, for each parent in the order of its children.
    std::vector<GraphNodeConnection> GraphNodeConnectionList() const;
    // Returns false if the child has a parent already, or would be below itself or deeper than MaxDepth.
    bool AddConnection(GraphNode& parent, GraphNode& child);
    void DeleteConnection(GraphNode& child);  // to its parent

    // Visits the nodes from the root down, level by level. The index is the place within a level.
    void WalkBreadth(const std::function<void(const GraphNode& node, int index, int depth)>& visit) const;

  private:
    std::list<GraphNode> _nodes;
    std::map<int, std::list<GraphNode>::iterator> _nodeById;
    unsigned _nextId = 0;
};

}  // namespace bingo
