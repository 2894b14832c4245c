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

void BehaviourData::Init(const List<BnBehaviourDto>& behaviours,
                         const List<BnBehaviourTreeDto>& behaviourTrees, std::string assetPathRoot) {
    _assetPathRoot = std::move(assetPathRoot);
    _behaviourById.clear();
    _behaviourIdByName.clear();
    _treeNameById.clear();
    for (const BnBehaviourDto& behaviour : behaviours) {
        _behaviourById[behaviour.id] = {behaviour.tree_bnBehaviourTree_id,
                                        behaviour.blackboard_bnBehaviourTree_id};
        _behaviourIdByName[behaviour.name] = behaviour.id;
    }
    for (const BnBehaviourTreeDto& tree : behaviourTrees)
        _treeNameById[tree.id] = tree.name;
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviour(std::string_view name) {
    const auto id = _behaviourIdByName.find(name);
    return id != _behaviourIdByName.end() ? GetBehaviour(id->second) : nullptr;
}

std::unique_ptr<BehaviourTree> BehaviourData::GetBehaviour(std::int64_t behaviourId) {
    const auto found = _behaviourById.find(behaviourId);
    if (found == _behaviourById.end() || !found->second.TreeId)
        return nullptr;
    const Behaviour behaviour = found->second;
    std::unique_ptr<BehaviourTree> tree = GetBehaviourTree(*behaviour.TreeId);
    const Template* const values =
        tree && behaviour.BlackboardId ? FindTemplate(*behaviour.BlackboardId) : nullptr;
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
