#pragma once
#include <functional>

#include "behaviour/BehaviourTree.h"
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// Called for each mistake that doesn't prevent the creation of the tree.
using MistakeHandler = std::function<void(const std::string& mistake)>;

// A parser of members and blackboard values. A tool may replace how it reads a type:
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
    void Init() { _parserMap.clear(); }  // removes the added parsers

    // Returns false if the text is invalid. An int is then 0, and a bool false.
    bool TryParse(const TypeEntry& type, void* value, std::string_view text) const;

  private:
    // Identifies the type that a parser reads. Each enum has its own parser; all blackboard keys share one.
    using Key = std::pair<PrimitiveType, const TypeEntry*>;
    static Key KeyOf(const TypeEntry& type) {
        return {type.Kind, type.Kind == PrimitiveType::Enum ? &type : nullptr};
    }

    std::map<Key, std::function<void(void* value, std::string_view text)>> _parserMap;
};

// Creates the tree of a graph, without registering its keys. Throws on mistakes that prevent this, such as
// too many levels.
BehaviourTree MakeTree(const BehaviourTreeGraph& graph, const MistakeHandler& onMistake,
                       const MappedParser& parser = {});

// Lists all members of each node, with defaults for those not given.
void CompleteMembers(BehaviourTreeGraph& graph);

}  // namespace bingo
