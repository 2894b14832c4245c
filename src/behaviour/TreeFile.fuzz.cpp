#include "behaviour/TreeFile.h"

#include <stdexcept>

#include "behaviour/TreeMaker.h"

// Whatever the bytes are, they are a tree or an error. A tree is written back as it was read.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    using namespace bingo;
    try {
        const TreeGraph graph = ReadTreeFile({bytes, size});
        const std::string written = WriteTreeFile(graph);
        if (WriteTreeFile(ReadTreeFile(written)) != written)
            std::abort();
        MakeTree(graph, [](const std::string&) {}).Clone();
    } catch (const std::runtime_error&) {
    }
    return 0;
}
