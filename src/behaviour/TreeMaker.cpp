#include "behaviour/TreeMaker.h"

#include <fmt/format.h>

#include <stdexcept>
#include <tuple>

#include "foundation/fields/Convert.h"

namespace bingo {
namespace {

// Converts a value to the text that stands for it in files.
std::string ToMemberText(const TypeEntry& type, const void* value) {
    switch (type.Kind) {
        case PrimitiveType::Bool:
            return *static_cast<const bool*>(value) ? "True" : "False";
        case PrimitiveType::Float:
            return fmt::to_string(*static_cast<const float*>(value));  // exact, unlike ToText
        case PrimitiveType::Double:
            return fmt::to_string(*static_cast<const double*>(value));
        case PrimitiveType::Record:
            return static_cast<const BlackboardKey*>(value)->Value;
        default:
            return ToText(type, value);
    }
}

// Decorators name the class of their child here, but only for readers: the connections define the child.
constexpr std::string_view ChildMember = "Child";

class Maker {
  public:
    Maker(const MistakeHandler& onMistake, const MappedParser& parser)
        : _onMistake(onMistake), _parser(parser) {}

    Blackboard MakeBlackboard(const std::vector<BehaviourTreeGraph::Entry>& entries) const {
        Blackboard blackboard;
        for (const auto& [name, typeName, value] : entries) {
            BlackboardKey key = name;
            blackboard.RegisterKey(key);
            const Reader reader = FindReader(typeName);
            if (reader && value)
                blackboard.Set(key, (this->*reader)(*value, "blackboard, " + name));
            else if (value)
                _onMistake(fmt::format("blackboard, {}: a file can't contain the type {}", name, typeName));
        }
        return blackboard;
    }

    // Creates a node and all nodes below it.
    std::unique_ptr<BehaviourTreeNode> MakeBranch(const GraphNode& from, int depth = 1) const {
        if (depth > BehaviourTreeGraph::MaxDepth)
            throw std::runtime_error(PlaceOf(from) + "it is too deep");
        std::unique_ptr<BehaviourTreeNode> node = MakeNode(from);

        const int limit = node->GetChildLimit();
        if (limit == 0 && !from.Children.empty())
            throw std::runtime_error(PlaceOf(from) + "it takes no children");
        if (limit < std::ssize(from.Children))
            _onMistake(PlaceOf(from) + "it takes only one child");
        for (const GraphNode* child : from.Children)
            node->AddChild(MakeBranch(*child, depth + 1));
        return node;
    }

    std::unique_ptr<BehaviourTreeNode> MakeNode(const GraphNode& from) const {
        std::unique_ptr<BehaviourTreeNode> node = BehaviourTreeNode::Make(from.TypeName);
        if (!node) {
            _onMistake(PlaceOf(from) + "there is no such node");
            return BehaviourTreeNode::Make("PlaceholderNode");
        }
        for (const auto& [name, text] : from.Members) {
            if (text.empty() || (name == ChildMember && node->GetChildLimit() == 1))
                continue;
            const auto member = std::ranges::find(node->Members(), name, &MemberEntry::Name);
            if (member == node->Members().end())
                _onMistake(PlaceOf(from) + "it has no member " + name);
            else
                ReadValue(member->ValueType(), member->In(node->Address()), text, PlaceOf(from) + name);
        }
        return node;
    }

    static std::string PlaceOf(const GraphNode& node) {
        return fmt::format("node {}, {}: ", node.Id, node.TypeName);
    }

  private:
    // Reports a bad int or bool, and leaves 0 or false. Throws on any other bad value.
    void ReadValue(const TypeEntry& type, void* value, std::string_view text,
                   const std::string& place) const {
        if (_parser.TryParse(type, value, text))
            return;
        const std::string mistake = fmt::format("{} can't be \"{}\"", place, text);
        if (type.Kind != PrimitiveType::Int32 && type.Kind != PrimitiveType::Bool)
            throw std::runtime_error(mistake);
        _onMistake(mistake);
    }
    template <class T>
    std::any ReadAny(std::string_view text, const std::string& place) const {
        T value{};
        if (!text.empty())
            ReadValue(TypeOf<T>(), &value, text, place);
        return value;
    }

