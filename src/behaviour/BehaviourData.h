#pragma once
#include <functional>
#include <map>
#include <optional>

#include "behaviour/BehaviourTree.h"

namespace bingo {

struct BnBehaviourDto;
struct BnBehaviourTreeDto;

// The catalogue of all behaviour trees. Every caller gets a tree of its own, or null if the id or name has
// none. Throws if the file of the tree is missing or broken.
class BehaviourData {
  public:
    // Returns the bytes of a built-in resource, or nothing if the path is unknown.
    using ReadResource = std::function<std::optional<std::string>(const std::string& path)>;
    explicit BehaviourData(ReadResource readResource) : _readResource(std::move(readResource)) {}

    // Fills the catalogue from static data. "{0}" in the path stands for the name of a tree.
    void Init(const List<BnBehaviourDto>& behaviours, const List<BnBehaviourTreeDto>& behaviourTrees,
              std::string assetPathRoot);
    void SetBehaviour(const BnBehaviourDto& behaviour);
    void SetBehaviourTree(const BnBehaviourTreeDto& behaviourTree);
    void Reset();  // keeps the files already read, by tree id

    // A behaviour is a tree, with blackboard values that may come from another tree's file.
    std::unique_ptr<BehaviourTree> GetBehaviour(std::int64_t behaviourId);
    std::unique_ptr<BehaviourTree> GetBehaviour(std::string_view name);

    std::unique_ptr<BehaviourTree> GetBehaviourTree(std::int64_t behaviourTreeId,
                                                    std::optional<std::int64_t> blackboardId = {});
    // Returns only the entries in the file, without the keys of the nodes.
    std::optional<Blackboard> GetBlackboard(std::int64_t behaviourTreeId);

    // Reads a file at every call, bypassing the catalogue. Doesn't register the keys.
    BehaviourTree LoadBehaviourTree(const std::string& path) const;

  private:
    // The content of a file. Read once, and then cloned.
    struct Template {
        Blackboard FileEntries;
        BehaviourTree Tree;
    };
    struct Behaviour {
        std::optional<std::int64_t> TreeId;
        std::optional<std::int64_t> BlackboardId;
    };
    const Template* FindTemplate(std::int64_t behaviourTreeId);
    Template ReadTemplate(const std::string& name) const;

    ReadResource _readResource;
    std::string _assetPathRoot;
    std::map<std::int64_t, Behaviour> _behaviourById;
    std::map<std::string, std::int64_t, std::less<>> _behaviourIdByName;
    std::map<std::int64_t, std::string> _treeNameById;
    std::map<std::int64_t, Template> _templateById;
};

}  // namespace bingo
