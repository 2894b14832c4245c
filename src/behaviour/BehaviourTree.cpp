#include "behaviour/BehaviourTree.h"

#include <stdexcept>

namespace bingo {

FIELDS(BlackboardKey, Value)
FIELDS(BehaviourTreeNode)
FIELDS(CompositeNode)
FIELDS(DecoratorNode)
FIELDS(PlaceholderNode)

ClassMap<BehaviourTreeNode>& BehaviourTreeNode::Classes() {
    static ClassMap<BehaviourTreeNode> classes;
    return classes;
}

std::unique_ptr<BehaviourTreeNode> BehaviourTreeNode::Make(std::string_view className) {
    const auto found = Classes().find(className);
    if (found == Classes().end())
        return nullptr;
    std::unique_ptr<BehaviourTreeNode> node = found->second.Make();
    node->_class = &found->second;
    return node;
}

void BehaviourTreeNode::AddChild(std::unique_ptr<BehaviourTreeNode> child) {
    if (std::ssize(_children) < GetChildLimit())
        _children.push_back(std::move(child));
}

namespace {

template <class T>
void Copy(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

void CopyMember(const TypeEntry& type, void* to, const void* from) {
    switch (type.Kind) {
        case Kind::Bool:
            return Copy<bool>(to, from);
        case Kind::Int32:
        case Kind::Enum:
            return Copy<int>(to, from);
        case Kind::Int64:
            return Copy<std::int64_t>(to, from);
        case Kind::Float:
            return Copy<float>(to, from);
        case Kind::Double:
            return Copy<double>(to, from);
        case Kind::String:
            return Copy<std::string>(to, from);
        case Kind::Record:
            return Copy<BlackboardKey>(to, from);
        default:
            throw std::logic_error("A member of a node is a number, a bool, a string, an enum or a key.");
    }
}

}  // namespace

std::unique_ptr<BehaviourTreeNode> BehaviourTreeNode::Clone() const {
    std::unique_ptr<BehaviourTreeNode> clone = _class->Make();
    clone->_class = _class;
    for (const MemberEntry& member : Members())
        CopyMember(member.ValueType(), member.In(clone->Address()), member.In(Address()));
    clone->_children.reserve(_children.size());
    for (const auto& child : _children)
        clone->_children.push_back(child->Clone());
    return clone;
}

void BehaviourTreeNode::RegisterKeys(Blackboard& blackboard) {
    for (const MemberEntry& member : Members()) {
        if (member.ValueType().Kind != Kind::Record)
            continue;
        auto& key = *static_cast<BlackboardKey*>(member.In(Address()));
        if (key.Value.empty())
            key.Value = member.Name;
        blackboard.RegisterKey(key);
    }
}

std::unique_ptr<BehaviourTree> BehaviourTree::Clone() const {
    return std::make_unique<BehaviourTree>(Blackboard, Root ? Root->Clone() : nullptr);
}

}  // namespace bingo
