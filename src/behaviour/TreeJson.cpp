#include "behaviour/TreeJson.h"

#include <fmt/format.h>

#include <stdexcept>

#include "behaviour/TreeFile.h"
#include "behaviour/TreeMaker.h"
#include "foundation/Convert.h"

namespace bingo {
namespace {

// The records of the text. Those lists of a record that follow each other run side by side: the first items
// of each belong together, and so on.
struct TextBlackboard {
    List<Text> Keys;
    List<Text> TypeNames;
    List<Text> Values;
};
struct TextNode {
    int Id = 0;
    Text TypeName;
    List<Text> FieldNames = std::vector<Text>();
    List<Text> FieldValues = std::vector<Text>();
};
struct TextConnections {
    List<int> Parents;
    List<int> Children;
};
struct TextNotes {
    Text Comment;
    List<int> Ids;
    List<Text> Comments;
    List<float> Xs;
    List<float> Ys;
};
struct GraphData {
    Text Name;
    int RootId = -1;  // the first node
    std::optional<TextBlackboard> Parameters;
    List<TextNode> Nodes = std::vector<TextNode>();
    std::optional<TextConnections> Connections;
    std::optional<TextNotes> Meta;
};

}  // namespace
FIELDS(TextBlackboard, Keys, TypeNames, Values)
FIELDS(TextNode, Id, TypeName, FieldNames, FieldValues)
FIELDS(TextConnections, Parents, Children)
FIELDS(TextNotes, Comment, Ids, Comments, Xs, Ys)
FIELDS(GraphData, Name, RootId, Parameters, Nodes, Connections, Meta)
namespace {

template <class... Arguments>
[[noreturn]] void Fail(fmt::format_string<Arguments...> message, Arguments&&... arguments) {
    throw std::runtime_error(fmt::format(message, std::forward<Arguments>(arguments)...));
}

// What stands under a misspelt name would be lost without a word.
void RefuseUnknownNames(const TypeEntry& type, const Value& value) {
    if (type.Kind == Kind::Nullable)
        return RefuseUnknownNames(type.Elements->ElementType(), value);
    if (const auto* items = value.As<List<Value>>())
        for (const Value& item : *items)
            RefuseUnknownNames(type.Elements->ElementType(), item);
    if (const auto* members = value.As<Map<std::string, Value>>())
        for (const auto& [name, member] : *members) {
            const MemberEntry* const known = type.Find(name);
            if (!known)
                Fail("\"{}\" is no name that a tree uses here", name);
            RefuseUnknownNames(known->ValueType(), member);
        }
}

// How many items run side by side.
std::size_t CommonLength(std::string_view place, std::initializer_list<std::size_t> lengths) {
    for (const std::size_t length : lengths)
        if (length != *lengths.begin())
            Fail("{}: its lists differ in length", place);
    return *lengths.begin();
}

GraphNode& FindNode(TreeGraph& graph, int id, std::string_view place) {
    GraphNode* const node = graph.Find(id);
    if (!node)
        Fail("{}: there is no node {}", place, id);
    return *node;
}

void Add(TreeGraph& graph, const TextBlackboard& from) {
    const auto& [keys, typeNames, values] = from;
    const std::size_t count = CommonLength("Parameters", {keys.size(), typeNames.size(), values.size()});
    for (std::size_t i = 0; i < count; ++i) {
        TreeGraph::Entry& entry = graph.Entries.emplace_back(keys[i], typeNames[i]);
        if (!values[i].IsAbsent())
            entry.Value = values[i];
    }
}

void Add(TreeGraph& graph, const TextNode& from) {
    const std::string place = fmt::format("node {}, {}", from.Id, from.TypeName);
    if (graph.Find(from.Id))
        Fail("{}: another node has this id", place);
    GraphNode& node = graph.AddNode(from.Id);
    node.TypeName = from.TypeName;
    const std::size_t count = CommonLength(place, {from.FieldNames.size(), from.FieldValues.size()});
    for (std::size_t i = 0; i < count; ++i)
        node.Members.push_back({from.FieldNames[i], from.FieldValues[i]});
}

void Add(TreeGraph& graph, const TextConnections& from) {
    const std::size_t count = CommonLength("Connections", {from.Parents.size(), from.Children.size()});
    for (std::size_t i = 0; i < count; ++i) {
        GraphNode& parent = FindNode(graph, from.Parents[i], "Connections");
        GraphNode& child = FindNode(graph, from.Children[i], "Connections");
        if (!graph.AddConnection(parent, child))
            Fail("Connections: node {} can't stand below node {}", child.Id, parent.Id);
    }
}

void Add(TreeGraph& graph, const TextNotes& from) {
    const std::size_t count =
        CommonLength("Meta", {from.Ids.size(), from.Comments.size(), from.Xs.size(), from.Ys.size()});
    for (std::size_t i = 0; i < count; ++i) {
        GraphNode& node = FindNode(graph, from.Ids[i], "Meta");
        node.Comment = from.Comments[i];
        node.X = from.Xs[i];
        node.Y = from.Ys[i];
    }
}

// A node a line, so that people and diffs can follow.
std::string Layout(const GraphData& data) {
    std::string out;
    for (const MemberEntry& member : TypeOf<GraphData>().Fields) {
        out += fmt::format("{}\n  \"{}\": ", out.empty() ? '{' : ',', member.Name);
        if (member.In(&data) != &data.Nodes) {
            WriteJson(member.ValueType(), member.In(&data), out);
            continue;
        }
        out += '[';
        for (const TextNode& node : data.Nodes)
            out += (&node == &data.Nodes.front() ? "\n    " : ",\n    ") + ToJson(node);
        out += "\n  ]";
    }
    return out + "\n}\n";
}

}  // namespace

TreeGraph ReadTreeJson(std::string_view json) {
    const auto data = FromJson<GraphData>(json);
    RefuseUnknownNames(TypeOf<GraphData>(), FromJson<Value>(json));

    TreeGraph graph;
    if (data.Parameters)
        Add(graph, *data.Parameters);
    for (const TextNode& node : data.Nodes)
        Add(graph, node);
    if (data.RootId != -1)
        graph.Root = &FindNode(graph, data.RootId, "RootId");
    if (data.Connections)
        Add(graph, *data.Connections);
    if (data.Meta)
        Add(graph, *data.Meta);
    return graph;
}

std::string WriteTreeJson(const TreeGraph& graph) {
    GraphData data;
    if (!graph.Entries.empty())
        data.Parameters.emplace();
    for (const auto& [name, typeName, value] : graph.Entries) {
        data.Parameters->Keys.push_back(name);
        data.Parameters->TypeNames.push_back(typeName);
        data.Parameters->Values.push_back(value ? Text(*value) : Text());
    }
    for (const auto& [id, from] : graph.Nodes()) {
        TextNode& node = data.Nodes.emplace_back(id, from.TypeName);
        for (const auto& [name, text] : from.Members) {
            node.FieldNames.push_back(name);
            node.FieldValues.push_back(text);
        }
    }
    if (graph.Root)
        data.RootId = graph.Root->Id;
    for (const auto& [parent, child] : graph.Connections()) {
        if (!data.Connections)
            data.Connections.emplace();
        data.Connections->Parents.push_back(parent);
        data.Connections->Children.push_back(child);
    }
    for (const GraphNode* node : graph.NodesWithNotes()) {
        if (!data.Meta)
            data.Meta.emplace();
        data.Meta->Ids.push_back(node->Id);
        data.Meta->Comments.push_back(node->Comment);
        data.Meta->Xs.push_back(node->X);
        data.Meta->Ys.push_back(node->Y);
    }
    return Layout(data);
}

std::string CompileTree(std::string_view json) {
    TreeGraph graph = ReadTreeJson(json);
    std::string mistakes;
    MakeTree(graph, [&](const std::string& mistake) { mistakes += '\n' + mistake; });
    if (!mistakes.empty())
        throw std::runtime_error(mistakes.substr(1));
    CompleteMembers(graph);
    return WriteTreeFile(graph);
}

std::string DumpTree(std::string_view bytes) {
    return WriteTreeJson(ReadTreeFile(bytes));
}

}  // namespace bingo
