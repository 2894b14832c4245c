#pragma once
#include "behaviour/BehaviourTreeGraphEditorCodec.h"

namespace bingo {

// Trees as people write them.
class BehaviourTreeCodecJson : public BehaviourTreeGraphEditorCodec {
  public:
    std::string FileExtension() const override { return "json"; }
    std::string Encode(const BehaviourTreeGraph& graph) const override;
    BehaviourTreeGraph Decode(std::string_view json) const override;
};

// From JSON to the binary form. Throws with the mistakes, a line each.
std::string CompileTree(std::string_view json);

// From the binary form to JSON.
std::string DumpTree(std::string_view bytes);

}  // namespace bingo
