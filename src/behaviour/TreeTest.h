#pragma once
#include <gtest/gtest.h>

#include <sstream>

#include "behaviour/TreeMaker.h"

namespace bingo {

inline void NoMistake(const std::string& mistake) {
    ADD_FAILURE() << mistake;
}

// A tree written as an outline, one node per line:
//
//     TestTree tree(R"(
//         SequenceNode
//           WaitFramesNode numFramesToWait=2
//           SetBoolNode m_EntryKey=IsDone m_EntryValue=True)");
//     EXPECT_EQ(tree.Ticks(3), "RRC");
class TestTree : public BehaviourTree {
  public:
    explicit TestTree(const std::string& outline)
        : BehaviourTree(std::move(*Make(outline).Clone())) {}  // the game only runs clones

    // Returns the results of the next ticks: R for running, C for complete, F for failed.
    std::string Ticks(int count = 1) {
        std::string ends;
        for (int i = 0; i < count; ++i) {
            const STATUS status = Tick();
            ends += status == STATE_RUNNING ? 'R' : status == STATE_COMPLETE ? 'C' : 'F';
        }
        return ends;
    }

    static BehaviourTreeGraph ReadOutline(const std::string& outline) {
        BehaviourTreeGraph graph;
        std::vector<std::pair<std::size_t, GraphNode*>> above;  // with their indents
        std::istringstream lines(outline);
        for (std::string line; std::getline(lines, line);) {
            const std::size_t indent = line.find_first_not_of(' ');
            if (indent == line.npos)
                continue;
            GraphNode& node = graph.AddNode(graph.CreateUniqueId());
            std::istringstream words(line);
            words >> node.TypeName;
            for (std::string word; words >> word;) {
                const std::size_t equals = word.find('=');
                node.Members.push_back({word.substr(0, equals), word.substr(equals + 1)});
            }
            while (!above.empty() && above.back().first >= indent)
                above.pop_back();
            if (!above.empty())
                EXPECT_TRUE(graph.AddConnection(*above.back().second, node));
            above.emplace_back(indent, &node);
        }
        return graph;
    }

  private:
    static BehaviourTree Make(const std::string& outline) {
        BehaviourTree tree = MakeTree(ReadOutline(outline), NoMistake);
        tree.RegisterKeys();
        return tree;
    }
};

}  // namespace bingo
