#pragma once
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// A form in which trees are stored. The switches say which sections of a file count.
class BehaviourTreeGraphEditorCodec {
  public:
    bool EnableBlackboard = true;
    bool EnableNodes = true;
    bool EnableConnections = true;
    bool EnableEditor = true;  // places and comments

    virtual ~BehaviourTreeGraphEditorCodec() = default;
    virtual std::string FileExtension() const = 0;
    virtual std::string Encode(const BehaviourTreeGraph& graph) const = 0;
    virtual BehaviourTreeGraph Decode(std::string_view file) const = 0;  // throws with the place of a mistake
};

}  // namespace bingo
