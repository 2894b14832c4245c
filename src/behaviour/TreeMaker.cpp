#include "behaviour/TreeMaker.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/Convert.h"

namespace bingo {
namespace {

// Values are written as texts: "True" and "False", a key by its name, all else as everywhere.
std::string ToMemberText(const TypeEntry& type, const void* value) {
    switch (type.Kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? "True" : "False";
        case Kind::Float:
            return fmt::to_string(*static_cast<const float*>(value));  // which reads back as the same
        case Kind::Double:
            return fmt::to_string(*static_cast<const double*>(value));
        case Kind::Record:
            return static_cast<const BlackboardKey*>(value)->Value;
        default:
            return ToText(type, value);
    }
}

// False when the text is no such value. An int is 0 then, a bool false.
bool FromMemberText(const TypeEntry& type, void* value, std::string_view text) {
    switch (type.Kind) {
        case Kind::Bool:
            *static_cast<bool*>(value) = text == "True";
            return text == "True" || text == "False";
        case Kind::Int32:
            *static_cast<int*>(value) = 0;
            return FromText(type, value, text);
        case Kind::Record:
            static_cast<BlackboardKey*>(value)->Value = text;
            return true;
        default:
            return FromText(type, value, text);
    }
}

// A tree that has a bad int or bool plays on. One with another bad value doesn't load.
void ReadValue(const TypeEntry& type, void* value, std::string_view text, const std::string& place,
               const MistakeHandler& onMistake) {
    if (FromMemberText(type, value, text))
        return;
    const std::string mistake = fmt::format("{} can't be \"{}\"", place, text);
    if (type.Kind != Kind::Int32 && type.Kind != Kind::Bool)
        throw std::runtime_error(mistake);
    onMistake(mistake);
}

template <class T>
std::any ReadAny(std::string_view text, const std::string& place, const MistakeHandler& onMistake) {
    T value{};
    ReadValue(TypeOf<T>(), &value, text, place, onMistake);
    return value;
}

// What a blackboard can hold from the start, by the names that files use.
using AnyReader = std::any (*)(std::string_view text, const std::string& place, const MistakeHandler&);
AnyReader FindReader(std::string_view typeName) {
    static const std::map<std::string_view, AnyReader> readers{
        {"Boolean", ReadAny<bool>},       {"bool", ReadAny<bool>},  // the second column is found in
        {"Int32", ReadAny<int>},          {"int", ReadAny<int>},    // files written by hand
        {"Int64", ReadAny<std::int64_t>}, {"long", ReadAny<std::int64_t>}, {"Single", ReadAny<float>},
        {"float", ReadAny<float>},        {"Double", ReadAny<double>},     {"double", ReadAny<double>},
        {"String", ReadAny<std::string>},
    };
    const auto found = readers.find(typeName);
    return found != readers.end() ? found->second : nullptr;
}

// Decorators list their child by its class, for people: it is the connections that count.
constexpr std::string_view ChildMember = "Child";

std::unique_ptr<BehaviourTreeNode> MakeNode(const GraphNode& from, const MistakeHandler& onMistake) {
    std::unique_ptr<BehaviourTreeNode> node = BehaviourTreeNode::Make(from.TypeName);
    const std::string place = fmt::format("node {}, {}", from.Id, from.TypeName);
    if (!node) {
        onMistake(place + ": there is no such node");
        return BehaviourTreeNode::Make("PlaceholderNode");
    }
    for (const auto& [name, text] : from.Members) {
        if (text.empty() || (name == ChildMember && node->GetChildLimit() == 1))
            continue;
        const auto member = std::ranges::find(node->Members(), name, &MemberEntry::Name);
        if (member == node->Members().end())
            onMistake(fmt::format("{}: it has no member {}", place, name));
        else
            ReadValue(member->ValueType(), member->In(node->Address()), text, place + ": " + name, onMistake);
    }
    return node;
}

std::unique_ptr<BehaviourTreeNode> MakeBranch(const GraphNode& from, Blackboard& blackboard, int depth,
                                              const MistakeHandler& onMistake) {
    if (depth > TreeGraph::MaxDepth)
        throw std::runtime_error(fmt::format("node {} stands too deep", from.Id));
    std::unique_ptr<BehaviourTreeNode> node = MakeNode(from, onMistake);
    node->RegisterKeys(blackboard);

    const int limit = node->GetChildLimit();
    if (!from.Children.empty() && limit == 0)
        throw std::runtime_error(fmt::format("node {}, {}: it takes no children", from.Id, from.TypeName));
    if (std::ssize(from.Children) > limit)
        onMistake(fmt::format("node {}, {}: it takes only {}", from.Id, from.TypeName, limit));
    for (const GraphNode* child : from.Children)
        node->AddChild(MakeBranch(*child, blackboard, depth + 1, onMistake));
    return node;
}

}  // namespace

Blackboard MakeBlackboard(const TreeGraph& graph, const MistakeHandler& onMistake) {
    Blackboard blackboard;
    for (const auto& [name, typeName, value] : graph.Entries) {
        BlackboardKey key = name;
        blackboard.RegisterKey(key);
        const AnyReader read = FindReader(typeName);
        if (read && value)
            blackboard.Set(key, read(*value, "blackboard, " + name, onMistake));
        else if (!read && (value || typeName != "Object"))
            onMistake(fmt::format("blackboard, {}: a file can't give a {}", name, typeName));
    }
    return blackboard;
}

BehaviourTree MakeTree(const TreeGraph& graph, const MistakeHandler& onMistake) {
    BehaviourTree tree{MakeBlackboard(graph, onMistake), nullptr};
    if (graph.Root)
        tree.Root = MakeBranch(*graph.Root, tree.Blackboard, 1, onMistake);
    for (const auto& [id, node] : graph.Nodes())
        if (!node.Parent && &node != graph.Root)
            onMistake(fmt::format("node {}, {}: it isn't connected", id, node.TypeName));
    return tree;
}

void CompleteMembers(TreeGraph& graph) {
    for (const auto& [id, given] : graph.Nodes()) {
        const auto node = MakeNode(given, [](const std::string&) {});
        std::vector<GraphNode::Member> members;
        if (node->GetChildLimit() == 1)
            members.push_back(
                {std::string(ChildMember), given.Children.empty() ? "" : given.Children[0]->TypeName});
        for (const MemberEntry& member : node->Members())
            members.push_back({member.Name, ToMemberText(member.ValueType(), member.In(node->Address()))});
        graph.Find(id)->Members = std::move(members);
    }
}

}  // namespace bingo
