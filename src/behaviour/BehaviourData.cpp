#include "behaviour/BehaviourData.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "behaviour/BehaviourTreeCodecBinary.h"
#include "foundation/Log.h"
#include "online/records/BnStaticRows.h"

namespace bingo {

void BehaviourData::Init(const List<BnBehaviourDto>& behaviours,
                         const List<BnBehaviourTreeDto>& behaviourTrees, std::string assetPathRoot) {
    _assetPathRoot = std::move(assetPathRoot);
    Reset();
    for (const BnBehaviourDto& behaviour : behaviours)
        SetBehaviour(behaviour);
    for (const BnBehaviourTreeDto& behaviourTree : behaviourTrees)
        SetBehaviourTree(behaviourTree);
}

void BehaviourData::SetBehaviour(const BnBehaviourDto& behaviour) {
    _behaviourById[behaviour.id] = {behaviour.tree_bnBehaviourTree_id,
                                    behaviour.blackboard_bnBehaviourTree_id};
    _behaviourIdByName[behaviour.name] = behaviour.id;
}

void BehaviourData::SetBehaviourTree(const BnBehaviourTreeDto& behaviourTree) {
    _treeNameById[behaviourTree.id] = behaviourTree.name;
}

void BehaviourData::Reset() {
    _behaviourById.clear();
    _behaviourIdByName.clear();
    _treeNameById.clear();
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviour(std::string_view name) {
    const auto id = _behaviourIdByName.find(name);
    return id != _behaviourIdByName.end() ? GetBehaviour(id->second) : nullptr;
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviour(std::int64_t behaviourId) {
    const auto found = _behaviourById.find(behaviourId);
    if (found == _behaviourById.end() || !found->second.TreeId)
        return nullptr;
    return GetBehaviourTree(*found->second.TreeId, found->second.BlackboardId);
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviourTree(std::int64_t behaviourTreeId,
                                                               std::optional<std::int64_t> blackboardId) {
    const Template* const found = FindTemplate(behaviourTreeId);
    if (!found)
        return nullptr;
    std::unique_ptr<BehaviourTree> tree = found->Tree.Clone();
    if (const Template* const values = blackboardId ? FindTemplate(*blackboardId) : nullptr)
        tree->Blackboard.Cascade(values->FileEntries);
    return tree;
}

std::optional<Blackboard> BehaviourData::GetBlackboard(std::int64_t behaviourTreeId) {
    const Template* const found = FindTemplate(behaviourTreeId);
    return found ? std::optional(found->FileEntries) : std::nullopt;
}

const BehaviourData::Template* BehaviourData::FindTemplate(std::int64_t behaviourTreeId) {
    const auto name = _treeNameById.find(behaviourTreeId);
    if (name == _treeNameById.end())
        return nullptr;
    const auto found = _templateById.find(behaviourTreeId);
    if (found != _templateById.end())
        return &found->second;
    return &_templateById.emplace(behaviourTreeId, ReadTemplate(name->second)).first->second;
}

namespace {

// The name comes from the services, and must not lead out of the folder.
bool IsTreeName(std::string_view name) {
    const auto isAllowed = [](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) ||
               std::string_view("_-./").find(c) != std::string_view::npos;
    };
    return std::ranges::all_of(name, isAllowed) && name.find("..") == name.npos;
}

}  // namespace

BehaviourData::Template BehaviourData::ReadTemplate(const std::string& name) const {
    if (!IsTreeName(name))
        throw std::runtime_error(fmt::format("No behaviour tree may be called \"{}\".", name));
    BehaviourTree tree = LoadBehaviourTree(fmt::format(fmt::runtime(_assetPathRoot), name));
    Blackboard fileEntries = tree.Blackboard;
    tree.RegisterKeys();
    return {std::move(fileEntries), std::move(tree)};
}

BehaviourTree BehaviourData::LoadBehaviourTree(const std::string& path) const {
    const std::optional<std::string> bytes = _readResource(path);
    if (!bytes)
        throw std::runtime_error(fmt::format("There is no behaviour tree {}.", path));
    try {
        return BehaviourTreeCodecBinary::Load(
            *bytes, [&](const std::string& mistake) { LogWarning(fmt::format("{}: {}", path, mistake)); });
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
}

}  // namespace bingo
