#include <stdexcept>

#include "behaviour/BehaviourTreeCodecBinary.h"

// Checks that any bytes are either a tree or an error, and that a written tree reads back the same.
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
