#include <stdexcept>

#include "behaviour/BehaviourTreeCodecBinary.h"

// Whatever the bytes are, they are a tree or an error. A tree is written back as it was read.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    const bingo::BehaviourTreeCodecBinary codec;
    try {
        bingo::BehaviourTree tree = codec.Load({bytes, size}, [](const std::string&) {});
        tree.RegisterKeys();
        tree.Clone();
        const std::string written = codec.Encode(codec.Decode({bytes, size}));
        if (codec.Encode(codec.Decode(written)) != written)
            std::abort();
    } catch (const std::runtime_error&) {
    }
    return 0;
}
