#pragma once
#include <functional>

#include "behaviour/BehaviourTree.h"
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// Hears of each thing that a tree got wrong and that goes on with a default.
using MistakeHandler = std::function<void(const std::string& mistake)>;

// Reads the texts of members and of the blackboard's values. A tool may read a type in a way of its own:
//
//     parser.AddParser<int>([](std::string_view text) { return int(text.size()); });
class MappedParser {
  public:
    template <class T>
    void AddParser(std::function<T(std::string_view text)> parse) {
        _parserMap[KeyOf(TypeOf<T>())] = [parse](void* value, std::string_view text) {
            *static_cast<T*>(value) = parse(text);
        };
    }
    void Init() { _parserMap.clear(); }  // back to the usual ways

    // False when the text is no such value. An int is 0 then, a bool false.
    bool TryParse(const TypeEntry& type, void* value, std::string_view text) const;

  private:
    // Each enum is a type of its own, but a key is a key, whatever its entry holds.
    using Key = std::pair<PrimitiveType, const TypeEntry*>;
    static Key KeyOf(const TypeEntry& type) {
        return {type.Kind, type.Kind == PrimitiveType::Enum ? &type : nullptr};
    }

    std::map<Key, std::function<void(void* value, std::string_view text)>> _parserMap;
};

// Brings a description to life; its keys are still to be registered. Throws when it can't.
BehaviourTree MakeTree(const BehaviourTreeGraph& graph, const MistakeHandler& onMistake,
                       const MappedParser& parser = {});

// Lists all members that the nodes have, with the defaults of those that were not given.
void CompleteMembers(BehaviourTreeGraph& graph);

}  // namespace bingo
