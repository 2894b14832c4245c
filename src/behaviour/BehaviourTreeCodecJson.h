#pragma once
#include "behaviour/BehaviourTreeGraphEditorCodec.h"

namespace bingo {

// The JSON form of trees, which people write.
class BehaviourTreeCodecJson : public BehaviourTreeGraphEditorCodec {
  public:
    std::string FileExtension() const override { return "json"; }
    std::string Encode(const BehaviourTreeGraph& graph) const override;
    BehaviourTreeGraph Decode(std::string_view json) const override;
};

// Converts JSON to the binary form. Throws with the mistakes, one per line.
std::string CompileTree(std::string_view json);

// Converts the binary form to JSON.
std::string DumpTree(std::string_view bytes);

}  // namespace bingo
