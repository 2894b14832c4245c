// bingo-trees compile FOLDER FILE...: compiles trees from JSON into the game's format.
// bingo-trees dump FILE: prints a compiled tree as JSON.
// bingo-trees nodes: prints all types of nodes, with their members and defaults.
#include <iostream>
#include <span>
#include <sstream>

#include "behaviour/BehaviourTreeCodecBinary.h"
#include "behaviour/BehaviourTreeCodecJson.h"
#include "foundation/saving/Files.h"

namespace bingo {
namespace {

namespace fs = std::filesystem;

std::string Read(const fs::path& file) {
    if (auto bytes = ReadFile(file))
        return *std::move(bytes);
    throw std::runtime_error("there is no such file");
}

// Prints each line of an error after the name of the file, and returns false.
template <class Action>
bool Try(const fs::path& file, Action action) {
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        std::istringstream lines(error.what());
        for (std::string line; std::getline(lines, line);)
            std::cerr << file.string() << ": " << line << '\n';
        return false;
    }
}

void ListNodes() {
    BehaviourTreeGraph graph;
    for (const auto& [name, nodeClass] : ReflectionCache::FindDerivedTypes<BehaviourTreeNode>())
        graph.AddNode(graph.CreateUniqueId()).TypeName = name;
    CompleteMembers(graph);
    for (const GraphNode& node : graph.GraphNodeList()) {
        std::cout << node.TypeName;
        for (const auto& [name, text] : node.Members)
            std::cout << ' ' << name << '=' << text;
        std::cout << '\n';
    }
}

int Run(std::span<char*> arguments) {
    const std::string command = arguments.empty() ? "" : arguments[0];
    if (command == "compile" && arguments.size() > 2) {
        bool isGood = true;
        for (const fs::path file : arguments.subspan(2))
            isGood &= Try(file, [&] {
                const fs::path name =
                    file.filename().replace_extension(BehaviourTreeCodecBinary().FileExtension());
                WriteFile(arguments[1] / name, CompileTree(Read(file)));
            });
        return isGood ? 0 : 1;
    }
    if (command == "dump" && arguments.size() == 2)
        return Try(arguments[1], [&] { std::cout << DumpTree(Read(arguments[1])); }) ? 0 : 1;
    if (command == "nodes" && arguments.size() == 1)
        return ListNodes(), 0;
    std::cerr << "usage: bingo-trees compile FOLDER FILE... | dump FILE | nodes\n";
    return 2;
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    return bingo::Run({arguments + 1, arguments + count});
}
