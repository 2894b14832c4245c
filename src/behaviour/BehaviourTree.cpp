#include "behaviour/BehaviourTree.h"

#include <stdexcept>

namespace bingo {

FIELDS(BlackboardKey, Value)
FIELDS(BehaviourTreeNode)
FIELDS(CompositeNode)
FIELDS(DecoratorNode)
FIELDS(PlaceholderNode)
FIELDS(TreeNode)

std::unique_ptr<BehaviourTreeNode> BehaviourTreeNode::Make(std::string_view className) {
    const auto& classes = ReflectionCache::FindDerivedTypes<BehaviourTreeNode>();
    const auto found = classes.find(className);
    if (found == classes.end())
        return nullptr;
    std::unique_ptr<BehaviourTreeNode> node = found->second.Make();
    node->_class = &found->second;
    return node;
}

void BehaviourTreeNode::AddChild(std::unique_ptr<BehaviourTreeNode> child) {
    if (GetChildLimit() == 0)
        throw std::logic_error("A leaf takes no children.");
    if (std::ssize(_children) < GetChildLimit())
        _children.push_back(std::move(child));
}

std::unique_ptr<BehaviourTreeNode> BehaviourTreeNode::RemoveChild(int index) {
    std::unique_ptr<BehaviourTreeNode> child = std::move(_children.at(index));
    _children.erase(_children.begin() + index);
    return child;
}

namespace {

template <class T>
void Copy(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

void CopyMember(const TypeEntry& type, void* to, const void* from) {
    switch (type.Kind) {
        case PrimitiveType::Bool:
            return Copy<bool>(to, from);
        case PrimitiveType::Int32:
        case PrimitiveType::Enum:
            return Copy<int>(to, from);
        case PrimitiveType::Int64:
            return Copy<std::int64_t>(to, from);
        case PrimitiveType::Float:
            return Copy<float>(to, from);
        case PrimitiveType::Double:
            return Copy<double>(to, from);
        case PrimitiveType::String:
            return Copy<std::string>(to, from);
        case PrimitiveType::Record:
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
        if (member.ValueType().Kind != PrimitiveType::Record)
            continue;
        auto& key = *static_cast<BlackboardKey*>(member.In(Address()));
        if (key.Value.empty())
            key.Value = member.Name;
        blackboard.RegisterKey(key);
    }
}

STATUS TreeNode::Tick(BehaviourTree&) {
    return m_Tree ? m_Tree->Tick() : STATE_FAILED;
}

std::string BehaviourTree::NextId() {
    static std::int64_t count = 0;
    return std::to_string(++count);
}

void BehaviourTree::RegisterKeys() {
    std::vector<BehaviourTreeNode*> nodes;  // level by level
    if (Root)
        nodes.push_back(Root.get());
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        nodes[i]->RegisterKeys(Blackboard);
        for (const auto& child : nodes[i]->Children())
            nodes.push_back(child.get());
    }
}

STATUS BehaviourTree::Tick() {
    const STATUS status = Root ? Root->Tick(*this) : STATE_FAILED;
    ++TickCount;
    return status;
}

std::unique_ptr<BehaviourTree> BehaviourTree::Clone() const {
    return std::make_unique<BehaviourTree>(Blackboard, Root ? Root->Clone() : nullptr);
}

}  // namespace bingo
