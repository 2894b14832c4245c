#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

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

    // For an editor.
    float X = 0;
    float Y = 0;
    std::string Comment;

    // Changed by the graph alone.
    GraphNode* Parent = nullptr;
    std::vector<GraphNode*> Children;
};

// The description of a behaviour tree, which files hold and editors change. Each node has at most one parent,
// and none stands below itself.
class TreeGraph {
  public:
    static constexpr int MaxDepth = 200;  // a tick goes as deep

    TreeGraph() = default;
    TreeGraph(TreeGraph&&) = default;

    struct Entry {
        std::string Name;
        std::string TypeName;
        std::optional<std::string> Value;
    };
    std::vector<Entry> Entries;  // of the blackboard
    GraphNode* Root = nullptr;

    const std::map<int, GraphNode>& Nodes() const { return _nodes; }
    GraphNode* Find(int id);
    int CreateUniqueId();        // follows that of the node that was added last
    GraphNode& AddNode(int id);  // replaces the one that has the id; the first becomes the root
    void DeleteNode(int id);
    std::vector<const GraphNode*> NodesWithNotes() const;  // placed by an editor, or with a comment

    struct Connection {
        int ParentId;
        int ChildId;
    };
    std::vector<Connection> Connections() const;  // those of one parent in the order of its children
    bool AddConnection(GraphNode& parent, GraphNode& child);  // false when this would be no tree
    void DeleteConnection(GraphNode& child);                  // to its parent

  private:
    std::map<int, GraphNode> _nodes;
    unsigned _nextId = 0;
};

}  // namespace bingo
