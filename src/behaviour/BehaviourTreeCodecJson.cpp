#include "behaviour/BehaviourTreeCodecJson.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "behaviour/BehaviourTreeCodecBinary.h"
#include "foundation/fields/Convert.h"

namespace bingo {
namespace {

// The records of a JSON file. Neighbouring lists run in parallel: items with the same index belong together.
struct Parameters {
    List<Text> Keys;
    List<Text> TypeNames;
    List<Text> Values;
};
struct Node {
    int Id = 0;
    Text TypeName;
    List<Text> FieldNames = std::vector<Text>();
    List<Text> FieldValues = std::vector<Text>();
};
struct Connections {
    List<int> Parents;
    List<int> Children;
};
struct NodeMetas {
    Text Comment;
    List<int> Ids;
    List<Text> Comments;
    List<float> Xs;
    List<float> Ys;
};
struct GraphData {
    Text Name;
    int RootId = -1;  // -1 stands for the first node
    std::optional<struct Parameters> Parameters;
    List<Node> Nodes;
    std::optional<struct Connections> Connections;
    std::optional<NodeMetas> Meta;
};

}  // namespace
FIELDS(Parameters, Keys, TypeNames, Values)
FIELDS(Node, Id, TypeName, FieldNames, FieldValues)
FIELDS(Connections, Parents, Children)
FIELDS(NodeMetas, Comment, Ids, Comments, Xs, Ys)
FIELDS(GraphData, Name, RootId, Parameters, Nodes, Connections, Meta)
namespace {

template <class... Arguments>
[[noreturn]] void Fail(fmt::format_string<Arguments...> message, Arguments&&... arguments) {
    throw std::runtime_error(fmt::format(message, std::forward<Arguments>(arguments)...));
}

// Throws if a name is unknown, since its value would be silently ignored.
void RefuseUnknownNames(const TypeEntry& type, const Value& value) {
    if (type.Kind == PrimitiveType::Nullable)
        return RefuseUnknownNames(type.Elements->ElementType(), value);
    if (const auto* items = value.As<List<Value>>())
        for (const Value& item : *items)
            RefuseUnknownNames(type.Elements->ElementType(), item);
    if (const auto* members = value.As<Map<std::string, Value>>())
        for (const auto& [name, member] : *members) {
            const MemberEntry* const known = type.Find(name);
            if (!known)
                Fail("\"{}\" is not a name that a tree uses here", name);
            RefuseUnknownNames(known->ValueType(), member);
        }
}

// Returns the length of parallel lists. Throws if they differ.
std::size_t CommonLength(std::string_view place, std::initializer_list<std::size_t> lengths) {
    for (const std::size_t length : lengths)
        if (length != *lengths.begin())
            Fail("{}: its lists differ in length", place);
    return *lengths.begin();
}

GraphNode& FindNode(BehaviourTreeGraph& graph, int id, std::string_view place) {
    GraphNode* const node = graph.GetGraphNodeById(id);
    if (!node)
        Fail("{}: there is no node {}", place, id);
    return *node;
}

void Add(BehaviourTreeGraph& graph, const Parameters& from) {
    const auto& [keys, typeNames, values] = from;
    const std::size_t count = CommonLength("Parameters", {keys.size(), typeNames.size(), values.size()});
    for (std::size_t i = 0; i < count; ++i) {
        BehaviourTreeGraph::Entry& entry = graph.Entries.emplace_back(keys[i], typeNames[i]);
        if (!values[i].empty())
            entry.Value = values[i];
    }
}

void Add(BehaviourTreeGraph& graph, const Node& from) {
    const std::string place = fmt::format("node {}, {}", from.Id, from.TypeName);
    if (graph.GetGraphNodeById(from.Id))
        Fail("{}: another node has this id", place);
    GraphNode& node = graph.AddNode(from.Id);
    node.TypeName = from.TypeName;
    const std::size_t count = CommonLength(place, {from.FieldNames.size(), from.FieldValues.size()});
    for (std::size_t i = 0; i < count; ++i)
        node.Members.push_back({from.FieldNames[i], from.FieldValues[i]});
}

void Add(BehaviourTreeGraph& graph, const Connections& from) {
    const std::size_t count = CommonLength("Connections", {from.Parents.size(), from.Children.size()});
    for (std::size_t i = 0; i < count; ++i) {
        GraphNode& parent = FindNode(graph, from.Parents[i], "Connections");
        GraphNode& child = FindNode(graph, from.Children[i], "Connections");
        if (!graph.AddConnection(parent, child))
            Fail("Connections: node {} can't be below node {}", child.Id, parent.Id);
    }
}

void Add(BehaviourTreeGraph& graph, const NodeMetas& from) {
    const std::size_t count =
        CommonLength("Meta", {from.Ids.size(), from.Comments.size(), from.Xs.size(), from.Ys.size()});
    for (std::size_t i = 0; i < count; ++i) {
        GraphNode* const node = graph.GetGraphNodeById(from.Ids[i]);
        if (!node)
            continue;  // left over from a node that was deleted by hand
        node->Comment = from.Comments[i];
        node->X = from.Xs[i];
        node->Y = from.Ys[i];
    }
}

// Writes one node per line, for readers and diffs.
std::string Layout(const GraphData& data) {
    std::string out;
    for (const MemberEntry& member : TypeOf<GraphData>().Fields) {
        out += fmt::format("{}\n  \"{}\": ", out.empty() ? '{' : ',', member.Name);
        if (member.In(&data) != &data.Nodes || data.Nodes.empty()) {
            WriteJson(member.ValueType(), member.In(&data), out);
            continue;
        }
        out += '[';
        for (const Node& node : data.Nodes)
            out += (&node == &data.Nodes.front() ? "\n    " : ",\n    ") + ToJson(node);
        out += "\n  ]";
    }
    return out + "\n}\n";
}

Text AbsentIfEmpty(const std::string& text) {
    return text.empty() ? Text() : Text(text);
}

// Leaves out the editor's section if it is empty.
template <class Codec>
std::string EncodeBriefly(const BehaviourTreeGraph& graph) {
    Codec codec;
    codec.EnableEditor = std::ranges::any_of(graph.GraphNodeList(), [](const GraphNode& node) {
        return node.X != 0 || node.Y != 0 || !node.Comment.empty();
    });
    return codec.Encode(graph);
}

}  // namespace

BehaviourTreeGraph BehaviourTreeCodecJson::Decode(std::string_view json) const {
    const auto data = FromJson<GraphData>(json);
    RefuseUnknownNames(TypeOf<GraphData>(), FromJson<Value>(json));

    BehaviourTreeGraph graph;
    if (EnableBlackboard && data.Parameters)
        Add(graph, *data.Parameters);
    if (!EnableNodes)
        return graph;
    for (const Node& node : data.Nodes)
        Add(graph, node);
    if (data.RootId != -1 && !data.Nodes.IsAbsent())
        graph.Root = &FindNode(graph, data.RootId, "RootId");
    if (EnableConnections && data.Connections)
        Add(graph, *data.Connections);
    if (EnableEditor && data.Meta)
        Add(graph, *data.Meta);
    return graph;
}

std::string BehaviourTreeCodecJson::Encode(const BehaviourTreeGraph& graph) const {
    GraphData data{.RootId = 0};
    if (EnableNodes || EnableConnections)
        data.RootId = graph.Root ? graph.Root->Id : -1;

    if (EnableBlackboard && !graph.Entries.empty()) {
        auto& [keys, typeNames, values] = data.Parameters.emplace();
        for (const BehaviourTreeGraph::Entry& entry : graph.Entries) {
            keys.push_back(entry.Name);
            typeNames.push_back(entry.TypeName);
            values.push_back(AbsentIfEmpty(entry.Value.value_or("")));
        }
    }
    if (EnableNodes) {
        data.Nodes = std::vector<Node>();
        for (const GraphNode& from : graph.GraphNodeList()) {
            Node& node = data.Nodes.emplace_back(from.Id, from.TypeName);
            for (const auto& [name, text] : from.Members) {
                node.FieldNames.push_back(name);
                node.FieldValues.push_back(AbsentIfEmpty(text));
            }
        }
    }
    if (const auto connections = graph.GraphNodeConnectionList(); EnableConnections && !connections.empty()) {
        auto& [parents, children] = data.Connections.emplace();
        for (const auto& [parentId, childId] : connections) {
            parents.push_back(parentId);
            children.push_back(childId);
        }
    }
    if (EnableEditor && !graph.GraphNodeList().empty()) {
        NodeMetas& meta = data.Meta.emplace();
        for (const GraphNode& node : graph.GraphNodeList()) {
            meta.Ids.push_back(node.Id);
            meta.Comments.push_back(AbsentIfEmpty(node.Comment));
            meta.Xs.push_back(node.X);
            meta.Ys.push_back(node.Y);
        }
    }
    return Layout(data);
}

std::string CompileTree(std::string_view json) {
    BehaviourTreeGraph graph = BehaviourTreeCodecJson().Decode(json);
    std::string mistakes;
    const auto note = [&](const std::string& mistake) { mistakes += '\n' + mistake; };
    try {
        MakeTree(graph, note);
    } catch (const std::runtime_error& error) {
        note(error.what());
    }
    if (!mistakes.empty())
        throw std::runtime_error(mistakes.substr(1));
    CompleteMembers(graph);
    return EncodeBriefly<BehaviourTreeCodecBinary>(graph);
}

std::string DumpTree(std::string_view bytes) {
    return EncodeBriefly<BehaviourTreeCodecJson>(BehaviourTreeCodecBinary().Decode(bytes));
}

}  // namespace bingo
