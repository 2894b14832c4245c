#include "app/AppStateController.h"
#include "behaviour/TreeTest.h"
#include "ui/RagTag.h"
#include "ui/UiTest.h"

namespace bingo {

// Counts the messages that it receives.
class Parrot : public Component {
  public:
    void Speak() { ++Words; }
    void Keep() { ++Secrets; }  // not exposed to templates
    int Words = 0;
    int Secrets = 0;
};
FIELDS(Parrot, CALL(Speak), Words, Secrets)

class SceneNodes : public UiTest {};

TEST_F(SceneNodes, SendOnlyExposedMessages) {
    TestTree tree(R"(
        SequenceNode
          FindSceneObjectNode SceneObjectPath=Cage/Perch m_FailOnNotFound=True
          SendMessageToSceneObjectNode Message=Speak
          SendMessageToSceneObjectNode Message=Keep)");
    EXPECT_EQ(tree.Ticks(), "F");
    SceneObject& cage = Build(R"(<Object Name="Cage"><Parrot Name="Perch"/></Object>)");
    EXPECT_EQ(tree.Ticks(2), "CC");
    EXPECT_EQ(cage.FindBelow<Parrot>()->Words, 2);
    EXPECT_EQ(cage.FindBelow<Parrot>()->Secrets, 0);

    cage.Destroy();
    Stage.Step();
    EXPECT_EQ(tree.Ticks(), "F") << "it forgets what is gone";
    SceneObject& next = Build(R"(<Object Name="Cage"><Parrot Name="Perch"/></Object>)");
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(next.FindBelow<Parrot>()->Words, 1);
}

TEST_F(SceneNodes, WaitForATaggedObject) {
    TestTree tree("FindSceneObjectByRagTagNode m_CollectionTag=Map m_SceneObjectTag=Gate");
    EXPECT_EQ(tree.Ticks(2), "RR");
    SceneObject& map = Build(
        R"(<Object With="RagTagCollection" CollectionId="Map"><Object Name="Gate" With="RagTag"/></Object>)");
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(tree.Blackboard.GetEntry<Ref<SceneObject>>("RAGTAG_SCENEOBJECT", {}).Get(),
              map.FindChild("Gate"));
    EXPECT_EQ(TestTree("FindSceneObjectByRagTagNode").Ticks(), "C") << "nothing to look for";
}

TEST_F(SceneNodes, OpenAndClosePopups) {
    TestTree open(R"(
        SequenceNode
          OpenPopupNode
          HasActivePopupNode m_PopupType=PopupWait
          ClosePopupNode)");
    EXPECT_EQ(open.Ticks(), "F") << "none is named";
    open.Blackboard.InsertEntry<std::string>("TemplateNameKey", "PopupWait");
    EXPECT_EQ(open.Ticks(), "C");
    EXPECT_EQ(Screens->ScreenCount(), 0);
    EXPECT_EQ(TestTree("HasActivePopupNode").Ticks(), "F");
    EXPECT_EQ(TestTree("ClosePopupNode").Ticks(), "F");
    EXPECT_EQ(TestTree("OpenPopupNode m_TemplateName=PopupNobodyKnows").Ticks(), "F");
    EXPECT_FALSE(Logged.Texts.empty());
}

TEST_F(SceneNodes, ShowAPopupWhileTheChildRuns) {
    TestTree tree(R"(
        ShowPopupNode m_TemplateName=PopupWait m_ChildControlled=True
          WaitFramesNode numFramesToWait=1)");
    EXPECT_EQ(tree.Ticks(2), "RR");
    EXPECT_EQ(Screens->ScreenCount(), 1);
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(Screens->ScreenCount(), 0);
    EXPECT_EQ(tree.Ticks(), "R") << "and again";
    EXPECT_EQ(Screens->ScreenCount(), 1);
}

TEST_F(SceneNodes, KeepCoveredPopupsOpen) {
    for (const char* const outline :
         {"ShowPopupNode m_TemplateName=PopupWait m_ChildControlled=True\n  OpenPopupNode "
          "m_TemplateName=PopupError",
          "SequenceNode\n  OpenPopupNode m_TemplateName=PopupWait\n"
          "  OpenPopupNode m_TemplateName=PopupError m_PopupKey=Other\n  ClosePopupNode"}) {
        TestTree tree(outline);
        while (tree.Ticks() == "R") {
        }
        EXPECT_EQ(Screens->ScreenCount(), 2) << outline;
        while (Screens->PopScreen()) {
        }
    }
}

TEST_F(SceneNodes, EnterStatesOfTheGame) {
    EXPECT_EQ(TestTree("UpdateAppStateNode m_AppState=Map").Ticks(), "C");
    EXPECT_EQ(TestTree("UpdateAppStateNode m_AppState=Results").Ticks(), "C");
    EXPECT_EQ(TestTree("UpdateAppStateNode m_returnToPreviousState=True").Ticks(), "C");
    EXPECT_TRUE(AppStateController::IsCurrentState(AppStateName::Map));
}

}  // namespace bingo
