#include "behaviour/BehaviourData.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "behaviour/TreeFile.h"
#include "behaviour/TreeMaker.h"
#include "foundation/Log.h"
#include "online/request/BnStaticRows.h"

namespace bingo {

void BehaviourData::Init(const List<std::shared_ptr<BnBehaviourDto>>& behaviours,
                         const List<std::shared_ptr<BnBehaviourTreeDto>>& behaviourTrees,
                         std::string assetPathRoot) {
    _assetPathRoot = std::move(assetPathRoot);
    _behaviourById.clear();
    _behaviourByName.clear();
    _treeNameById.clear();
    for (const auto& behaviour : behaviours)
        if (behaviour)
            _behaviourById[behaviour->id] = _behaviourByName[behaviour->name] = behaviour;
    for (const auto& tree : behaviourTrees)
        if (tree)
            _treeNameById[tree->id] = tree->name;
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviour(std::string_view name) {
    const auto behaviour = _behaviourByName.find(name);
    return behaviour != _behaviourByName.end() ? GetBehaviour(behaviour->second->id) : nullptr;
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviour(std::int64_t behaviourId) {
    const auto behaviour = _behaviourById.find(behaviourId);
    if (behaviour == _behaviourById.end() || !behaviour->second->tree_bnBehaviourTree_id)
        return nullptr;
    std::unique_ptr<BehaviourTree> tree = GetBehaviourTree(*behaviour->second->tree_bnBehaviourTree_id);
    const std::optional<std::int64_t> blackboardId = behaviour->second->blackboard_bnBehaviourTree_id;
    const Template* const values = tree && blackboardId ? FindTemplate(*blackboardId) : nullptr;
    if (values)
        tree->Blackboard.Cascade(values->FileEntries);
    return tree;
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviourTree(std::int64_t behaviourTreeId) {
    const Template* const found = FindTemplate(behaviourTreeId);
    return found ? found->Tree.Clone() : nullptr;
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

// The name comes from a server, and may not lead out of the folder.
bool IsTreeName(std::string_view name) {
    const auto isAllowed = [](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) ||
               std::string_view("_-./").find(c) != std::string_view::npos;
    };
    return std::ranges::all_of(name, isAllowed) && name.find("..") == name.npos;
}

}  // namespace

BehaviourData::Template BehaviourData::ReadTemplate(const std::string& name) const {
    const std::string path = fmt::format(fmt::runtime(_assetPathRoot), name);
    const std::optional<std::string> bytes = IsTreeName(name) ? _readResource(path) : std::nullopt;
    if (!bytes)
        throw std::runtime_error(fmt::format("There is no behaviour tree {}.", path));
    try {
        const TreeGraph graph = ReadTreeFile(*bytes);
        const auto warn = [&](const std::string& mistake) {
            LogWarning(fmt::format("{}: {}", path, mistake));
        };
        return {MakeBlackboard(graph, [](const std::string&) {}), MakeTree(graph, warn)};
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
}

}  // namespace bingo
