#pragma once
#include <functional>
#include <map>
#include <optional>

#include "behaviour/BehaviourTree.h"

namespace bingo {

struct BnBehaviourDto;
struct BnBehaviourTreeDto;

// The catalogue of all behaviour trees. Whoever asks gets a tree of his own, or none when there is no such id
// or name. Throws when the file of the tree is missing or broken.
class BehaviourData {
  public:
    // Gives the bytes of a built-in resource, or none when there is no such path.
    using ReadResource = std::function<std::optional<std::string>(const std::string& path)>;
    explicit BehaviourData(ReadResource readResource) : _readResource(std::move(readResource)) {}

    // Takes the catalogue from static data. "{0}" in the path stands for the name of a tree.
    void Init(const List<BnBehaviourDto>& behaviours, const List<BnBehaviourTreeDto>& behaviourTrees,
              std::string assetPathRoot);
    void SetBehaviour(const BnBehaviourDto& behaviour);
    void SetBehaviourTree(const BnBehaviourTreeDto& behaviourTree);
    void Reset();  // the files that were read stay with their ids

    // A behaviour is a tree, with the values of another tree's blackboard laid over its own.
    std::unique_ptr<BehaviourTree> GetBehaviour(std::int64_t behaviourId);
    std::unique_ptr<BehaviourTree> GetBehaviour(std::string_view name);

    std::unique_ptr<BehaviourTree> GetBehaviourTree(std::int64_t behaviourTreeId,
                                                    std::optional<std::int64_t> blackboardId = {});
    std::optional<Blackboard> GetBlackboard(std::int64_t behaviourTreeId);  // as its file gives it

    // Reads a file anew, past the catalogue. Its keys are still to be registered.
    BehaviourTree LoadBehaviourTree(const std::string& path) const;

  private:
    // What a file holds. Read once, and then cloned.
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
