#pragma once
#include "behaviour/BehaviourTreeGraphEditorCodec.h"
#include "behaviour/TreeMaker.h"

namespace bingo {

// The binary form of trees, which the game runs. The Enable switches only affect Encode.
class BehaviourTreeCodecBinary : public BehaviourTreeGraphEditorCodec {
  public:
    // Reads a file as the game does, without the editor's section at its end. Doesn't register the keys.
    static BehaviourTree Load(std::string_view bytes, const MistakeHandler& onMistake);

    std::string FileExtension() const override { return "bytes"; }
    std::string Encode(const BehaviourTreeGraph& graph) const override;
    BehaviourTreeGraph Decode(std::string_view bytes) const override;
};

}  // namespace bingo
