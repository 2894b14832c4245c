#pragma once
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// A file format of trees. The switches select the sections to write, and in JSON also those to read.
class BehaviourTreeGraphEditorCodec {
  public:
    bool EnableBlackboard = true;
    bool EnableNodes = true;
    bool EnableConnections = true;
    bool EnableEditor = true;  // positions and comments

    virtual ~BehaviourTreeGraphEditorCodec() = default;
    virtual std::string FileExtension() const = 0;
    virtual std::string Encode(const BehaviourTreeGraph& graph) const = 0;
    // Throws if the file is invalid.
    virtual BehaviourTreeGraph Decode(std::string_view file) const = 0;
};

}  // namespace bingo
