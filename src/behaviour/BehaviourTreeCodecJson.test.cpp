#include "behaviour/BehaviourTreeCodecJson.h"

#include <gmock/gmock.h>

#include "behaviour/BehaviourTreeCodecBinary.h"
#include "behaviour/TreeTest.h"

namespace bingo {

const std::string Written = R"({
  "Parameters": {"Keys": ["LoopCount", "Title", "Art"], "TypeNames": ["Int32", "String", "Sprite"],
                 "Values": ["2", "", null]},
  "Nodes": [
    {"Id": 10, "TypeName": "ForLoopDecorator"},
    {"Id": 4, "TypeName": "SequenceNode"},
    {"Id": 5, "TypeName": "WaitFramesNode", "FieldNames": ["numFramesToWait"], "FieldValues": ["1"]},
    {"Id": 6, "TypeName": "DecrementNode", "FieldNames": ["m_EntryKey", "m_Offset"], "FieldValues": ["Sum", "3"]}
  ],
  "Connections": {"Parents": [10, 4, 4], "Children": [4, 5, 6]},
  "Meta": {"Ids": [6], "Comments": ["adds \"3\""], "Xs": [10.5], "Ys": [-2.5]}
})";

TEST(BehaviourTreeCodecJson, CompiledTreeRuns) {
    BehaviourTree tree = BehaviourTreeCodecBinary::Load(CompileTree(Written), NoMistake);
    tree.RegisterKeys();
    EXPECT_EQ(tree.Tick(), STATE_RUNNING);
    EXPECT_EQ(tree.Tick(), STATE_RUNNING);
    EXPECT_EQ(tree.Tick(), STATE_COMPLETE);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Sum", 0), 6);
}

TEST(BehaviourTreeCodecJson, DumpListsAllMembersAndCompilesAgain) {
    const std::string dump = DumpTree(CompileTree(Written));
    EXPECT_EQ(dump, R"({
  "Name": null,
  "RootId": 10,
  "Parameters": {"Keys":["LoopCount","Title","Art"],"TypeNames":["Int32","String","Sprite"],"Values":["2",null,null]},
  "Nodes": [
    {"Id":10,"TypeName":"ForLoopDecorator","FieldNames":["Child","m_LoopCount"],"FieldValues":["SequenceNode","LoopCount"]},
    {"Id":4,"TypeName":"SequenceNode","FieldNames":[],"FieldValues":[]},
    {"Id":5,"TypeName":"WaitFramesNode","FieldNames":["numFramesToWait"],"FieldValues":["1"]},
    {"Id":6,"TypeName":"DecrementNode","FieldNames":["m_EntryKey","m_Offset"],"FieldValues":["Sum","3"]}
  ],
  "Connections": {"Parents":[10,4,4],"Children":[4,5,6]},
  "Meta": {"Comment":null,"Ids":[10,4,5,6],"Comments":[null,null,null,"adds \"3\""],"Xs":[0.0,0.0,0.0,10.5],"Ys":[0.0,0.0,0.0,-2.5]}
}
)");
    EXPECT_EQ(DumpTree(CompileTree(dump)), dump);
}

TEST(BehaviourTreeCodecJson, OmitsDisabledSections) {
    const BehaviourTreeCodecJson all;
    BehaviourTreeCodecJson values;
    values.EnableNodes = values.EnableConnections = false;
    for (const auto& graph : {values.Decode(Written), all.Decode(values.Encode(all.Decode(Written)))}) {
        EXPECT_EQ(graph.Entries.size(), 3u);
        EXPECT_TRUE(graph.GraphNodeList().empty());
    }

    BehaviourTreeCodecJson nodes;
    nodes.EnableBlackboard = nodes.EnableConnections = nodes.EnableEditor = false;
    for (const auto& graph : {nodes.Decode(Written), all.Decode(nodes.Encode(all.Decode(Written)))}) {
        EXPECT_TRUE(graph.Entries.empty() && graph.GraphNodeConnectionList().empty());
        EXPECT_EQ(graph.GraphNodeList().back().Comment, "");
    }
}

TEST(BehaviourTreeCodecJson, ReportsMistakesWithTheirPlace) {
    const auto node = [](const std::string& type, const std::string& name, const std::string& value) {
        return R"({"Nodes":[{"Id":3,"TypeName":")" + type + R"(","FieldNames":[")" + name +
               R"("],"FieldValues":[")" + value + R"("]}]})";
    };
    const std::pair<std::string, std::string> cases[] = {
        {node("WaitNod", "a", "1"), "node 3, WaitNod: there is no such node"},
        {node("WaitNode", "m_Wait", "1"), "node 3, WaitNode: it has no member m_Wait"},
        {node("WaitNode", "m_WaitMilliseconds", "soon"),
         "node 3, WaitNode: m_WaitMilliseconds can't be \"soon\""},
        {node("WaitFramesNode", "numFramesToWait", "2.5"),
         "node 3, WaitFramesNode: numFramesToWait can't be \"2.5\""},
        {R"({"Nodes":[{"Id":1,"TypeName":"WaitNode","FieldNames":["a","m_WaitMilliseconds"],"FieldValues":["1","x"]}]})",
         "node 1, WaitNode: it has no member a\nnode 1, WaitNode: m_WaitMilliseconds can't be \"x\""},
        {node("LoopNode", "m_UntilSuccess", "true"), "node 3, LoopNode: m_UntilSuccess can't be \"true\""},
        {R"({"Nodes":[{"Id":1,"TypeName":"WaitNode"},{"Id":2,"TypeName":"NoNode"}]})",
         "node 2, NoNode: it isn't connected"},
        {R"({"Nodes":[{"Id":1,"TypeName":"WaitNode"},{"Id":1,"TypeName":"WaitNode"}]})",
         "node 1, WaitNode: another node has this id"},
        {R"({"Nodes":[{"Id":1,"TypeName":"WaitNode","FieldNames":["a"]}]})",
         "node 1, WaitNode: its lists differ in length"},
        {R"({"Nodes":[{"Id":1,"TypeName":"WaitNode"},{"Id":2,"TypeName":"WaitNode"}],
             "Connections":{"Parents":[1],"Children":[2]}})",
         "node 1, WaitNode: it takes no children"},
        {R"({"Nodes":[{"Id":1,"TypeName":"RunnerNode"},{"Id":2,"TypeName":"RunnerNode"}],
             "Connections":{"Parents":[1,2],"Children":[2,1]}})",
         "Connections: node 1 can't be below node 2"},
        {R"({"Nodes":[{"Id":1,"TypeName":"RunnerNode"}],"Conections":{}})",
         "\"Conections\" is not a name that a tree uses here"},
        {R"({"RootId":5,"Nodes":[]})", "RootId: there is no node 5"},
        {R"({"Parameters":{"Keys":["a"],"TypeNames":["Int"],"Values":["5"]}})",
         "blackboard, a: a file can't contain the type Int"},
        {R"({"Parameters":{"Keys":["a"],"TypeNames":["Int32"],"Values":["x"]}})",
         "blackboard, a can't be \"x\""},
    };
    for (const auto& [json, message] : cases)
        EXPECT_THAT([&] { CompileTree(json); }, testing::ThrowsMessage<std::runtime_error>(message)) << json;
}

}  // namespace bingo
