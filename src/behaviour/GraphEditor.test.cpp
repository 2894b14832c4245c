#include "behaviour/GraphEditor.h"

#include <gmock/gmock.h>

namespace bingo {

using Connections = std::vector<GraphNodeConnection>;

TEST(GraphEditor, BuildsATreeClickByClick) {
    GraphEditor editor;
    editor.AddNode("SequenceNode");
    editor.AddNode("WaitNode");
    EXPECT_EQ(editor.Graph.GraphNodeConnectionList(), Connections()) << "no handle was selected";

    editor.SelectGraphNodeChildHandle(0, 0);
    editor.SelectGraphNode(1);
    EXPECT_EQ(editor.Graph.GraphNodeConnectionList(), (Connections{{0, 1}}));
    EXPECT_EQ(editor.SelectedGraphNode()->Id, 1);
    EXPECT_EQ(editor.PendingState(), GraphEditor::Pending::Nothing);

    editor.SelectGraphNodeChildHandle(0, 0);
    editor.InsertConnection();
    editor.AddNode("RunnerNode");
    EXPECT_EQ(editor.Graph.GraphNodeConnectionList(), (Connections{{0, 2}, {2, 1}}));

    editor.SelectGraphNodeChildHandle(2, 0);
    editor.InsertConnection();
    editor.SelectGraphNode(0);
    EXPECT_EQ(editor.Graph.GraphNodeConnectionList(), (Connections{{0, 2}, {2, 1}}))
        << "a failed insertion changes nothing";

    editor.SelectGraphNodeChildHandle(0, 0);
    editor.DeleteConnection();
    EXPECT_EQ(editor.Graph.GraphNodeConnectionList(), (Connections{{2, 1}}));
    EXPECT_THROW(editor.DeleteConnection(), std::logic_error) << "nothing is selected any more";

    editor.SelectGraphNode(2);
    editor.SetRootNode();
    EXPECT_EQ(editor.Graph.Root->Id, 2);
    editor.DeleteNode();
    EXPECT_EQ(editor.Graph.Root, nullptr);
    EXPECT_EQ(editor.Graph.GraphNodeConnectionList(), Connections());

    editor.Reset();
    EXPECT_EQ(editor.AddNode("SequenceNode").Id, 0);
}

}  // namespace bingo
