#pragma once
#include "behaviour/BehaviourTreeGraphEditorCodec.h"
#include "behaviour/TreeMaker.h"

namespace bingo {

// The form of trees that the game runs. Only writing heeds the switches.
class BehaviourTreeCodecBinary : public BehaviourTreeGraphEditorCodec {
  public:
    // As the game reads a file, without what an editor left at its end. The keys are still to be registered.
    static BehaviourTree Load(std::string_view bytes, const MistakeHandler& onMistake);

    std::string FileExtension() const override { return "bytes"; }
    std::string Encode(const BehaviourTreeGraph& graph) const override;
    BehaviourTreeGraph Decode(std::string_view bytes) const override;
};

}  // namespace bingo