    // The types of blackboard values, by their names in files.
    using Reader = std::any (Maker::*)(std::string_view text, const std::string& place) const;
    static Reader FindReader(std::string_view typeName) {
        static const std::tuple<const char*, const char*, Reader> readers[] = {
            {"Boolean", "bool", &Maker::ReadAny<bool>},
            {"Int32", "int", &Maker::ReadAny<int>},
            {"UInt32", "uint", &Maker::ReadAny<std::uint32_t>},
            {"Int64", "long", &Maker::ReadAny<std::int64_t>},
            {"UInt64", "ulong", &Maker::ReadAny<std::uint64_t>},
            {"Single", "float", &Maker::ReadAny<float>},
            {"Double", "double", &Maker::ReadAny<double>},
            {"String", "string", &Maker::ReadAny<std::string>},
            // No node uses these types, so each is read as the nearest type above.
            {"SByte", "sbyte", &Maker::ReadAny<int>},
            {"Byte", "byte", &Maker::ReadAny<int>},
            {"Int16", "short", &Maker::ReadAny<int>},
            {"UInt16", "ushort", &Maker::ReadAny<int>},
            {"Decimal", "decimal", &Maker::ReadAny<double>},
            {"Char", "char", &Maker::ReadAny<std::string>},
        };
        for (const auto& [name, keyword, reader] : readers)
            if (IsType(typeName, name, keyword))
                return reader;
        return nullptr;
    }
    static bool IsType(std::string_view given, const std::string& name, std::string_view keyword) {
        return given == name || given == "System." + name || given == keyword;
    }

    const MistakeHandler& _onMistake;
    const MappedParser& _parser;
};

}  // namespace

bool MappedParser::TryParse(const TypeEntry& type, void* value, std::string_view text) const {
    if (const auto added = _parserMap.find(KeyOf(type)); added != _parserMap.end()) {
        added->second(value, text);
        return true;
    }
    switch (type.Kind) {
        case PrimitiveType::Bool:
            *static_cast<bool*>(value) = text == "True";
            return text == "True" || text == "False";
        case PrimitiveType::Int32:
            *static_cast<int*>(value) = 0;
            return FromText(type, value, text);
        case PrimitiveType::Record:
            static_cast<BlackboardKey*>(value)->Value = text;
            return true;
        default:
            return FromText(type, value, text);
    }
}

BehaviourTree MakeTree(const BehaviourTreeGraph& graph, const MistakeHandler& onMistake,
                       const MappedParser& parser) {
    const Maker maker(onMistake, parser);
    BehaviourTree tree{maker.MakeBlackboard(graph.Entries), nullptr};
    if (graph.Root)
        tree.Root = maker.MakeBranch(*graph.Root);
    for (const GraphNode& node : graph.GraphNodeList())
        if (!node.Parent && &node != graph.Root)
            onMistake(Maker::PlaceOf(node) + "it isn't connected");
    return tree;
}

void CompleteMembers(BehaviourTreeGraph& graph) {
    const MistakeHandler ignore = [](const std::string&) {};
    for (const GraphNode& given : graph.GraphNodeList()) {
        const auto node = Maker(ignore, {}).MakeNode(given);
        std::vector<GraphNode::Member> members;
        if (node->GetChildLimit() == 1)
            members.push_back(
                {std::string(ChildMember), given.Children.empty() ? "" : given.Children[0]->TypeName});
        for (const MemberEntry& member : node->Members())
            members.push_back({member.Name, ToMemberText(member.ValueType(), member.In(node->Address()))});
        graph.GetGraphNodeById(given.Id)->Members = std::move(members);
    }
}

}  // namespace bingo
